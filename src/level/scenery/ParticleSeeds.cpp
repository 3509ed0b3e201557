/*
 * Seeds particle systems on Awake: one component gives a random seed to the system beside it, the
 * other draws a single seed and hands it to every system that it finds.
 */
#include "level/scenery/ParticleSeeds.h"

#include "engine/math/Random.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"

namespace
{
unsigned PickSeed()
{
    return static_cast<unsigned>(Random::RangeInt(0, 0x7fffffff));
}
} // namespace

void RandomParticleSeed::Awake()
{
    GetComponent<Particles>().seed = PickSeed();
}

void ForceParticleSeed::Describe(Class<ForceParticleSeed>& type)
{
    type.Field("play", &ForceParticleSeed::play);
}

void ForceParticleSeed::Awake()
{
    const std::vector<Ref<Particles>> systems = GetGameObject().FindAllInChildren<Particles>(true);
    const unsigned seed = PickSeed();
    for (const Ref<Particles>& system : systems)
        system->seed = seed;
    // Play comes after all seeds are set, and needs at least one system, as at(0) throws on an
    // empty list.
    if (play)
        systems.at(0)->Play();
}
