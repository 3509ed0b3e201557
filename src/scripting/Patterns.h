#pragma once

struct lua_State;

/// Puts our own find, match, gmatch, gsub and rep into the library on top of the stack. They do the same as
/// Lua's, but can't run for ever: no limit reaches into those.
void AddPatternFunctions(lua_State* lua);
