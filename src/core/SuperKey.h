#pragma once

/// Switches for trying things out. They are the player's alone.
class SuperKey
{
public:
    static inline bool isOffered = false; // whoever started the game wants them on the screen
    static inline bool IsUnhurt = false,  // nothing hurts him
        IsInfiniteAmmo = false, IsFastMovement = false;
};
