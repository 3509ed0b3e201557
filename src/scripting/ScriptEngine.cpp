/*
 * Owns the Lua machine, runs the sources of each mod in that mod's sandbox, and runs them again
 * when their files change. Run notes where a source lies on disk and how old it is, RunText
 * compiles it and ties it to the sandbox from GetMod, and Call executes it within the mod's
 * allowance and logs what fails. Reload later compares the noted times with the disk. The static
 * functions share the maps below and Running::now, so an engine must exist before scripts can run.
 */
#include "scripting/ScriptEngine.h"

#include "core/ScriptArgument.h"
#include "engine/content/Content.h"
#include "engine/files/File.h"
#include "scripting/Collector.h"
#include "scripting/Limits.h"
#include "scripting/Running.h"
#include "scripting/Sandbox.h"
#include "scripting/ScriptError.h"
#include "scripting/ScriptSource.h"
#include "scripting/TypeRegistry.h"
#include "scripting/Userdata.h"
#include "scripting/console/ScriptConsole.h"

#include <filesystem>
#include <map>

namespace
{
std::map<std::string, ModScripts> mods; // by the path of their content

using FileTime = std::filesystem::file_time_type;
// An empty path means that there is no file to edit. The time belongs to the version that was last
// tried, even if it failed.
struct LoadedSource
{
    std::string disk;
    FileTime changed = {};
    bool hasRun = false;
};
std::map<std::string, LoadedSource> loaded;      // by their files
std::map<std::string, std::string> replacements; // files by the names of sources
std::string gameFailure;                         // the last error that the game caused, not the script

FileTime GetChange(const std::string& file) // none: there is no such file
{
    std::error_code error;
    const FileTime changed = std::filesystem::last_write_time(file, error);
    return error ? FileTime() : changed;
}

// Lua calls this before the stack unwinds, so the traceback still shows where the error arose. The
// message stays in front, which Call needs to recognise gameFailure.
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
    lua_pushstring(lua, dynamic_cast<const std::out_of_range*>(&error) ? "there is no such element"
                                                                       : error.what());
    lua_concat(lua, 2);
    // Any exception but a ScriptError counts as the game's fault. Its text is kept for Call to
    // compare.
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
    // Lua would abort the program after an error outside a protected call, if this function
    // returned. Throwing prevents that.
    lua_atpanic(lua, [](lua_State* l) -> int { throw std::runtime_error(lua_tostring(l, -1)); });
    WatchSteps(lua);
    StartTypes(lua);
    Collector::Start(lua);
    OpenLibraries(lua);
}

// The types can only be exposed once the other constructor has made the machine, and are finished
// after the last of them.
ScriptEngine::ScriptEngine(void (*expose)()) : ScriptEngine()
{
    expose();
    FinishTypes();
}

// The mods hold values of this machine, so they have to go before it closes.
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
    // The sandbox is made when a mod is first asked for. One that has been switched off gets no
    // new one.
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
    if (const auto known = loaded.find(source.file); known != loaded.end() && known->second.hasRun)
        return true;
    const auto replaced = replacements.find(source.GetName());
    const std::string disk =
        replaced == replacements.end() ? Content::FindFile(source.file) : replaced->second;
    // Noted before the script runs, so that Reload also finds a source that failed, and tries it
    // again once its file has changed.
    loaded[source.file] = {disk, GetChange(disk)};
    return RunText(source.file, replaced == replacements.end() ? source.text : ReadText(disk));
}

bool ScriptEngine::RunText(const std::string& file, const std::string& text)
{
    LoadedSource& source = loaded[file];
    ScriptConsole::LogInfo("Loading script: " + file + (source.hasRun ? " RELOAD" : ""));
    lua_State* const lua = Running::now;
    // The "@" makes Lua show the rest as a file name in its messages, and "t" refuses bytecode.
    if (luaL_loadbufferx(lua, text.data(), text.size(), ("@" + file).c_str(), "t") != LUA_OK)
    {
        ScriptConsole::LogException(lua_tostring(lua, -1));
        lua_pop(lua, 1);
        return false;
    }
    ModScripts& mod = GetMod(file);
    mod.globals.Push(lua);
    // The first upvalue of a loaded chunk is its _ENV, so its globals now live in the mod's
    // sandbox.
    lua_setupvalue(lua, -2, 1);
    const bool isDone = Call(mod, lua, 0, 0) == Outcome::Done;
    // A failed reload doesn't undo an earlier success: what the script defined before is still
    // there.
    source.hasRun |= isDone;
    return isDone;
}

Event<>& ScriptEngine::OnReloaded()
{
    static auto& event = *new Event<>; // objects of the scene may outlive the program's statics
    return event;
}

void ScriptEngine::Reload(bool all)
{
    bool isAny = all;
    // Goes through a copy, as a script that runs may add to the map. Without "all" only files with
    // another time run; with it, also unchanged ones that have succeeded before.
    for (auto& [file, source] : std::map(loaded))
    {
        const auto changed = GetChange(source.disk);
        if (source.disk.empty() || changed == FileTime() ||
            (changed == source.changed && !(all && source.hasRun)))
            continue;
        loaded[file].changed = changed;
        RunText(file, ReadText(source.disk));
        isAny = true;
    }
    if (isAny)
        OnReloaded().Raise();
}

void ScriptEngine::ReloadScripts()
{
    ScriptConsole::LogInfo("Reloading scripts");
    Reload(true);
}

void ScriptEngine::ReloadChangedScripts()
{
    Reload(false);
}

void ScriptEngine::ReplaceSource(const std::string& name, const std::string& diskFile)
{
    replacements[name] = diskFile;
}

std::string ScriptEngine::FindDiskFile(const std::string& source)
{
    const auto known = loaded.find(source);
    return known == loaded.end() ? Content::FindFile(source) : known->second.disk;
}

void ScriptEngine::StartFrame()
{
    for (auto& [path, mod] : mods)
        Repay(mod);
}

ScriptEngine::Outcome ScriptEngine::Call(ModScripts& mod, lua_State* lua, int arguments, int results)
{
    // The function's own place: with 5 values on the stack and 2 arguments it is 3. Explain is
    // pushed in below it, and removed after the call.
    const int base = lua_gettop(lua) - arguments;
    lua_pushcfunction(lua, &Explain);
    lua_insert(lua, base);
    const Allowance allowance(lua, mod);
    const int status = lua_pcall(lua, arguments, results, base);
    lua_remove(lua, base);
    if (status == LUA_OK)
        return Outcome::Done;

    // Lua doesn't call Explain when memory runs out, so the reason comes from the allowance. The
    // text is copied before lua_settop drops it.
    const std::string text = status == LUA_ERRMEM ? Allowance::GetReason() : lua_tostring(lua, -1);
    const bool byGame = !gameFailure.empty() && text.starts_with(gameFailure);
    ScriptConsole::LogException((byGame ? "An exception occured in a wrapper function: " : "") +
                                text.substr(0, 4000));
    lua_settop(lua, base - 1);
    // The caller finds as many values as after a success, all of them nil.
    for (int i = 0; i < results; ++i)
        lua_pushnil(lua);
    return allowance.IsSpent() ? Outcome::Stopped : Outcome::Failed;
}
