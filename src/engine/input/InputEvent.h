#pragma once

#include "engine/input/KeyCode.h"
#include "engine/math/Vector2.h"

#include <string>

/// One thing that the player did. Positions are pixels from the lower left corner.
struct InputEvent
{
    enum Kind
    {
        Key,     // or a mouse button: pressed or released
        Repeat,  // a key that is held types again
        Mouse,   // has moved
        Wheel,   // steps: x right, y up
        Touch,   // a finger: pressed, moved or lifted
        Text,    // typed
        Compose, // an input method shows what it may become
        Stick,   // an axis of a joystick, from -1 to 1
        StickButton
    };

    Kind kind;
    KeyCode key = KeyCode::None;
    int number = 0; // finger from 1, axis or button from 0
    bool isDown = false;
    bool shift = false, control = false; // held at that moment; Input knows
    Vector2 position = {}, moved = {};
    float value = 0;
    std::string text = {};
};
