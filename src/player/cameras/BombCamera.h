#pragma once

#include "core/MeanFilter.h"
#include "engine/scene/Behaviour.h"

class Vehicle;
class Weapon;

/// Looks at where a bomb would fall if it were dropped now.
class BombCamera : public Behaviour
{
public:
    static constexpr float RAY_MAX_DISTANCE = 1000; // metres

    static void Describe(Class<BombCamera>& type);

    void Awake() override;
    void Update() override;

    Ref<Weapon> weapon;
    bool lockTargetWhenAiming = true; // keeps looking at the same place

private:
    Vector3 FindTarget();
    float GetHeight() const;

    Ref<Vehicle> vehicle;
    MeanFilter heightFilter{32};
    Vector3 lookTarget;
};
