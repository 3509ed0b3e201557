#pragma once

/// Switches for trying things out.
class SuperKey
{
public:
    static inline bool IsFastMovement = false, IsTakeDamage = false; // the latter: nothing hurts the player
};
