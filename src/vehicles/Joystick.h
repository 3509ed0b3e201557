#pragma once

#include "core/MeanFilter.h"
#include "vehicles/VehicleControl.h"

class Seat;

/// The stick in a cockpit.
class Joystick : public VehicleControl
{
public:
    static void Describe(Class<Joystick>& type);

    void Update() override;

    Ref<Seat> driverSeat;
    float maxAngle = 20, moveSpeed = 5; // degrees; a second
    Vector2 movement;                   // -1 to 1

private:
    MeanFilterVector3 filteredEuler{10};
};
