/*
 * Measures what shooting costs: the time that each flying projectile adds to a frame, and the time
 * and heap allocations of a single call to Fire. For the latter, the global operator new is
 * replaced for the whole program and counts its calls. Both benchmarks bring the world into a
 * steady state first, and keep the refilling of shots or ammunition out of what they measure.
 */
#include "support/PlayedLevel.h"

#include "engine/content/Content.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/scene/World.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"
#include "weapons/projectiles/Projectile.h"
#include "weapons/projectiles/ProjectilePoolManager.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>
#include <new>

static long allocations = 0;

// The standard new[] ends up here as well and is counted. Types with a stricter alignment than
// usual go through another overload, which is not replaced.
[[gnu::noinline]] void* operator new(std::size_t size)
{
    ++allocations;
    if (void* const memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
// Memory comes from malloc above, so both forms of delete have to hand it to free.
[[gnu::noinline]] void operator delete(void* memory) noexcept
{
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept
{
    std::free(memory);
}

namespace
{
constexpr float frame = 1 / 60.0f;

/// From somewhere at a soldier's height, in any direction.
Ref<Projectile> Shoot(const GameObject& prefab)
{
    const Vector3 above{Random::Range(-90, 90), 200, Random::Range(-60, 60)};
    const auto ground = Physics::Raycast({above, -Vector3::up}, 400, Layer::Scenery);
    // The ray reaches from a height of 200 down to -200. Where it meets no scenery, the shot
    // starts at 201.4.
    const Vector3 muzzle = (ground ? ground->point : above) + Vector3{0, 1.4f, 0};
    Projectile& shot = ProjectilePoolManager::InstantiateProjectile(
        prefab, muzzle, Quaternion::Euler({Random::Range(-5, 2), Random::Range(0, 360), 0}));
    shot.StartTravelling();
    return shot;
}

// The game always advances by a sixtieth of a second, however long the computing takes. What is
// returned is real time.
double MeasureFrame()
{
    const auto start = std::chrono::steady_clock::now();
    World::RunFrame(frame);
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}
} // namespace

/// What each of the shots adds to a frame, in seconds.
static void ShotInFlight(benchmark::State& state)
{
    const TestLevel level("outpost");
    const GameObject& prefab = Content::Get<GameObject>("projectiles/bullet-rifle");
    std::vector<Ref<Projectile>> shots(static_cast<std::size_t>(state.range(0)));
    double without = 0;
    constexpr int frames = 300;
    // The mean of 300 frames without shots, which are five seconds of game time.
    for (int i = 0; i < frames; ++i)
        without += MeasureFrame() / frames;
    for (auto _ : state)
    {
        // All places are empty in the first round, so all shots are fired then. Later only those
        // that are gone or switched off are replaced, so each measured frame begins with the full
        // number. This refilling is not timed.
        for (Ref<Projectile>& shot : shots)
            if (!shot || !shot->IsActiveAndEnabled())
                shot = Shoot(prefab);
        // If a frame takes 2 ms without shots and 2.5 ms with 50 of them, each adds 10
        // microseconds. A frame that happens to be faster than the mean counts as 0.
        state.SetIterationTime(std::max(MeasureFrame() - without, 0.0) / static_cast<double>(shots.size()));
    }
}
// The number of rounds is fixed because the library would otherwise derive it from the reported
// times, which are tiny beside the real ones.
BENCHMARK(ShotInFlight)->Arg(50)->Arg(300)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(2000);

/// One round of automatic fire. Nothing may be allocated for it.
static void Fire(benchmark::State& state)
{
    const bool isPlayer = state.range(0);
    PlayedLevel level;
    Fighter& soldier = isPlayer ? *level.soldier : TestLevel::AddSoldier(0, {5, 0, 0});
    Weapon& weapon = *soldier.EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/ak47"), 0, true);
    TestLevel::Run(2);
    constexpr int rehearsals = 100; // until the pool has its size
    for (int i = 0; i < rehearsals; ++i)
    {
        weapon.ammo = 30;
        weapon.Fire({0, 0.1f, 1}, false);
        World::RunFrame(0.12f);
    }
    long counted = 0, shots = 0;
    for (auto _ : state)
    {
        state.PauseTiming();
        weapon.ammo = 30;
        // The frame comes before the counter is read, so whatever the world allocates in it is not
        // blamed on the shot.
        World::RunFrame(0.12f);
        const long before = allocations;
        state.ResumeTiming();
        weapon.Fire({0, 0.1f, 1}, false);
        counted += allocations - before;
        // Only a call that took a round from the magazine, from 30 to 29, counts as a shot.
        shots += weapon.ammo == 29;
    }
    state.counters["allocations"] = static_cast<double>(counted) / static_cast<double>(shots);
    state.counters["shots"] = static_cast<double>(shots);
}
BENCHMARK(Fire)->ArgName("player")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(2000);
