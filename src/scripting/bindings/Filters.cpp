/*
 * Gives scripts running means over floats and vectors, each held in one Lua userdata block with
 * its samples behind it. MakeFilter only checks the number of taps and returns a FilterWish; Push
 * then builds the real filter on the Lua stack, and Tick and Value work on it there.
 */
#include "core/MeanFilter.h"
#include "scripting/Expose.h"
#include "scripting/ScriptError.h"
#include "scripting/bindings/Bindings.h"

#include <algorithm>

namespace
{
/// A filter of a script's own: its samples lie behind it, in Lua's memory.
template <class E>
struct ScriptFilter
{
    // Holds only inside a block made by Push: a copied filter would leave its samples behind.
    std::span<E> GetSamples() { return {reinterpret_cast<E*>(this + 1), count}; }

    RunningMean<E> mean;
    std::size_t count;
};

template <class E>
struct FilterWish
{
    int taps;
};
template <class E>
FilterWish<E> MakeFilter(int taps)
{
    constexpr int most = 100'000;
    if (taps > most)
        throw ScriptError("a filter has 100000 taps at most");
    return {taps};
}

template <class E>
E Tick(ScriptFilter<E>& filter, const E& input)
{
    return filter.mean.Tick(filter.GetSamples(), input);
}
template <class E>
E GetValue(ScriptFilter<E>& filter)
{
    return filter.mean.Get(filter.GetSamples());
}
} // namespace

template <class E>
struct Crossing<FilterWish<E>> // makes the filter
{
    static constexpr Parameter parameter{Takes::Value, &scriptTypeOf<ScriptFilter<E>>};
    static void Push(lua_State* lua, FilterWish<E> wish)
    {
        // Zero or negative taps become one sample, so the mean has something to divide by.
        const std::size_t count = wish.taps > 1 ? wish.taps : 1;
        using Filter = ScriptFilter<E>;
        void* const memory = lua_newuserdata(lua, sizeof(BoxOf<Filter>) + count * sizeof(E));
        auto* const box = new (memory) BoxOf<Filter>{{scriptTypeOf<Filter>}, {{}, count}};
        // Lua hands out uninitialised memory, so the samples must be cleared before the first
        // Tick.
        std::ranges::fill(box->value.GetSamples(), E{});
        lua_rawgeti(lua, LUA_REGISTRYINDEX, boxMetatable);
        // Pops the metatable, leaving the filter on top as the result.
        lua_setmetatable(lua, -2);
    }
};

template <class E>
static void ExposeFilter(const char* name, const char* constructor)
{
    Expose<ScriptFilter<E>>(name) = {
        {constructor, MakeFilter<E>},
        {"Tick(input)", Tick<E>},
        {"Value()", GetValue<E>},
        {"ToString()", [](ScriptFilter<E>& filter) { return "a filter of " + std::to_string(filter.count); }},
    };
}

void ExposeFilters()
{
    ExposeFilter<float>("MeanFilter", "MeanFilter(taps)");
    ExposeFilter<Vector3>("MeanFilterVector3", "MeanFilterVector3(taps)");
}
