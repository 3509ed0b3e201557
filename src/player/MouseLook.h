#pragma once

class Transform;

/// Turns the player's head.
class MouseLook
{
public:
    /// His body turns sideways with it when there is one to turn.
    void Turn(Transform* body, Transform& head) const;

    static inline bool paused = false;

    bool isOn = true;
    float sensitivity = 1;     // degrees for each step of the mouse's axes
    float verticalPadding = 3; // degrees that he can't look from straight up and down
};
