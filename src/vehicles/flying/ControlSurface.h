#pragma once

#include "engine/math/Vector3.h"
#include "engine/math/Vector4.h"
#include "vehicles/VehicleControl.h"

class Seat;

/// A flap, rudder or brake that moves as the pilot steers.
class ControlSurface : public VehicleControl
{
public:
    static void Describe(Class<ControlSurface>& type);

    void Awake() override;
    void LateUpdate() override;

    Ref<Seat> seat;
    Vector4 input;           // how much yaw, throttle, roll and pitch move it
    Vector3 rotation;        // degrees when fully turned
    float turnSpeed = 4;     // a second
    bool isOneSided = false; // it rests while its wish is below zero, as brakes do

private:
    float turnAmount = 0; // -1 to 1
    Vector3 baseLocalEulerAngles;
};
