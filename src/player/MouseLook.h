#pragma once

/// Turns the player's head.
class MouseLook
{
public:
    static inline bool paused = false;
};
