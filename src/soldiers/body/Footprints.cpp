#include "soldiers/body/Footprints.h"

#include "core/Extensions.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"

void Footprints::Describe(Class<Footprints>& type)
{
    type.Field("sources", &Footprints::sources);
    type.Field("localParticleOffset", &Footprints::localParticleOffset);
    type.Field("spawnDelay", &Footprints::spawnDelay);
}

void Footprints::Awake()
{
    particles = GetComponent<Particles>();
    cooldown.assign(sources.size(), TimedAction(1));
}

void Footprints::Update()
{
    const float ground = GetTransform().GetPosition().y;
    for (std::size_t i = 0; i < sources.size(); ++i)
    {
        const Vector3 foot = sources[i]->GetPosition();
        if (foot.y >= ground || !cooldown[i].TrueDone())
            continue;
        cooldown[i].Start();
        StartRoutine(SpawnParticle({foot.x, ground, foot.z},
                                   Quaternion::LookRotation(-ToGround(sources[i]->GetRight()))));
    }
}

Routine Footprints::SpawnParticle(Vector3 position, Quaternion rotation)
{
    co_await Seconds(spawnDelay);
    Particle print;
    print.position = position + rotation * localParticleOffset;
    print.rotation = Quaternion::Euler({0, 0, rotation.GetEuler().y});
    print.size = Vector3::one * particles->size;
    print.color = particles->color;
    print.lifetime = particles->lifetime;
    particles->Emit(print);
}
