#pragma once

#include <lua.hpp>

#include <cstddef>

struct ModScripts;

/// What one call into a script may use: instructions, time and memory. A script that takes more can't catch
/// the error. Calls that scripts cause in other scripts get most of what is left, not all: a mod's endless
/// loop doesn't stop the mod that caused it to run.
class Allowance
{
public:
    Allowance(lua_State* lua, ModScripts& mod);
    ~Allowance();
    Allowance(const Allowance&) = delete;
    bool IsSpent() const;
    static const char* GetReason(); // why it was stopped

    static inline double longest = 2; // seconds of the processor; half of that for calls within others
    static inline double eachFrame = 0.01, reserve = 3; // seconds that a mod may use in a frame, and beyond
    static inline int mostOfGame = 2500;                // megabytes

private:
    lua_State* lua;
    ModScripts &mod, *outerMod;
    long* outerPayer;
    long outerSteps, given = 0;
    double outerSeconds;
};

void* AllocateLimited(void*, void* block, std::size_t oldSize, std::size_t size);
std::size_t GetUsedBytes();      // by all scripts
void WatchSteps(lua_State* lua); // also in the coroutines that it makes later

ModScripts& GetRunningMod();
void ForgetMods();           // all ends
void Repay(ModScripts& mod); // once a frame: it has got some more time

/// Hears of each line that a script reaches, while somebody debugs it. It may hold the script.
using LineWatcher = void (*)(lua_State* lua, lua_Debug* at);
void WatchLines(LineWatcher watcher); // none: nobody does any more
void UpdateHook(lua_State* lua);      // in a coroutine that is older than that
void SkipTime(double seconds);        // in which a script was held

/// Work that Lua doesn't see counts as well: 250 instructions are one step.
void CountSteps(lua_State* lua, long steps);
/// So does memory: what the game gets from scripts it may keep.
void CountBytes(lua_State* lua, std::size_t bytes);
