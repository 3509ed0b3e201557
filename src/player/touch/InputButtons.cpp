/*
 * Holds the reactions of the touch buttons, which mostly just set flags that others poll. Some
 * flags are shared by several buttons or written by the keys too, so pictures are brought in line
 * with the flag rather than with the touch. Switching on running or a stance also ends the states
 * that don't go with it.
 */
#include "player/touch/InputButtons.h"

#include "core/PlayerMoments.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "player/touch/InputAimerAixs.h"

#include <algorithm>

namespace
{
void Show(const Ref<GameObject>& object, bool isSeen)
{
    if (object)
        object->SetActive(isSeen);
}
} // namespace

void CautiousButton::OnPointerDown(const PointerEvent&)
{
    playerMoments.onActionButton.Raise();
    isPressed = true;
}

void TouchToggle::Describe(Class<TouchToggle>& type)
{
    type.Field("active", &TouchToggle::active);
}

void TouchToggle::Switch(bool on)
{
    isPressed = on;
    Sync();
}

void TouchToggle::Sync()
{
    Show(active, isPressed);
}

void TouchToggle::ChangeImage()
{
    for (Transform* const child : GetTransform().GetChildren())
        if (child->GetGameObject().name == "ZhanLi")
            child->GetGameObject().SetActive(isZhan);
    // Flipped last, so the children show the value from before this call.
    isZhan = !isZhan;
}

void InputFire::Describe(Class<InputFire>& type)
{
    type.Field("pad", &InputFire::pad);
}

void InputFire::OnDisable()
{
    // The shared flag goes as well, or firing could go on after the button has vanished under the
    // finger.
    isPressed = IsPressed = false;
}

/// Nobody shoots while he runs.
void InputFire::OnPointerDown(const PointerEvent& event)
{
    isPressed = IsPressed = true;
    if (pad)
        pad->OnPointerDown(event);
    // Touching the run button toggles it, so this must happen only while he runs; otherwise firing
    // would start him running.
    if (InputRun::IsPressed())
        InputRun::ins->OnPointerDown(event);
}

/// The other hand may go on.
void InputFire::OnPointerUp(const PointerEvent& event)
{
    // His own flag has to fall first, or the search below would find this very button and firing
    // would never stop.
    isPressed = false;
    IsPressed = std::ranges::any_of(World::FindAll<InputFire>(),
                                    [](const Ref<InputFire>& button) { return button->isPressed; });
    if (pad)
        pad->OnPointerUp(event);
}

void InputFire::OnDrag(const PointerEvent& event)
{
    if (pad)
        pad->OnDrag(event);
}

void InputRun::Describe(Class<InputRun>& type)
{
    type.Field("img_active", &InputRun::img_active);
    type.Field("img_active2", &InputRun::img_active2);
    type.Field("img_no_active", &InputRun::img_no_active);
    type.Field("img_no_active2", &InputRun::img_no_active2);
    type.Field("runUI", &InputRun::runUI);
}

void InputRun::OnPointerDown(const PointerEvent&)
{
    playerMoments.onRunButton.Raise();
    Switch(!isPressed);
    // The partner is given the state instead of being toggled, so the two agree even if they
    // differed before. Going through Switch also keeps it from answering with a touch of its own.
    if (runUI)
        runUI->Switch(isPressed);
    if (isPressed)
    {
        InputSquat::ForceEnd();
        InputProne::ForceEnd();
        Log("开始奔跑");
    }
}

void InputRun::Switch(bool on)
{
    isPressed = on;
    Show(img_active, on);
    Show(img_active2, on);
    Show(img_no_active, !on);
    Show(img_no_active2, !on);
}

void InputRun::EndRun()
{
    if (ins)
        ins->Switch(false);
}

void InputFireStare::Describe(Class<InputFireStare>& type)
{
    type.Field("active", &InputFireStare::active);
}

void InputFireStare::Update()
{
    // Read anew each frame because the flag is static and also changed by keys, without a touch on
    // this button.
    Show(active, isPressed);
}

void InputFireStare::OnPointerDown(const PointerEvent&)
{
    playerMoments.onAimButton.Raise();
    isPressed = !isPressed;
}

void InputJump::OnPointerDown(const PointerEvent&)
{
    playerMoments.onActionButton.Raise();
    isPressed = true;
}

void InputSlowmotion::Describe(Class<InputSlowmotion>& type)
{
    type.Field("image", &InputSlowmotion::image);
}

/// A key, the menu or the next battle may end it as well.
void InputSlowmotion::Update()
{
    // Both bounds are excluded: at 0 the game stands still, and at 1 it runs normally.
    Show(image, Time::scale > 0 && Time::scale < 1);
}

void InputCreep::Awake()
{
    if (ins)
        return DestroyNow(GetGameObject());
    ins = *this;
}

void InputCreep::Switch(bool on)
{
    TouchToggle::Switch(on);
    if (on)
        InputSquat::ForceEnd();
}

void InputSquat::Switch(bool on)
{
    TouchToggle::Switch(on);
    // Only switching on clears the others. Were switching off to do so too, ending this stance for
    // a new one could end the new one as well.
    if (!on)
        return;
    InputCreep::ForceEnd();
    InputProne::ForceEnd();
    InputRun::EndRun();
}

void InputProne::OnDisable()
{
    // Crouching ends together with lying down when this button is taken away.
    TouchToggle::OnDisable();
    InputSquat::ForceEnd();
}

void InputProne::Switch(bool on)
{
    TouchToggle::Switch(on);
    if (!on)
        return;
    InputCreep::ForceEnd();
    InputSquat::ForceEnd();
    InputRun::EndRun();
}

void InputSwitchWeapon::Awake()
{
    if (ins)
        return DestroyNow(GetGameObject());
    ins = *this;
}
