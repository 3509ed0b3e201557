#pragma once

#include "engine/math/Rect.h"
#include "engine/scene/Behaviour.h"

class Canvas;
struct InputEvent;
class RectTransform;
class ScrollRect;

/// Beside a widget: keys begin there, wherever it can be pressed.
class KeyStart : public Component
{
public:
    static void Describe(Class<KeyStart>&) {}
};

/// Lets whoever has no mouse at hand use every screen: arrow keys lead the pointer from widget to widget and
/// over maps, Return presses, with Shift like the right mouse button. A frame shows where it is until the
/// mouse moves.
class KeyPointer : public Behaviour
{
public:
    static void Describe(Class<KeyPointer>& type);

    void Awake() override;
    void Update() override;
    void LateUpdate() override;

    static bool IsLeading(); // Return belongs to it

    static inline Ref<KeyPointer> instance;

    Ref<RectTransform> frame;

private:
    /// Something to point at.
    struct Goal
    {
        Ref<Component> owner;
        Rect bounds; // pixels
    };

    static std::vector<Goal> FindGoals();
    static bool CanReach(const Goal& goal);
    static Goal FindUnder(const Vector2& pixel); // without an owner where nothing is
    template <class Condition>
    static Goal FindNearest(const Goal& from, const Vector2& way, Condition isMeant);

    static Goal FindFirst();
    void Move(const Vector2& way);
    static bool Turn(const Goal& widget, const Vector2& way);
    static Goal FindNextInList(const Goal& from, const Vector2& way);
    void PointAt(const Goal& goal);
    void UseKey(const InputEvent& event);

    Ref<Canvas> canvas;
    Vector2 place;           // of the pointer, as it was left
    bool isListening = true; // not to the key that ends typing or opens a screen
};
