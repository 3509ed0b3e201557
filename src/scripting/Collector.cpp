#include "scripting/Collector.h"

#include "scripting/Limits.h"
#include "scripting/Running.h"

#include <algorithm>

namespace
{
enum Place // on a stack that nobody else uses
{
    Metatables = 1,
    Mode,
    First
};
lua_State* own = nullptr;
int list = 0;                   // of the metatables, in the registry
std::size_t seen = 0, next = 0; // the memory in use for which it has worked, and at which it goes on

/// Only takes out what is there, which needs no memory. Returns how many it has looked at.
std::size_t MakeAllStrong()
{
    std::size_t count = 0;
    for (lua_pushnil(own); lua_next(own, Metatables); lua_settop(own, First), ++count)
    {
        lua_pushvalue(own, Mode);
        lua_rawget(own, First);
        if (lua_isnil(own, -1))
            continue;
        lua_pushvalue(own, Mode);
        lua_pushnil(own);
        lua_rawset(own, First);
    }
    return count;
}
} // namespace

void Collector::Start(lua_State* lua)
{
    lua_gc(lua, LUA_GCSTOP, 0);
    own = lua_newthread(lua);
    luaL_ref(lua, LUA_REGISTRYINDEX);
    lua_newtable(own);
    lua_newtable(own);
    lua_pushliteral(own, "k"); // it may forget those that nobody else knows
    lua_setfield(own, -2, "__mode");
    lua_setmetatable(own, Metatables);
    lua_pushliteral(own, "__mode");
    lua_pushvalue(own, Metatables);
    list = luaL_ref(own, LUA_REGISTRYINDEX);
    seen = next = GetUsedBytes();
}

void Collector::KeepStrong(lua_State* lua, int metatable)
{
    metatable = lua_absindex(lua, metatable);
    lua_rawgeti(lua, LUA_REGISTRYINDEX, list);
    lua_pushvalue(lua, metatable);
    lua_pushboolean(lua, true);
    lua_rawset(lua, -3);
    lua_pop(lua, 1);
}

void Collector::GoOn(lua_State* lua)
{
    constexpr std::size_t least = 64 << 10, forEachMetatable = 64; // bytes between two steps
    if (GetUsedBytes() < next)
        return;
    const std::size_t count = MakeAllStrong();
    const bool isThrough = lua_gc(lua, LUA_GCSTEP, static_cast<int>((GetUsedBytes() - seen) >> 10));
    seen = GetUsedBytes() * (isThrough ? 2 : 1);
    next = seen + std::max(least, count * forEachMetatable);
}

void Collector::LetLuaClearUp()
{
    MakeAllStrong();
    isClearingUp = true;
    lua_gc(own, LUA_GCRESTART, 0);
}

void Collector::StopClearingUp()
{
    isClearingUp = false;
    lua_gc(own, LUA_GCSTOP, 0);
    seen = next = GetUsedBytes();
}
