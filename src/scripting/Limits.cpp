#include "scripting/Limits.h"

#include "engine/platform/Memory.h"
#include "scripting/Collector.h"
#include "scripting/Running.h"
#include "scripting/ScriptEngine.h"
#include "scripting/console/ScriptConsole.h"

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <limits>

namespace
{
constexpr int instructionsInStep = 250;
constexpr std::size_t bytesInCall = 128 << 20, unlimited = -1; // the deepest recursion takes 70
constexpr long bytesOfMod = 256 << 20;

struct Rest
{
    long steps;
    double seconds; // counted from the first step of the outermost call
};
constexpr long stepsInCall = 200'000;
constexpr Rest unwatched{std::numeric_limits<long>::max(), 1e9};

Rest rest = unwatched;
double started = 0;        // 0: no step yet
double startedOnClock = 0; // of the processor, which stands still while others work
double chargedUntil = 0;   // on that clock
LineWatcher watchLine = nullptr;
std::size_t used = 0, limit = unlimited, refused = 0;
std::size_t sent = 0;              // to the game, by the outermost call
long nobody = 0, *payer = &nobody; // garbage that one mod makes and another one's call collects evens out
int depth = 0;
ModScripts* running = nullptr;

double Now()
{
    timespec now;
    clock_gettime(CLOCK_MONOTONIC_COARSE, &now); // exact to some milliseconds, and three times as fast
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

double GetWorkTime()
{
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now); // takes long, so only slow calls ask
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

bool IsLate()
{
    const double now = Now();
    if (started == 0)
    {
        started = now;
        chargedUntil = startedOnClock = GetWorkTime();
    }
    return now >= started + rest.seconds && GetWorkTime() >= startedOnClock + rest.seconds;
}

/// What a mod has used since somebody was last charged.
void Charge(ModScripts* mod)
{
    if (started == 0 || !mod)
        return;
    const double now = GetWorkTime();
    mod->overdrawn += now - std::exchange(chargedUntil, now);
}

void TakeHook(lua_State* lua, lua_Debug* at)
{
    if (at->event == LUA_HOOKCOUNT)
    {
        Collector::GoOn(lua);
        CountSteps(lua, 1);
    }
    else if (watchLine)
        watchLine(lua, at);
}

/// Joining huge texts takes long between two steps.
bool IsTooLate(std::size_t size)
{
    constexpr std::size_t large = 1 << 20;
    if (size < large || depth == 0 || !IsLate())
        return false;
    rest.steps = 0;
    return true;
}

void SwitchOff(ModScripts& mod, const char* reason)
{
    if (mod.isOff)
        return;
    ScriptConsole::LogError(std::string("a mod ") + reason + " and is switched off");
    mod.isOff = true;
    mod.globals = {};
}

/// Each mod may change its own library of texts, and ("text"):upper() finds it there.
void SwitchTo(lua_State* lua, ModScripts* mod)
{
    if (!mod || std::exchange(running, mod) == mod)
        return;
    lua_pushliteral(lua, "");
    lua_getmetatable(lua, -1);
    mod->strings.Push(lua);
    lua_setfield(lua, -2, "__index");
    lua_pop(lua, 2);
}
} // namespace

void CountSteps(lua_State* lua, long steps)
{
    const bool isLate = IsLate();
    rest.steps -= steps;
    if (rest.steps > 0 && !isLate)
        return UpdateHook(lua);
    rest.steps = 0;
    lua_sethook(lua, &TakeHook, LUA_MASKCOUNT, 1); // whoever catches the error is stopped again at once
    luaL_error(lua, "%s", Allowance::GetReason());
}

void CountBytes(lua_State* lua, std::size_t bytes)
{
    if (depth == 0)
        return;
    running->sentBytes += bytes;
    if ((sent += bytes) <= bytesInCall)
        return;
    refused = bytes;
    CountSteps(lua, rest.steps);
}

Allowance::Allowance(lua_State* lua, ModScripts& mod)
    : lua(lua), mod(mod), outerMod(running), outerPayer(std::exchange(payer, &mod.keptBytes)),
      outerSteps(rest.steps), outerSeconds(rest.seconds)
{
    if (depth > 0)
        Charge(outerMod);
    SwitchTo(lua, &mod);
    if (depth++ == 0)
    {
        rest = {stepsInCall, longest};
        started = 0;
        limit = used + bytesInCall;
        sent = 0;
        return;
    }
    rest = {given = rest.steps - rest.steps / 50, longest / 2};
}

Allowance::~Allowance()
{
    if (IsSpent())
    {
        WatchSteps(lua);
        refused = 0;
    }
    Collector::GoOn(lua);
    Charge(&mod);
    payer = outerPayer;
    if (depth > 1)
        SwitchTo(lua, outerMod);
    if (mod.keptBytes > bytesOfMod)
        SwitchOff(mod, "keeps too much memory");
    if (mod.overdrawn > reserve)
        SwitchOff(mod, "takes too long in every frame");
    if (--depth > 0)
    {
        rest = {outerSteps - (given - rest.steps), outerSeconds};
        return;
    }
    rest = unwatched;
    limit = unlimited;
}

bool Allowance::IsSpent() const
{
    return rest.steps <= 0;
}

const char* Allowance::GetReason()
{
    return refused ? "stopped, because it needs too much memory" : "stopped, because it takes too long";
}

ModScripts& GetRunningMod()
{
    return *running;
}

void ForgetMods()
{
    running = nullptr;
}

std::size_t GetUsedBytes()
{
    return used;
}

void* AllocateLimited(void*, void* block, std::size_t oldSize, std::size_t size)
{
    if (!block)
        oldSize = 0; // then it is the kind of object
    if (size > oldSize && Collector::isClearingUp)
        Collector::StopClearingUp();
    if (size > oldSize && used + size - oldSize > limit)
    {
        if (std::exchange(refused, size) == size) // Lua has cleared up and asks again
            rest.steps = 0;
        if (rest.steps > 0)
            Collector::LetLuaClearUp();
        return nullptr;
    }
    if (size > oldSize && IsTooLate(size))
        return nullptr;
    void* const result = size ? std::realloc(block, size) : (std::free(block), nullptr);
    if (result || !size)
    {
        used += size - oldSize;
        *payer += static_cast<long>(size - oldSize);
        if (size > oldSize)
            refused = 0;
    }
    return result;
}

void Repay(ModScripts& mod)
{
    mod.overdrawn = std::max(0.0, mod.overdrawn - Allowance::eachFrame);
    constexpr std::size_t much = 500'000'000;
    if (mod.sentBytes < much)
        return;
    mod.sentBytes = 0;
    if (Memory::GetUsed() > Allowance::mostOfGame) // the game has kept it
        SwitchOff(mod, "fills the game's memory");
}

void WatchLines(LineWatcher watcher)
{
    watchLine = watcher;
    WatchSteps(Running::main);
}

void WatchSteps(lua_State* lua)
{
    lua_sethook(lua, &TakeHook, LUA_MASKCOUNT | (watchLine ? LUA_MASKLINE : 0), instructionsInStep);
}

/// It may also come from a call that was stopped.
void UpdateHook(lua_State* lua)
{
    const bool watchesLines = lua_gethookmask(lua) & LUA_MASKLINE;
    if (lua_gethookcount(lua) != instructionsInStep || watchesLines != (watchLine != nullptr))
        WatchSteps(lua);
}

void SkipTime(double seconds)
{
    if (started > 0)
        started += seconds;
}
