/*
 * Measures how long the navigation graphs of one battlefield take to scan, search, flood fill and
 * turn into text and back. The field and its graphs are made at their first use and shared from
 * then on; Scan takes only the field and builds a graph of its own in each iteration. The trips
 * come from a fixed seed, so that each run asks for the same paths.
 */
#include "support/BattlefieldGraphs.h"

#include "engine/navigation/BoxScan.h"
#include "engine/navigation/GraphFile.h"
#include "engine/navigation/PathQueue.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <random>

namespace
{
const Battlefield& GetField()
{
    static const Battlefield field;
    return field;
}

NavWorld& GetWorld()
{
    static BattlefieldGraphs graphs(GetField());
    return graphs.world;
}

/// Places on the ground that infantry can reach from each other, so far apart.
std::vector<PathRequest> ChooseTrips(float length)
{
    std::mt19937 random(11);
    // The low 24 bits over 2 to the 24th give a fraction from 0 to just below 1. The generator's
    // numbers are set by the standard, while those of a standard distribution may differ between
    // libraries.
    const auto between = [&](float low, float high) {
        return low + (high - low) * static_cast<float>(random() & 0xffffff) / 0x1000000;
    };
    // Both ends are sought only in the area around the ground at (-200, -300), which is what makes
    // them reachable from each other.
    const NodeLimits limits{
        .graphs = 1,
        .area = GetWorld().FindNearest(GetField().GetGround(-200, -300), {.graphs = 1}).node.GetArea()};
    std::vector<PathRequest> trips;
    while (trips.size() < 400)
    {
        const float x = between(-490, 490), z = between(-490, 490), angle = between(0, 6.2832f);
        const float u = x + std::cos(angle) * length, v = z + std::sin(angle) * length;
        // A trip that leaves the square is dropped whole and drawn again. The length must fit
        // inside: beyond the diagonal, about 1386, the loop would not end.
        if (std::fabs(u) > 490 || std::fabs(v) > 490)
            continue;
        const NearestNode from = GetWorld().FindNearest(GetField().GetGround(x, z), limits),
                          to = GetWorld().FindNearest(GetField().GetGround(u, v), limits);
        // The nearest node may lie far from the chosen place, so both must be closer than 2; the
        // points found then replace the places.
        if (from.distance < 2 && to.distance < 2)
            trips.push_back({.from = from.point, .to = to.point, .limits = {.graphs = 1}});
    }
    return trips;
}

/// A square kilometre. The argument: 0 infantry, 1 car, 2 boat.
void Scan(benchmark::State& state)
{
    const auto kind = static_cast<BattlefieldGraphs::Kind>(state.range(0));
    for (auto _ : state)
        state.counters["nodes"] =
            BoxScan(BattlefieldGraphs::GetSettings(kind), BattlefieldGraphs::GetSurface(GetField(), kind))
                .Take()
                .GetSize();
}
// Wall time, and the processor time of the whole process, so that work on other threads counts
// too.
BENCHMARK(Scan)->DenseRange(0, 2)->UseRealTime()->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

void FindPath(benchmark::State& state)
{
    const std::vector<PathRequest> trips = ChooseTrips(static_cast<float>(state.range(0)));
    PathSearch search(GetWorld());
    std::size_t next = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(search.Find(trips[next++ % trips.size()]));
}
BENCHMARK(FindPath)->Arg(50)->Arg(200)->Arg(700)->Unit(benchmark::kMicrosecond);

void FindNearest(benchmark::State& state)
{
    const std::vector<PathRequest> trips = ChooseTrips(200);
    std::size_t next = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(
            GetWorld().FindNearest(trips[next++ % trips.size()].from + Vector3::up, {.graphs = 1}));
}
BENCHMARK(FindNearest);

void SaveAndLoad(benchmark::State& state)
{
    const std::vector<NavWorld::Graph> graphs = GetWorld().GetGraphs();
    for (auto _ : state)
        benchmark::DoNotOptimize(ParseGraphs(PrintGraphs(graphs)));
}
BENCHMARK(SaveAndLoad)->Unit(benchmark::kMillisecond);

void FloodFill(benchmark::State& state)
{
    for (auto _ : state)
        GetWorld().FloodFill();
}
BENCHMARK(FloodFill)->Unit(benchmark::kMillisecond);
} // namespace
