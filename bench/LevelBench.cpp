/*
 * Times only the construction of a named level, five times for each of two levels, with the clock
 * stopped while its parameters are made and while it is taken down.
 */
#include "support/TestLevel.h"

#include "battle/GameModeParameters.h"

#include <benchmark/benchmark.h>

#include <optional>

/// From the choice of a level to the first frame of its battle.
static void LoadLevel(benchmark::State& state, const char* name)
{
    for (auto _ : state)
    {
        // An optional lets the level be destroyed while the clock stands still.
        std::optional<TestLevel> level;
        state.PauseTiming();
        const GameModeParameters parameters = TestLevel::GetParameters();
        state.ResumeTiming();
        level.emplace(name, parameters);
        state.PauseTiming();
        level.reset();
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(LoadLevel, outpost, "outpost")->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(LoadLevel, island, "island")->Unit(benchmark::kMillisecond)->Iterations(5);
