#include "scripting/Sandbox.h"

#include "engine/content/Content.h"
#include "scripting/Collector.h"
#include "scripting/Limits.h"
#include "scripting/Patterns.h"
#include "scripting/Running.h"
#include "scripting/ScriptError.h"
#include "scripting/TypeRegistry.h"
#include "scripting/console/ScriptConsole.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <random>

namespace
{
int libraries = 0; // registry index

constexpr const char* removed[] = {"load", "loadfile", "dofile", "loadstring", "require", "module", "_G"};

/// Finalizers run without limits, in the middle of anything.
int SetMetatable(lua_State* lua)
{
    luaL_checktype(lua, 1, LUA_TTABLE);
    if (!lua_isnoneornil(lua, 2))
    {
        luaL_checktype(lua, 2, LUA_TTABLE);
        lua_pushstring(lua, "__gc");
        lua_rawget(lua, 2);
        if (!lua_isnil(lua, -1))
            throw ScriptError("__gc is not available");
    }
    if (luaL_getmetafield(lua, 1, "__metatable"))
        throw ScriptError("cannot change a protected metatable");
    lua_settop(lua, 2);
    if (lua_istable(lua, 2))
        Collector::KeepStrong(lua, 2);
    lua_setmetatable(lua, 1);
    return 1;
}

int Print(lua_State* lua)
{
    std::string text;
    for (int i = 1; i <= lua_gettop(lua) && text.size() < 4000; ++i)
    {
        const char* const said = luaL_tolstring(lua, i, nullptr); // nothing, if its __tostring says nothing
        text += (i > 1 ? "\t" : "") + std::string(said ? said : "nil").substr(0, 4000);
        lua_pop(lua, 1);
    }
    CountSteps(lua, 1 + static_cast<long>(text.size() / 100));
    ScriptConsole::LogInfo(text);
    return 0;
}

int CallOriginal(lua_State* lua)
{
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_insert(lua, 1);
    lua_call(lua, lua_gettop(lua) - 1, LUA_MULTRET);
    return lua_gettop(lua);
}

/// Lua compares texts to their ends in one go, and counts no step of its own functions.
int Compare(lua_State* lua)
{
    constexpr std::size_t lettersInStep = 50'000;
    CountSteps(lua, static_cast<long>(std::min(lua_rawlen(lua, 1), lua_rawlen(lua, 2)) / lettersInStep));
    if (!lua_isnil(lua, lua_upvalueindex(1)))
        return CallOriginal(lua);
    lua_pushboolean(lua, lua_compare(lua, 1, 2, LUA_OPLT));
    return 1;
}

bool HasLongText(lua_State* lua, int table)
{
    constexpr std::size_t longest = 200; // letters
    bool isLong = false;
    for (int i = static_cast<int>(lua_rawlen(lua, table)); i > 0 && !isLong; --i)
    {
        lua_rawgeti(lua, table, i);
        isLong = lua_type(lua, -1) == LUA_TSTRING && lua_rawlen(lua, -1) > longest;
        lua_pop(lua, 1);
    }
    return isLong;
}

/// There are orders in which Lua's sort compares each with each. Nobody can prepare what chance decides.
void Mix(lua_State* lua, int table)
{
    constexpr int few = 1000;
    static std::minstd_rand random(std::random_device{}()); // a battle's own chance stays as it is
    const int count = static_cast<int>(lua_rawlen(lua, table));
    for (int i = count; count > few && i > 1; --i)
    {
        const int other = 1 + static_cast<int>(random() % i);
        lua_rawgeti(lua, table, i);
        lua_rawgeti(lua, table, other);
        lua_rawseti(lua, table, i);
        lua_rawseti(lua, table, other);
    }
}

/// Nothing else in the libraries takes so long for a table.
int Sort(lua_State* lua)
{
    luaL_checktype(lua, 1, LUA_TTABLE);
    CountSteps(lua, static_cast<long>(lua_rawlen(lua, 1) / 10));
    lua_settop(lua, 2);
    const bool isUsual = lua_isnil(lua, 2);
    if (isUsual && !luaL_getmetafield(lua, 1, "__len") && !HasLongText(lua, 1))
        Mix(lua, 1); // Lua's own comparison is twice as fast
    else if (isUsual || lua_iscfunction(lua, 2))
    {
        lua_pushvalue(lua, 2);
        lua_pushcclosure(lua, &Compare, 1);
        lua_replace(lua, 2);
    }
    lua_settop(lua, 2);
    return CallOriginal(lua);
}

/// Empty texts make nothing that would show how long it takes.
int Join(lua_State* lua)
{
    luaL_checktype(lua, 1, LUA_TTABLE);
    const long all = static_cast<long>(lua_rawlen(lua, 1)); // it ends at the first gap
    CountSteps(lua, std::clamp(luaL_optlong(lua, 4, all) - luaL_optlong(lua, 3, 1), 0L, all) / 100);
    return CallOriginal(lua);
}

/// Lua counts the steps of each coroutine by itself, and would never notice many short ones.
int MakeCoroutine(lua_State* lua)
{
    CountSteps(lua, 1);
    return CallOriginal(lua);
}

/// Whatever lies between two places of a table moves up or down by one. That takes time, and tables can claim
/// any length.
void Shift(lua_State* lua, int from, int to)
{
    const int next = from < to ? 1 : -1;
    if (const long steps = std::abs(to - from) / 100)
        CountSteps(lua, steps);
    for (; from != to; from += next)
    {
        lua_rawgeti(lua, 1, from + next);
        lua_rawseti(lua, 1, from);
    }
}
int GetLength(lua_State* lua)
{
    luaL_checktype(lua, 1, LUA_TTABLE);
    return std::min(luaL_len(lua, 1), std::numeric_limits<int>::max() - 1);
}

/// As in Lua's own library, which counts no step.
int Insert(lua_State* lua)
{
    const int end = GetLength(lua) + 1, arguments = lua_gettop(lua);
    if (arguments != 2 && arguments != 3)
        return luaL_error(lua, "wrong number of arguments to 'insert'");
    const int place = arguments == 2 ? end : luaL_checkint(lua, 2);
    luaL_argcheck(lua, place == end || (1 <= place && place < end), 2, "position out of bounds");
    Shift(lua, end, place);
    lua_rawseti(lua, 1, place);
    return 0;
}
int TakeOut(lua_State* lua)
{
    const int end = GetLength(lua), place = luaL_optint(lua, 2, end);
    luaL_argcheck(lua, place == end || (1 <= place && place <= end + 1), 1, "position out of bounds");
    lua_rawgeti(lua, 1, place);
    Shift(lua, place, std::max(place, end));
    lua_pushnil(lua);
    lua_rawseti(lua, 1, std::max(place, end));
    return 1;
}

/// How much memory scripts use. They can't make Lua collect: that takes long.
int CollectGarbage(lua_State* lua)
{
    lua_pushnumber(lua, lua_gc(lua, LUA_GCCOUNT, 0));
    return 1;
}

void CopyTable(lua_State* lua, int from, int depth)
{
    from = lua_absindex(lua, from);
    lua_newtable(lua);
    for (lua_pushnil(lua); lua_next(lua, from);)
    {
        if (lua_istable(lua, -1) && depth > 0)
        {
            CopyTable(lua, -1, depth - 1);
            lua_remove(lua, -2);
        }
        lua_pushvalue(lua, -2);
        lua_insert(lua, -2);
        lua_rawset(lua, -4);
    }
}

void Remove(lua_State* lua, const char* name)
{
    lua_pushnil(lua);
    lua_setfield(lua, -2, name);
}

void Wrap(lua_State* lua, const char* name, lua_CFunction function)
{
    lua_getfield(lua, -1, name);
    lua_pushcclosure(lua, function, 1);
    lua_setfield(lua, -2, name);
}

/// They lie on top of the stack, and keep nothing that could harm the game.
void LimitLibraries(lua_State* lua)
{
    lua_getfield(lua, -1, "table");
    Wrap(lua, "sort", &Sort);
    Wrap(lua, "concat", &Join);
    const luaL_Reg moving[] = {{"insert", &Insert}, {"remove", &TakeOut}, {nullptr, nullptr}};
    luaL_setfuncs(lua, moving, 0);
    lua_pop(lua, 1);
    lua_getfield(lua, -1, "coroutine");
    Wrap(lua, "create", &MakeCoroutine);
    Wrap(lua, "wrap", &MakeCoroutine);
    lua_pop(lua, 1);
    lua_getfield(lua, -1, "string");
    Remove(lua, "dump"); // bytecode can break the interpreter
    AddPatternFunctions(lua);
    lua_pop(lua, 1);
    for (const char* const name : removed)
        Remove(lua, name);
    const luaL_Reg replaced[] = {{"setmetatable", &Entry<SetMetatable>},
                                 {"print", &Entry<Print>},
                                 {"collectgarbage", &CollectGarbage},
                                 {nullptr, nullptr}};
    luaL_setfuncs(lua, replaced, 0);
}
} // namespace

void OpenLibraries(lua_State* lua)
{
    lua_newtable(lua);
    lua_rawseti(lua, LUA_REGISTRYINDEX, LUA_RIDX_GLOBALS);
    const luaL_Reg opened[] = {
        {"_G", luaopen_base},   {"table", luaopen_table},         {"string", luaopen_string},
        {"math", luaopen_math}, {"coroutine", luaopen_coroutine}, {"bit32", luaopen_bit32}};
    for (const luaL_Reg& library : opened)
    {
        luaL_requiref(lua, library.name, library.func, true);
        lua_pop(lua, 1);
    }
    lua_pushglobaltable(lua);
    LimitLibraries(lua);
    libraries = luaL_ref(lua, LUA_REGISTRYINDEX);
    lua_pushnil(lua);
    lua_setfield(lua, LUA_REGISTRYINDEX, "_LOADED");

    lua_pushliteral(lua, "");
    lua_getmetatable(lua, -1);
    lua_pushboolean(lua, true);
    lua_setfield(lua, -2, "__metatable");
    lua_pop(lua, 2);
}

void PushSandbox(lua_State* lua)
{
    lua_rawgeti(lua, LUA_REGISTRYINDEX, libraries);
    CopyTable(lua, -1, 1);
    lua_remove(lua, -2);
    lua_pushvalue(lua, -1);
    lua_setfield(lua, -2, "_G");

    const std::string first = Content::Read("scripts/sandbox.lua");
    if (luaL_loadbufferx(lua, first.data(), first.size(), "@scripts/sandbox.lua", "t") != LUA_OK)
        throw std::logic_error(lua_tostring(lua, -1));
    lua_pushvalue(lua, -2);
    lua_setupvalue(lua, -2, 1);
    lua_call(lua, 0, 0);

    lua_newtable(lua);
    PushTypeGlobals(lua);
    lua_setfield(lua, -2, "__index");
    lua_pushboolean(lua, true);
    lua_setfield(lua, -2, "__metatable");
    lua_setmetatable(lua, -2);
}
