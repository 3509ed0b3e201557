#pragma once

#include "engine/scene/Behaviour.h"

/// Lets a vehicle's camera see as much as the player's settings say.
class VehicleFov : public Behaviour
{
public:
    void Awake() override;

    static void Set(float value);

private:
    static inline float degrees = 60;
};
