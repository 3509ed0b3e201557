/*
 * Leaves a print where a foot dips below the height of this object, which serves as the ground.
 * Update watches each foot, with a cooldown so that one step doesn't print every frame, and
 * SpawnParticle emits the print after a delay, in a colour that suits the ground.
 */
#include "soldiers/body/Footprints.h"

#include "core/Extensions.h"
#include "engine/render/Particles.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Active.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorController.h"

#include <cmath>

void Footprints::Describe(Class<Footprints>& type)
{
    type.Field("sources", &Footprints::sources);
    type.Field("localParticleOffset", &Footprints::localParticleOffset);
    type.Field("spawnDelay", &Footprints::spawnDelay);
}

void Footprints::Awake()
{
    owner = GetGameObject().FindInParents<Actor>();
    particles = GetComponent<Particles>();
    // One for each foot, under the same index as its source.
    cooldown.assign(sources.size(), TimedAction(1));
}

namespace
{
/// Floors show only the dirt that boots bring in.
Color GetTint(const Vector3& place)
{
    constexpr Color dirt{0.55f, 0.48f, 0.4f, 1};
    constexpr float farBelow = 0.25f; // metres
    const Terrain* const land = FindActive<Terrain>();
    // A floor 0.4 metres above the land gets dirt; at 0.1 the land's own colour counts.
    if (!land || std::fabs(land->GetHeight(place.x, place.z) - place.y) > farBelow)
        return dirt;
    const TerrainLayer* const cover = land->FindCover(place);
    // Bare land without a cover takes the middle between its two greens.
    return cover ? cover->color : Lerp(land->grass, land->meadow, 0.5f);
}
} // namespace

void Footprints::Update()
{
    if (owner && (owner->IsSeated() || owner->fallenOver || !owner->controller->OnGround()))
        return; // or prints hang in the air
    const float ground = GetTransform().GetPosition().y;
    for (std::size_t i = 0; i < sources.size(); ++i)
    {
        if (!cooldown[i].TrueDone())
            continue;
        const Vector3 foot = sources[i]->GetPosition();
        if (foot.y >= ground)
            continue;
        cooldown[i].Start();
        StartRoutine(SpawnParticle({foot.x, ground, foot.z},
                                   Quaternion::LookRotation(-ToGround(sources[i]->GetRight()))));
    }
}

// Takes its arguments by value, because it resumes after the caller's temporaries are gone.
Routine Footprints::SpawnParticle(Vector3 position, Quaternion rotation)
{
    co_await Seconds(spawnDelay);
    if (!particles)
        co_return; // scripts may have removed them
    Particle print;
    print.position = position + rotation * localParticleOffset;
    print.rotation = rotation;
    print.size = particles->stretch * particles->size;
    print.color = GetTint(print.position);
    print.lifetime = particles->lifetime;
    particles->Emit(print);
}
