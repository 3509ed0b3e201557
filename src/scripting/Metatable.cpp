/*
 * Answers what Lua asks of a userdata: reading and setting members, calling, comparing,
 * calculating and turning into text. One metatable serves them all, so the entries ask TypeAt for
 * the type and take the fitting Function from there. Reading a method gives a closure over its
 * forms and its object, and CallMember picks the form once the script calls it. A failed lookup
 * ends in a ScriptError.
 */
#include "engine/files/Suggestion.h"
#include "engine/scene/Component.h"
#include "scripting/Arguments.h"
#include "scripting/Limits.h"
#include "scripting/Running.h"
#include "scripting/ScriptError.h"
#include "scripting/TypeRegistry.h"
#include "scripting/Userdata.h"

#include <algorithm>
#include <string>

// What happens when scripts use a userdata.
namespace
{
std::string_view ViewText(lua_State* lua, int index)
{
    std::size_t length;
    const char* const text = lua_tolstring(lua, index, &length);
    return {text, length};
}

[[noreturn]] void RaiseNoMember(lua_State* lua, const ScriptType& type)
{
    constexpr std::size_t longest = 100; // nobody reads more
    const std::string wanted =
        lua_type(lua, 2) == LUA_TSTRING ? std::string(ViewText(lua, 2).substr(0, longest)) : Describe(lua, 2);
    std::vector<std::string> names;
    for (const Member& member : type.members)
        if (member.name)
            names.emplace_back(member.name);
    throw ScriptError(type.name + std::string(".") + wanted + " doesn't exist" + SuggestName(wanted, names));
}

const Member* FindMember(lua_State* lua, const ScriptType& type)
{
    if (lua_type(lua, 2) != LUA_TSTRING)
        return nullptr;
    const std::string_view name = ViewText(lua, 2);
    if (const Member* const member = type.members.Find(name.data())) [[likely]]
        return member;
    constexpr std::size_t longestKept = 40; // Lua makes several copies of longer ones
    // Letters are compared only for names of more than 40 characters. For a shorter one the test
    // fails at each member, and the miss above stands.
    const auto found = std::ranges::find_if(type.members, [&](const Member& member) {
        return name.size() > longestKept && member.name && member.name == name;
    });
    return found == type.members.end() ? nullptr : &*found;
}

/// Scripts may write unit:Heal(5) and unit.Heal(5): the function knows its object, and when the first
/// argument is this very object, it counts only if the others don't fit alone.
int CallMember(lua_State* lua)
{
    const auto& forms = *static_cast<const Function*>(lua_touserdata(lua, lua_upvalueindex(1)));
    const int self = lua_upvalueindex(2);
    // In unit.Heal(5) the first argument isn't the object, so the arguments start at 1.
    if (!lua_rawequal(lua, 1, self))
        return CallBestForm(lua, forms, self, 1);
    // In unit:Heal(5) the object comes first, and a form that takes just the 5 wins.
    if (const Function* const form = FindForm(lua, forms, 2))
        return CallForm(lua, *form, self, 2);
    // In unit.Follow(unit) nothing is left behind the object. A form that fits from 1 on and takes
    // at least as many arguments as were given shows that the object was meant as an argument.
    const Function* const form = FindForm(lua, forms, 1);
    return CallBestForm(lua, forms, self, form && lua_gettop(lua) <= form->count ? 1 : 2);
}

/// The functions of an object stay with its userdata. Structs are short-lived, and get new ones.
bool PushKeptFunction(lua_State* lua, const Member& member)
{
    lua_getuservalue(lua, 1);
    if (lua_isnil(lua, -1))
    {
        lua_newtable(lua);
        lua_pushvalue(lua, -1);
        lua_setuservalue(lua, 1);
    }
    lua_rawgetp(lua, -1, member.forms);
    if (!lua_isnil(lua, -1))
        return true;
    // Only the nil goes. The table stays on top, because GetMember puts the new function into it.
    lua_pop(lua, 1);
    return false;
}

int GetMember(lua_State* lua)
{
    const ScriptType& type = TypeAt(lua, 1);
    const Member* member = FindMember(lua, type);
    if (!member && type.handle) // what belongs to the name itself
        member = FindMember(lua, *type.handle);
    if (!member)
        RaiseNoMember(lua, type);
    // The stack holds the object at 1 and the name at 2, so arguments would start at 3.
    if (member->get)
        return member->get->call(lua, *member->get, 1, 3);

    if (member->shared)
        return lua_rawgeti(lua, LUA_REGISTRYINDEX, member->shared), 1;
    if (type.info && PushKeptFunction(lua, *member))
        return 1;
    // These become the two upvalues that CallMember reads: the forms, then the object.
    lua_pushlightuserdata(lua, const_cast<Function*>(member->forms));
    lua_pushvalue(lua, 1);
    lua_pushcclosure(lua, &Entry<CallMember>, 2);
    // Both ways of keeping the function pop it, so a second copy is left to be returned. For an
    // object the stack is then table, function, function, which is why the table is at -3.
    if (type.info || type.instances)
        lua_pushvalue(lua, -1);
    if (type.instances)
        member->shared = luaL_ref(lua, LUA_REGISTRYINDEX);
    else if (type.info)
        lua_rawsetp(lua, -3, member->forms);
    return 1;
}

int SetMember(lua_State* lua)
{
    const ScriptType& type = TypeAt(lua, 1);
    const Member* const member = FindMember(lua, type);
    if (!member)
        RaiseNoMember(lua, type);
    if (!member->set)
        throw ScriptError(type.name + std::string(".") + member->name + " can't be set");
    CallBestForm(lua, *member->set, 1, 3);
    // Told after the new value is in place, and only for fields, not for other setters.
    if (type.isComponent && member->set->isField)
        static_cast<Component&>(ToLiveObject(lua, 1)).OnPropertyChanged();
    return 0;
}

template <Operator which>
int Operate(lua_State* lua)
{
    const Function* form = nullptr;
    // The left side is asked first. In 2 * vector it is a number, so the right side supplies the
    // operator. The operands keep their order either way.
    for (int side = 1; side <= 2 && !form; ++side)
        if (lua_type(lua, side) == LUA_TUSERDATA)
            form = TypeAt(lua, side).operators[static_cast<int>(which)];
    if (!form)
        throw ScriptError("no such operation for " + Describe(lua, 1) + " and " + Describe(lua, 2));
    // Lua passes the operand of a unary minus twice, and the second would count as an argument.
    if (which == Operator::Negate)
        lua_settop(lua, 1);
    return CallBestForm(lua, *form, 0, 1);
}

int AreEqual(lua_State* lua)
{
    const ScriptType& a = TypeAt(lua, 1);
    const ScriptType& b = TypeAt(lua, 2);
    // A type's own comparison is used only between two values of that type. Otherwise two userdata
    // are equal when both refer to objects and find the same one.
    const Function* const equal = a.operators[static_cast<int>(Operator::Equal)];
    if (equal && &a == &b)
        return equal->call(lua, *equal, 0, 1);
    lua_pushboolean(lua, a.info && b.info && Unbox<AnyRef>(lua, 1).Find() == Unbox<AnyRef>(lua, 2).Find());
    return 1;
}

int Construct(lua_State* lua)
{
    const ScriptType& handle = TypeAt(lua, 1);
    const Function* const forms = handle.operators[static_cast<int>(Operator::Construct)];
    if (!forms)
        throw ScriptError(handle.name + std::string(" can't be made by scripts"));
    // At 20 steps each, the 200,000 steps of an outermost call allow fewer than 10,000 such
    // objects.
    if (handle.instances->info)
        CountSteps(lua, 20); // what it makes lies outside of Lua's memory
    return CallBestForm(lua, *forms, 0, 2);
}

/// Of several names the first in the alphabet, so that it is always the same.
const char* NameOfValue(const ScriptType& type, int value)
{
    const char* name = nullptr;
    // If Idle and Default both stand for 0, the result is Default. A value without a name gives
    // null, and ToText goes on to its other ways.
    for (const Member& member : type.handle->members)
        if (member.get && member.get->call == &GetEnumValue && member.get->target.offset == value &&
            (!name || std::string_view(member.name) < name))
            name = member.name;
    return name;
}

int ToText(lua_State* lua)
{
    const ScriptType& type = TypeAt(lua, 1);
    lua_settop(lua, 1);
    if (const char* const name = type.handle ? NameOfValue(type, Unbox<int>(lua, 1)) : nullptr)
        return lua_pushstring(lua, name), 1;
    // With the stack cut to one entry, this lands at 2, where FindMember looks for the name. A
    // ToString method then gets no arguments, since they would start at 3.
    lua_pushstring(lua, "ToString");
    if (const Member* const member = FindMember(lua, type); member && member->forms && Exists(lua, 1))
        return CallBestForm(lua, *member->forms, 1, 3);
    lua_pushstring(lua, Describe(lua, 1).c_str());
    return 1;
}
} // namespace

void MakeMetatable(lua_State* lua)
{
    const luaL_Reg entries[] = {{"__index", &Entry<GetMember>},
                                {"__newindex", &Entry<SetMember>},
                                {"__call", &Entry<Construct>},
                                {"__tostring", &Entry<ToText>},
                                {"__eq", &Entry<AreEqual>},
                                {"__add", &Entry<Operate<Operator::Add>>},
                                {"__sub", &Entry<Operate<Operator::Subtract>>},
                                {"__mul", &Entry<Operate<Operator::Multiply>>},
                                {"__div", &Entry<Operate<Operator::Divide>>},
                                {"__unm", &Entry<Operate<Operator::Negate>>},
                                {nullptr, nullptr}};
    lua_newtable(lua);
    luaL_setfuncs(lua, entries, 0);
    // With this field set, getmetatable gives scripts just true, and setmetatable refuses to
    // replace the metatable.
    lua_pushboolean(lua, true);
    lua_setfield(lua, -2, "__metatable");
    lua_rawseti(lua, LUA_REGISTRYINDEX, boxMetatable);
}
