/*
 * Carries values between the game and Lua as userdata that start with their type. Objects travel
 * as an AnyRef that can outlive them, enum values as a number, and other values lie in the box
 * itself. PushObject and PushEnum first look in the type's cache table in the registry, so that
 * equal values share one userdata. On the way back a type with info marks a box that holds an
 * AnyRef; the functions here rely on that mark to choose between following the reference and
 * reading the box. Loans copies lent values back to their owners when its scope ends.
 */
#include "scripting/Userdata.h"

#include "core/ScriptEvent.h"
#include "engine/scene/Component.h"
#include "engine/scene/MissingReference.h"
#include "engine/scene/Scene.h"
#include "scripting/EventListeners.h"
#include "scripting/Limits.h"
#include "scripting/Running.h"
#include "scripting/ScriptError.h"
#include "scripting/TypeRegistry.h"

#include <cstring>

namespace
{
struct Loan
{
    ScriptValue box; // keeps the copy alive
    const void* copy;
    void* owner;
    std::size_t size;
};
std::vector<Loan> loans;
} // namespace

Loans::Loans() : before(loans.size()) {}

// Scopes may nest: with 2 loans noted before this one and 5 now, the newest 3 go back, the last
// one first, and the outer 2 stay. An owner must outlive the Loans object, as its memory is
// written here.
Loans::~Loans()
{
    for (; loans.size() > before; loans.pop_back())
        std::memcpy(loans.back().owner, loans.back().copy, loans.back().size);
}

void NoteLoan(lua_State* lua, const void* copy, void* owner, std::size_t size)
{
    loans.push_back({ScriptValue(lua, -1), copy, owner, size});
}

void ThrowUnknownType()
{
    throw std::logic_error("a value on its way to a script is of a type that scripts don't know");
}

void PushObject(lua_State* lua, const ScriptType* type, const Object* object)
{
    if (!object || !object->GetId())
        return lua_pushnil(lua);
    // Without a type the object must be a component, since the cast doesn't check it.
    if (!type)
        type = &GetSpecificType(static_cast<const Component&>(*object));
    lua_rawgeti(lua, LUA_REGISTRYINDEX, type->cache);
    lua_rawgetp(lua, -1, object);
    if (lua_isnil(lua, -1) ||
        !Unbox<AnyRef>(lua, -1).Find()) // the memory of a destroyed object is used again
    {
        lua_pop(lua, 1);
        if (Scene::IsKept(*object)) // the game's own
        {
            lua_pushnil(lua);
            return lua_remove(lua, -2);
        }
        PushBox(lua, type, AnyRef(const_cast<Object*>(object)));
        // The cache gets a second reference to the box, and the first stays on the stack as the
        // answer.
        lua_pushvalue(lua, -1);
        lua_rawsetp(lua, -3, object);
    }
    lua_remove(lua, -2);
}

void PushEvent(lua_State* lua, const AnyScriptEvent& event)
{
    PushObject(lua, scriptTypeOf<EventListeners>, &event.GetListeners());
}

void PushEnum(lua_State* lua, const ScriptType* type, int value)
{
    // The cache is keyed by the number itself, so a combination gets its box at its first use and
    // shares it later.
    lua_rawgeti(lua, LUA_REGISTRYINDEX, type->cache);
    lua_rawgeti(lua, -1, value);
    if (lua_isnil(lua, -1)) // a combination of flags
    {
        lua_pop(lua, 1);
        PushBox(lua, type, value);
        lua_pushvalue(lua, -1);
        lua_rawseti(lua, -3, value);
    }
    lua_remove(lua, -2);
}

Object* ToObject(lua_State* lua, int index)
{
    return lua_isuserdata(lua, index) ? Unbox<AnyRef>(lua, index).Find() : nullptr;
}

Object* FindObject(const ScriptValue& value)
{
    value.Push(Running::now);
    // A box without info holds something other than an AnyRef, and ToObject would misread it.
    const bool isObject = lua_isuserdata(Running::now, -1) && TypeAt(Running::now, -1).info;
    Object* const object = isObject ? ToObject(Running::now, -1) : nullptr;
    lua_pop(Running::now, 1);
    return object;
}

// The caller must know that an object's box lies at the index: neither nil nor another type is
// caught here.
Object& ToLiveObject(lua_State* lua, int index)
{
    const auto& box = *static_cast<const BoxOf<AnyRef>*>(lua_touserdata(lua, index));
    if (Object* const object = box.value.Find()) [[likely]]
        return *object;
    throw MissingReference(box.type->name + std::string(" no longer exists"));
}

void* FindField(lua_State* lua, const Binding& binding, int self)
{
    if (binding.isFree)
        return binding.target.data;
    const bool isObject = TypeAt(lua, self).info;
    char* const owner =
        isObject ? reinterpret_cast<char*>(&ToLiveObject(lua, self)) : &Unbox<char>(lua, self);
    // For a value type this points into the userdata, so writing there changes the script's own
    // value.
    return owner + binding.target.offset;
}

std::string GetText(lua_State* lua, int index)
{
    constexpr std::size_t longest = 20'000; // it leaves Lua, and with it the limits of memory
    std::size_t size;
    const char* const text = lua_tolstring(lua, index, &size);
    if (size > longest)
        throw ScriptError("a text of " + std::to_string(size) + " letters is too long");
    // Exactly 20'000 bytes still pass. Refused texts aren't counted.
    CountBytes(lua, size);
    return {text, size};
}

void PushNumbers(lua_State* lua, const Binding& binding, int first, const float* numbers)
{
    // Parameters that aren't results keep their place among the numbers: with first 1 and a result
    // as third parameter, numbers[3] is pushed.
    for (int i = 0; i < binding.count; ++i)
        if (binding.parameters[i].takes == Takes::Result)
            lua_pushnumber(lua, numbers[first + i]);
}

bool Exists(lua_State* lua, int index)
{
    // Values without info can't be destroyed, so they exist.
    return !TypeAt(lua, index).info || ToObject(lua, index);
}
