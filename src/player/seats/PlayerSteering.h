#pragma once

#include "engine/math/Vector4.h"
#include "player/PlayerSide.h"

/// How he steers what he sits in, apart from the keys that it asks for.
class PlayerSteering : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Update();
    void Begin() { isHovering = false; } // with another vehicle, or none

    Vector4 SteerHelicopter() const;
    bool IsHovering() const { return isHovering; }

private:
    bool isHovering = false; // a helicopter keeps its place by itself
};
