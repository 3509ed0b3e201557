#include "support/TestLevel.h"

#include "battle/ActorManager.h"

#include <benchmark/benchmark.h>

/// What the registry does in a frame of 25 against 25: thinking, sight, capture points and the rest.
static void ScheduleFiftySoldiers(benchmark::State& state)
{
    const TestLevel level;
    for (int i = 0; i < 50; ++i)
        TestLevel::AddSoldier(i % 2, {static_cast<float>(i - 25), 0, i % 2 ? 20.0f : -20.0f});
    TestLevel::Run(1);
    for (auto _ : state)
        ActorManager::instance->Update();
}
BENCHMARK(ScheduleFiftySoldiers)->Unit(benchmark::kMicrosecond);
