#pragma once

#include <initializer_list>

struct lua_State;

/// A value on its way to a script, from code that knows nothing of Lua.
struct ScriptArgument
{
    void (*push)(lua_State* lua, const void* value);
    const void* value;
};
using ScriptArguments = std::initializer_list<ScriptArgument>;

void PushUnknownType(lua_State* lua, const void* value); // throws

/// How values of a type get to scripts, from when that type is exposed.
template <class T>
inline void (*pushToScripts)(lua_State* lua, const void* value) = &PushUnknownType;
