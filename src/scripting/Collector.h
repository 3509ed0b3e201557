#pragma once

struct lua_State;

/// Lets Lua look for garbage, a little at a time and between two instructions. Weak tables could hold it up
/// for minutes, so none is weak while it looks: scripts may ask for them, and get ordinary ones.
class Collector
{
public:
    static void Start(lua_State* lua);
    static void KeepStrong(lua_State* lua, int metatable); // one that a script gives to a table
    static void GoOn(lua_State* lua); // as far as what was used since the last time asks for

    /// Lua asks for memory that it can't get. It finds all garbage at once then, and asks again.
    static void LetLuaClearUp();
    static void StopClearingUp();
    static inline bool isClearingUp = false;
};
