#pragma once

#include "player/touch/TouchButton.h"

class InputAimerAixs;

// Every button of the touch screen; sticks and pads have files of their own.

/// Fires, and aims on while the finger moves. There is one for each hand.
class InputFire : public TouchButton
{
public:
    static void Describe(Class<InputFire>& type);

    void OnDisable() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    float GetDragDistance() const override { return 0; }

    static inline bool IsPressed = false;

    Ref<InputAimerAixs> pad;
};

/// Keeps the soldier running until it is touched again.
class InputRun : public KnownButton<InputRun>
{
public:
    static void Describe(Class<InputRun>& type);

    void Start() override { Switch(isPressed); }
    void OnDisable() override { Switch(false); }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent&) override {}
    static void EndRun();

    Ref<GameObject> img_active, img_active2, img_no_active, img_no_active2;
    Ref<InputRun> runUI; // another one, always in the same state

private:
    void Switch(bool on);
};

/// Aims until it is touched again.
class InputFireStare : public TouchButton
{
public:
    static void Describe(Class<InputFireStare>& type);

    void Update() override;
    void OnDisable() override { isPressed = false; }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent&) override {}

    static inline bool isPressed = false;

    Ref<GameObject> active; // there while he aims
};

class InputJump : public KnownButton<InputJump>
{
public:
    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent&) override { isPressed = true; }
};

class InputReload : public KnownButton<InputReload>
{
public:
    void OnDrag(const PointerEvent&) override { isPressed = true; }
};

/// Time goes slowly until it is touched again.
class InputSlowmotion : public OneShotButton<InputSlowmotion>
{
public:
    static void Describe(Class<InputSlowmotion>& type);

    void Update() override;

    Ref<GameObject> image; // there while it does
};

/// Begins, prolongs and gives an order to the squad.
class InputCall : public KnownButton<InputCall>
{
public:
    void OnPointerDown(const PointerEvent&) override { held = true; }
    void OnPointerUp(const PointerEvent&) override { held = false; }
    static bool Held() { return ins && ins->held; }

    bool held = false, release = false;
};

/// Sneaking: it ends crouching, and crouching and lying down end it.
class InputCreep : public KnownButton<InputCreep, TouchToggle>
{
public:
    void Awake() override;
    void Switch(bool on) override;
    static void ForceEndStare() { SetPressed(false); }
};

class InputSquat : public KnownButton<InputSquat, TouchToggle>
{
public:
    void Switch(bool on) override;
};

class InputProne : public KnownButton<InputProne, TouchToggle>
{
public:
    void OnDisable() override;
    void Switch(bool on) override;
};

class InputSwitchWeapon : public TouchButton
{
public:
    void Awake() override;
    void OnDisable() override { switchIndex = 0; }

    static inline Ref<InputSwitchWeapon> ins;

    int switchIndex = 0;
};

class InputKick : public KnownButton<InputKick, CautiousButton>
{
};
class InputUse : public KnownButton<InputUse, CautiousButton>
{
};
class InputTps : public OneShotButton<InputTps, CautiousButton>
{
};
class InputHover : public OneShotButton<InputHover>
{
};
class InputFlares : public OneShotButton<InputFlares>
{
};
class InputNextWeapon : public OneShotButton<InputNextWeapon>
{
};
class InputOpenLoadout : public OneShotButton<InputOpenLoadout>
{
};
