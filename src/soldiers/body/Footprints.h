#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class Actor;
class Particles;

/// Leaves a print where a foot sinks below this object.
class Footprints : public Behaviour
{
public:
    static void Describe(Class<Footprints>& type);

    void Awake() override;
    void Update() override;

    std::vector<Ref<Transform>> sources; // the feet
    Vector3 localParticleOffset;
    float spawnDelay = 0.1f; // seconds

private:
    Routine SpawnParticle(Vector3 position, Quaternion rotation);

    Ref<Actor> owner;
    std::vector<TimedAction> cooldown; // one a foot
    Ref<Particles> particles;
};
