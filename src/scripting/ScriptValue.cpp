/*
 * Holds Lua values for C++ through references in Lua's registry. Each reference remembers the
 * machine it was made in; when Running::machine has moved on, Push gives nil and the destructor
 * releases nothing.
 */
#include "scripting/ScriptValue.h"

#include "scripting/Running.h"

ScriptValue::ScriptValue(lua_State* lua, int index)
{
    if (lua_isnoneornil(lua, index))
        return;
    lua_pushvalue(lua, index);
    reference = luaL_ref(lua, LUA_REGISTRYINDEX);
    machine = Running::machine;
}

ScriptValue::ScriptValue(const ScriptValue& other)
{
    if (!other)
        return;
    // A copy gets a registry reference of its own, so that each destructor releases only what its
    // value holds.
    other.Push(Running::now);
    *this = ScriptValue(Running::now, -1);
    lua_pop(Running::now, 1);
}

ScriptValue::~ScriptValue()
{
    if (reference && machine == Running::machine && Running::main)
        luaL_unref(Running::main, LUA_REGISTRYINDEX, reference);
}

void ScriptValue::Push(lua_State* lua) const
{
    const bool isThere = reference && machine == Running::machine;
    isThere ? lua_rawgeti(lua, LUA_REGISTRYINDEX, reference) : lua_pushnil(lua);
}

bool ScriptValue::IsTable() const
{
    Push(Running::now);
    const bool isTable = lua_istable(Running::now, -1);
    lua_pop(Running::now, 1);
    return isTable;
}

std::string ScriptValue::ToText() const
{
    Push(Running::now);
    const std::string text = luaL_tolstring(Running::now, -1, nullptr);
    // Two go: the value, and the text that luaL_tolstring puts above it.
    lua_pop(Running::now, 2);
    return text;
}

const void* ScriptValue::GetIdentity() const
{
    Push(Running::now);
    const void* const identity = lua_topointer(Running::now, -1);
    lua_pop(Running::now, 1);
    return identity;
}
