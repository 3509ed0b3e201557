/*
 * Measures height with a ray straight down, and takes the water level where no scenery is hit.
 */
#include "vehicles/flying/Altitude.h"

#include "engine/physics/Physics.h"
#include "level/WaterLevel.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

float GetAltitude(const Vehicle& aircraft)
{
    constexpr float reach = 1000; // metres
    // Starting a metre higher keeps the ray's origin out of ground that the lock point touches;
    // the result includes that metre.
    const Vector3 above = aircraft.GetLockPoint().GetPosition() + Vector3::up;
    if (const auto ground = Physics::Raycast({above, -Vector3::up}, reach, Layer::Scenery))
        return ground->distance;
    return std::clamp(above.y - WaterLevel::GetHeight(), 0.0f, reach);
}
