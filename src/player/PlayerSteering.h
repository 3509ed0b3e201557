#pragma once

#include "engine/math/Vector4.h"
#include "player/PlayerPart.h"

/// How he steers what he sits in, apart from the keys that it asks for.
class PlayerSteering : public PlayerPart
{
public:
    using PlayerPart::PlayerPart;

    void Update();
    void Begin() { isHovering = false; } // with another vehicle, or none

    Vector4 SteerHelicopter() const;

private:
    bool isHovering = false; // a helicopter keeps its place by itself
};
