#include "support/Recruit.h"
#include "support/TestLevel.h"

#include <benchmark/benchmark.h>

/// A second of the whole game while so many soldiers walk about. They have no weapons.
static void WalkingSoldiers(benchmark::State& state)
{
    const TestLevel level;
    for (int i = 0; i < state.range(0); ++i)
    {
        const float lane = static_cast<float>(i) * 1.5f - 40;
        Recruit& recruit = Recruit::Add(i % 2, {lane, 0, -30});
        for (int turn = 0; turn < 1000; ++turn)
            recruit.way.push_back({lane, 0, turn % 2 ? -30.0f : 30.0f});
    }
    TestLevel::Run(1);
    for (auto _ : state)
        TestLevel::Run(1);
}
BENCHMARK(WalkingSoldiers)->Arg(0)->Arg(50)->Unit(benchmark::kMillisecond);
