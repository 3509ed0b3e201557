#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/types/EnumType.h"

enum class VehicleInput
{
    Car,
    Helicopter,
    Plane
};
void Describe(Enum<VehicleInput>& type);

/// Something in a vehicle that moves as its driver steers.
class VehicleControl : public Behaviour
{
public:
    using Behaviour::Describe;
    static void Describe(Class<VehicleControl>& type);

    VehicleInput vehicleInputType = VehicleInput::Car;
};
