#include "scripting/Limits.h"

#include "engine/platform/Log.h"
#include "scripting/Running.h"
#include "scripting/ScriptEngine.h"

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
double started = 0;
std::size_t used = 0, limit = unlimited, refused = 0;
long nobody = 0, *payer = &nobody; // garbage that one mod makes and another one's call collects evens out
int depth = 0;
ModScripts* running = nullptr;

double Now()
{
    timespec now;
    clock_gettime(CLOCK_MONOTONIC_COARSE, &now); // exact to some milliseconds, and three times as fast
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

void CountStep(lua_State* lua, lua_Debug*)
{
    CountSteps(lua, 1);
}

/// Joining huge texts takes long between two steps.
bool IsTooLate(std::size_t size)
{
    constexpr std::size_t large = 1 << 20;
    if (size < large || depth == 0)
        return false;
    const double now = Now();
    if (started == 0)
        started = now;
    if (now < started + rest.seconds)
        return false;
    rest.steps = 0;
    return true;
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
    const double now = Now();
    if (started == 0)
        started = now;
    rest.steps -= steps;
    if (rest.steps > 0 && now < started + rest.seconds)
    {
        if (lua_gethookcount(lua) == 1)
            WatchSteps(lua); // a coroutine from a call that was stopped
        return;
    }
    rest.steps = 0;
    lua_sethook(lua, &CountStep, LUA_MASKCOUNT, 1); // whoever catches the error is stopped again at once
    luaL_error(lua, "%s", Allowance::GetReason());
}

Allowance::Allowance(lua_State* lua, ModScripts& mod)
    : lua(lua), mod(mod), outerMod(running), outerPayer(std::exchange(payer, &mod.keptBytes)),
      outerSteps(rest.steps), outerSeconds(rest.seconds)
{
    SwitchTo(lua, &mod);
    if (depth++ == 0)
    {
        rest = {stepsInCall, longest};
        started = 0;
        limit = used + bytesInCall;
        return;
    }
    rest = {given = rest.steps - rest.steps / 50, longest / 2};
}

Allowance::~Allowance()
{
    if (IsSpent())
    {
        WatchSteps(lua);
        lua_gc(lua, LUA_GCRESTART, 0);
        refused = 0;
    }
    payer = outerPayer;
    if (depth > 1)
        SwitchTo(lua, outerMod);
    if (mod.keptBytes > bytesOfMod && !mod.isOff)
    {
        Log(LogKind::Error, "a mod keeps too much memory and is switched off");
        mod.isOff = true;
        mod.globals = {};
    }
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

void ForgetMods()
{
    running = nullptr;
}

void* AllocateLimited(void*, void* block, std::size_t oldSize, std::size_t size)
{
    if (!block)
        oldSize = 0; // then it is the kind of object
    if (size > oldSize && used + size - oldSize > limit)
    {
        if (std::exchange(refused, size) == size) // Lua has collected its garbage and asks again
        {
            rest.steps = 0;
            lua_gc(Running::main, LUA_GCSTOP, 0); // or each further attempt would collect once more
        }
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

void WatchSteps(lua_State* lua)
{
    lua_sethook(lua, &CountStep, LUA_MASKCOUNT, instructionsInStep);
}
