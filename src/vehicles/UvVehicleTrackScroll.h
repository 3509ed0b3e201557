#pragma once

#include "engine/math/Vector3.h"
#include "level/UvOffset.h"

class Vehicle;

/// Moves the treads of a vehicle as fast as it drives.
class UvVehicleTrackScroll : public UvOffset
{
public:
    static void Describe(Class<UvVehicleTrackScroll>& type);

    void Awake() override;
    void Update() override;

    Vector3 speedAxis{0, 0, 1}; // in the vehicle's space
    Vector2 offsetPerSpeed{0, 1};

private:
    Ref<Vehicle> vehicle;
};
