/*
 * Registers the kinds of steering input, and the field that selects one, by name with the engine's
 * type descriptions.
 */
#include "vehicles/VehicleControl.h"

#include "engine/scene/Class.h"

void Describe(Enum<VehicleInput>& type)
{
    type.Value("Car", VehicleInput::Car)
        .Value("Helicopter", VehicleInput::Helicopter)
        .Value("Plane", VehicleInput::Plane);
}

void VehicleControl::Describe(Class<VehicleControl>& type)
{
    type.Field("vehicleInputType", &VehicleControl::vehicleInputType);
}
