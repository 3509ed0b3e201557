#pragma once

struct Vector3;

/// What holds the player's arms and camera, and shakes them.
class PlayerFpParent
{
public:
    static void ApplyScreenshake(float /*magnitude*/, int /*iterations*/) {}
    static void ApplyRecoil(const Vector3& /*impulse*/, bool /*kickCamera*/) {}
};
