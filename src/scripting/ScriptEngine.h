#pragma once

#include "scripting/ScriptValue.h"

#include <string>

class ScriptSource;

/// What the scripts of one mod share.
struct ModScripts
{
    ScriptValue globals, strings; // the latter serves ("text"):upper()
    long keptBytes = 0;           // roughly
    bool isOff = false;           // for keeping too many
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
};
