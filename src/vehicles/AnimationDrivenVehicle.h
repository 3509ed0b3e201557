#pragma once

#include "core/MeanFilter.h"
#include "vehicles/Vehicle.h"

#include <optional>

class CharacterController;

/// Goes as its animation does: walkers, and beasts to ride on.
class AnimationDrivenVehicle : public Vehicle
{
public:
    static void Describe(Class<AnimationDrivenVehicle>& type);

    void Awake() override;
    void Update() override;
    void FixedUpdate() override;
    Vector3 Velocity() const override;
    Vector3 AngularVelocity() const override;

    int inputSmoothness = 16; // frames over which the driver's wishes are averaged; 0: not at all
    bool planeInput = false;  // for what else moves on it

private:
    Ref<CharacterController> controller;
    std::optional<MeanFilterVector3> inputFilter;
    Vector3 velocity; // of its fall
};
