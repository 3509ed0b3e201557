#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/ui/PointerHandlers.h"

#include <utility>

/// A button for thumbs. It only notes what a finger does; the player's controller asks for it.
class TouchButton : public Behaviour, public PressHandler, public DragHandler
{
public:
    void OnDisable() override { isPressed = false; }
    void OnPointerDown(const PointerEvent&) override { isPressed = true; }
    void OnPointerUp(const PointerEvent&) override { isPressed = false; }
    void OnBeginDrag(const PointerEvent&) override {}
    void OnDrag(const PointerEvent&) override {}
    void OnEndDrag(const PointerEvent&) override {}

    bool isPressed = false;
};

/// One that slides off doesn't mean it.
class CautiousButton : public TouchButton
{
public:
    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent&) override { isPressed = false; }
};

/// Stays on until it is touched again, and shows it.
class TouchToggle : public TouchButton
{
public:
    using TouchButton::Describe;
    static void Describe(Class<TouchToggle>& type);

    void Start() override { Sync(); }
    void OnDisable() override { Switch(false); }
    void OnPointerDown(const PointerEvent&) override { Switch(!isPressed); }
    void OnPointerUp(const PointerEvent&) override {}

    virtual void Switch(bool on);
    void Sync();
    void ChangeImage();

    Ref<GameObject> active; // there while it is on
    bool isZhan = false;    // whether ChangeImage shows the standing soldier next
};

/// Lets the rest of the game ask for a button by its class. Where there is none, nobody presses it.
template <class Button, class Base = TouchButton>
class KnownButton : public Base
{
public:
    void Awake() override { ins = static_cast<Button&>(*this); }

    static bool IsPressed() { return ins && ins->isPressed; }
    static void SetPressed(bool value)
    {
        if (ins)
            ins->isPressed = value;
    }
    static void Press() // as a finger would
    {
        if (ins && ins->IsActiveAndEnabled())
            ins->OnPointerDown({});
    }
    static void Force(bool on) requires std::is_base_of_v<TouchToggle, Base>
    {
        if (ins)
            ins->Switch(on);
    }
    static void ForceEnd() requires std::is_base_of_v<TouchToggle, Base> { Force(false); }

    static inline Ref<Button> ins;
};

/// Tells of each touch once, however long the finger stays.
template <class Button, class Base = TouchButton>
class OneShotButton : public KnownButton<Button, Base>
{
public:
    static bool IsPressed()
    {
        const Ref<Button>& button = KnownButton<Button, Base>::ins;
        return button && std::exchange(button->isPressed, false);
    }
};
