#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class SpawnPoint;

/// Where travellers come ashore or down: along the x axis of its object, which is as long as that is scaled.
class LandingZone : public Behaviour
{
public:
    static void Describe(Class<LandingZone>& type);

    void Awake() override; // it isn't seen
    void Start() override; // tells its spawn point

    Vector3 GetLandingPoint() const;

    Ref<SpawnPoint> target; // none: the nearest one
};

/// Helicopters of the nearest spawn point come down on its object, and look for no other place.
class HelicopterLandingZone : public Behaviour
{
public:
    void Start() override;
};
