#include "scripting/ScriptEngine.h"

#include "core/ScriptArgument.h"
#include "engine/content/Content.h"
#include "engine/platform/Log.h"
#include "scripting/Limits.h"
#include "scripting/Running.h"
#include "scripting/Sandbox.h"
#include "scripting/ScriptError.h"
#include "scripting/ScriptSource.h"
#include "scripting/TypeRegistry.h"
#include "scripting/Userdata.h"

#include <map>
#include <set>

namespace
{
std::map<std::string, ModScripts> mods; // by the path of their content
std::set<std::string> loaded;           // files
std::string gameFailure;                // the last error that the game caused, not the script

int Explain(lua_State* lua)
{
    luaL_tolstring(lua, 1, nullptr);
    luaL_traceback(lua, lua, lua_tostring(lua, -1), 1);
    return 1;
}
} // namespace

void PushFailure(lua_State* lua, const std::exception& error)
{
    luaL_where(lua, 1);
    lua_pushstring(lua, error.what());
    lua_concat(lua, 2);
    if (!dynamic_cast<const ScriptError*>(&error))
        gameFailure = lua_tostring(lua, -1);
}

void PushUnknownType(lua_State*, const void*)
{
    ThrowUnknownType();
}

ScriptEngine::ScriptEngine()
{
    lua_State* const lua = Running::main = Running::now = lua_newstate(&AllocateLimited, nullptr);
    ++Running::machine;
    lua_atpanic(lua, [](lua_State* l) -> int { throw std::runtime_error(lua_tostring(l, -1)); });
    WatchSteps(lua);
    StartTypes(lua);
    OpenLibraries(lua);
}

ScriptEngine::ScriptEngine(void (*expose)()) : ScriptEngine()
{
    expose();
    FinishTypes();
}

ScriptEngine::~ScriptEngine()
{
    ForgetMods();
    mods.clear();
    loaded.clear();
    lua_close(std::exchange(Running::main, nullptr));
    Running::now = nullptr;
}

ModScripts& ScriptEngine::GetMod(const std::string& path)
{
    ModScripts& mod = mods[Content::GetOrigin(path)];
    if (!mod.globals && !mod.isOff)
    {
        lua_State* const lua = Running::now;
        PushSandbox(lua);
        mod.globals = ScriptValue(lua, -1);
        lua_getfield(lua, -1, "string");
        mod.strings = ScriptValue(lua, -1);
        lua_pop(lua, 2);
    }
    return mod;
}

bool ScriptEngine::Run(const ScriptSource& source)
{
    if (loaded.contains(source.file))
        return true;
    lua_State* const lua = Running::now;
    const std::string& text = source.text;
    if (luaL_loadbufferx(lua, text.data(), text.size(), ("@" + source.file).c_str(), "t") != LUA_OK)
    {
        Log(LogKind::Exception, lua_tostring(lua, -1));
        lua_pop(lua, 1);
        return false;
    }
    ModScripts& mod = GetMod(source.file);
    mod.globals.Push(lua);
    lua_setupvalue(lua, -2, 1);
    if (Call(mod, lua, 0, 0) != Outcome::Done)
        return false;
    loaded.insert(source.file);
    return true;
}

ScriptEngine::Outcome ScriptEngine::Call(ModScripts& mod, lua_State* lua, int arguments, int results)
{
    const int base = lua_gettop(lua) - arguments;
    lua_pushcfunction(lua, &Explain);
    lua_insert(lua, base);
    const Allowance allowance(lua, mod);
    const int status = lua_pcall(lua, arguments, results, base);
    lua_remove(lua, base);
    if (status == LUA_OK)
        return Outcome::Done;

    const std::string text = status == LUA_ERRMEM ? Allowance::GetReason() : lua_tostring(lua, -1);
    const bool byGame = !gameFailure.empty() && text.starts_with(gameFailure);
    Log(LogKind::Exception,
        (byGame ? "An exception occured in a wrapper function: " : "") + text.substr(0, 4000));
    lua_settop(lua, base - 1);
    for (int i = 0; i < results; ++i)
        lua_pushnil(lua);
    return allowance.IsSpent() ? Outcome::Stopped : Outcome::Failed;
}
