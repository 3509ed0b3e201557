#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"

class Canvas;
struct InputEvent;
class RectTransform;
class Selectable;

/// Lets whoever has no mouse at hand use every screen: arrow keys lead the pointer from widget to widget,
/// Return presses. A frame shows where it is until the mouse moves.
class KeyPointer : public Behaviour
{
public:
    static void Describe(Class<KeyPointer>& type);

    void Awake() override;
    void Update() override;
    void LateUpdate() override;

    static bool CanBePressed(const Selectable& widget); // nothing lies over it, and it works

    Ref<RectTransform> frame;

private:
    void Move(const Vector2& way);
    void PointAt(const Selectable& widget);
    void UseKey(const InputEvent& event);

    Ref<Canvas> canvas;
    Vector2 place;           // of the pointer, as it was left
    bool isListening = true; // not to the key that ends typing or opens a screen
};
