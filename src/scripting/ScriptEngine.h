#pragma once

#include "engine/scene/Event.h"
#include "scripting/ScriptValue.h"

#include <string>

class ScriptSource;

/// What the scripts of one mod share.
struct ModScripts
{
    ScriptValue globals, strings; // the latter serves ("text"):upper()
    ScriptTable sound;            // what its scripts have last heard: every question fills the same table
    long keptBytes = 0;           // roughly
    std::size_t sentBytes = 0;    // to the game, since somebody last looked whether that keeps them
    double overdrawn = 0;         // seconds beyond its share of the frames
    bool isOff = false;           // for using too much of any of these
};

/// The one Lua machine of the game. Each mod has a sandbox of its own in it.
class ScriptEngine
{
public:
    explicit ScriptEngine(void (*expose)()); // registers what scripts see
    ~ScriptEngine();
    ScriptEngine(const ScriptEngine&) = delete;

    /// The scripts of the mod that this path of content belongs to.
    static ModScripts& GetMod(const std::string& path);
    /// Runs a source once. What it defines stays in its mod's sandbox. A failure is logged.
    static bool Run(const ScriptSource& source);

    /// Whoever writes a script may change it while the game runs: objects keep their fields, and get the new
    /// functions.
    static void ReloadScripts();
    static void ReloadChangedScripts();
    static Event<>& OnReloaded();
    /// This file counts from now on instead of every source of its name.
    static void ReplaceSource(const std::string& name, const std::string& diskFile);
    static std::string FindDiskFile(const std::string& source); // where it can be edited; empty: nowhere

    static void StartFrame();

    enum class Outcome
    {
        Done,
        Failed,
        Stopped // for using too much: better never call it again
    };
    /// Calls a function of the mod that lies below its arguments. An error is logged and gives nil.
    static Outcome Call(ModScripts& mod, lua_State* lua, int arguments, int results);

private:
    ScriptEngine();
    static bool RunText(const std::string& file, const std::string& text);
    static void Reload(bool all);
};
