#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Ref.h"

#include <string>

class GameObject;

/// The screen with every widget, and somebody who uses them with a mouse and several fingers.
class Gallery
{
public:
    Gallery();
    ~Gallery();
    Gallery(const Gallery&) = delete;

    void Tour();  // until each widget has shown what it can do
    void Write(); // goes on with a text field
    GameObject& Find(const std::string& path) const;

private:
    Vector2 GetMiddle(const std::string& path) const; // pixels
    void Frame(int count = 1);
    void MoveMouse(const Vector2& place);
    void Click(const std::string& path);
    void Touch(int finger, const Vector2& place, bool isDown = true);
    void Type(const std::string& text);

    Ref<GameObject> screen;
};
