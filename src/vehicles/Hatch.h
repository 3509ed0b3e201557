#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class Vehicle;

/// A flap that opens while its vehicle stands on the ground, or else while it swims.
class Hatch : public Behaviour
{
public:
    static void Describe(Class<Hatch>& type);

    void Awake() override;
    void Update() override;

    Vector3 openRotation; // degrees
    bool opensInWater = false;
    float openSpeed = 1; // a second

private:
    Ref<Vehicle> vehicle;
    Vector3 shutRotation;
    float openness = 0; // 1 when open
};
