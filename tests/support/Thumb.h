#pragma once

#include "engine/math/Vector2.h"

#include <string>

/// A finger on the touch screen's controls.
class Thumb
{
public:
    explicit Thumb(int finger) : finger(finger) {}
    ~Thumb() { Lift(); }
    Thumb(const Thumb&) = delete;

    void Press(const Vector2& pixel);
    void Press(const std::string& control) { Press(Find(control)); }
    void Move(const Vector2& pixel);
    void Lift();
    void Tap(const std::string& control); // two frames

    static void ShowControls();                      // with a first touch
    static Vector2 Find(const std::string& control); // the middle of one that is to be seen

private:
    int finger;
    bool isDown = false;
    Vector2 place;
};
