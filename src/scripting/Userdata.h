#pragma once

#include "scripting/ScriptType.h"
#include "scripting/ScriptValue.h"

#include <lua.hpp>

#include <string>

/// What every userdata starts with. Scripts can get at no other userdata, so nothing else needs checking.
struct Box
{
    const ScriptType* type;
};
template <class T>
struct BoxOf : Box
{
    T value;
};

inline const ScriptType& TypeAt(lua_State* lua, int index)
{
    return *static_cast<const Box*>(lua_touserdata(lua, index))->type;
}

constexpr int boxMetatable = LUA_RIDX_LAST + 1; // registry index

[[noreturn]] void ThrowUnknownType();

template <class T>
T& PushBox(lua_State* lua, const ScriptType* type, const T& value)
{
    static_assert(std::is_trivially_destructible_v<T> && alignof(T) <= 8);
    if (!type)
        ThrowUnknownType();
    auto* const box = new (lua_newuserdata(lua, sizeof(BoxOf<T>))) BoxOf<T>{{type}, value};
    lua_rawgeti(lua, LUA_REGISTRYINDEX, boxMetatable);
    lua_setmetatable(lua, -2);
    return box->value;
}

template <class T>
T& Unbox(lua_State* lua, int index)
{
    return static_cast<BoxOf<T>*>(lua_touserdata(lua, index))->value;
}

/// The same userdata for the same object as long as a script holds it; nil for missing and destroyed ones.
/// Without a type, the object's own class decides.
void PushObject(lua_State* lua, const ScriptType* type, const Object* object);
void PushEnum(lua_State* lua, const ScriptType* type, int value);
Object* ToObject(lua_State* lua, int index);     // none for nil and destroyed objects
Object& ToLiveObject(lua_State* lua, int index); // throws
bool Exists(lua_State* lua, int index);          // false for destroyed objects
Object* FindObject(const ScriptValue& value);    // none for anything else
void* FindField(lua_State* lua, const Binding& binding, int self);
std::string GetText(lua_State* lua, int index); // throws when it is too long for the game
void PushNumbers(lua_State* lua, const Binding& binding, int first, const float* numbers); // what it has set

/// What was lent to a script while this object lives goes back in the end.
class Loans
{
public:
    Loans();
    ~Loans();
    Loans(const Loans&) = delete;

private:
    std::size_t before;
};
void NoteLoan(lua_State* lua, const void* copy, void* owner, std::size_t size); // the copy lies on top

void MakeMetatable(lua_State* lua); // once: all userdata share it
