#pragma once

#include "support/Hands.h"

class Vehicle;
struct PlayedLevel;

enum class Device
{
    Keys, // and the mouse
    Stick,
    Fingers
};

/// Somebody who steers that vehicle: Go turns and drives or lifts it, Turn leans an aircraft.
std::unique_ptr<Hands> MakeHands(Device device, const Vehicle& vehicle);

/// For a key: pressed, pulled or let go.
float Press(float wish, float least);

/// At the controls of a new vehicle of that kind, on endless flat land.
Vehicle& TakeSeat(PlayedLevel& level, const std::string& kind, const Vector3& place);
