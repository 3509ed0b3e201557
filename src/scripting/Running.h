#pragma once

#include <lua.hpp>

#include <exception>
#include <utility>

/// Which coroutine of the scripts runs now. Calls from C++ go on from there, so that Lua can tell how deep
/// they are nested.
class Running
{
public:
    explicit Running(lua_State* lua) : previous(std::exchange(now, lua)) {}
    ~Running() { now = previous; }
    Running(const Running&) = delete;

    static inline lua_State *main = nullptr, *now = nullptr;
    static inline int machine = 0; // its number: values know theirs

private:
    lua_State* previous;
};

/// Leaves the text of a script error on the stack, with the line that caused it.
void PushFailure(lua_State* lua, const std::exception& error);

/// What Lua calls. Turns C++ exceptions into script errors; Lua's own exceptions pass through.
template <int (*work)(lua_State*)>
int Entry(lua_State* lua)
{
    const Running running(lua);
    try
    {
        return work(lua);
    }
    catch (const std::exception& error)
    {
        PushFailure(lua, error);
    }
    return lua_error(lua);
}
