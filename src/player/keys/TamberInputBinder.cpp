/*
 * Runs one row of the key settings. A click on a button calls Wait, which notes where all axes
 * stand; from then on Update looks for a click elsewhere, a new key or a moved axis, in that
 * order. Each way out, by binding or by Cancel, ends the wait and restores the labels. The noted
 * axis values are shared by all binders, so they belong to the latest Wait.
 */
#include "player/keys/TamberInputBinder.h"

#include "engine/input/Input.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "player/keys/TamberInput.h"

#include <cmath>

void TamberInputBinder::Describe(Class<TamberInputBinder>& type)
{
    type.Field("input", &TamberInputBinder::input);
    type.Field("onlyPositive", &TamberInputBinder::onlyPositive);
}

void TamberInputBinder::Start()
{
    const std::vector<Ref<Button>> buttons = GetGameObject().FindAllInChildren<Button>(true);
    // With too few buttons no listener is added, so the row does nothing.
    if (buttons.size() < (onlyPositive ? 1u : 2u))
        return Log(LogKind::Warning, "Tamber Input Binder: Could not find enough buttons for input binder " +
                                         TypeFor(TypeTag<KeyBinds>()).ToText(&input));
    // The first button found is the positive side, the second the negative, so their order in the
    // hierarchy matters.
    const auto take = [&](Side& side, const Ref<Button>& button, bool isPositive) {
        side = {button, button->GetGameObject().FindInChildren<Text>(true)};
        button->onClick.AddListener(*this, [this, isPositive] { Wait(isPositive); });
    };
    take(positive, buttons[0], true);
    if (!onlyPositive)
        take(negative, buttons[1], false);
    RefreshLabels();
}

void TamberInputBinder::RefreshLabels()
{
    const InputAxis& bound = TamberInput::GetInput(input);
    if (positive.label)
        positive.label->text = bound.PositiveLabel();
    if (negative.label)
        negative.label->text = bound.NegativeLabel();
}

void TamberInputBinder::Wait(bool isPositive)
{
    // Frees the other side first if that was still waiting; it must come before the flags are set,
    // as it clears waitingForRebind.
    Cancel();
    waitingForRebind = true;
    rebindPositive = isPositive;
    GetSide().label->text = Texts::GetValue(REBIND_MESSAGE);
    GetSide().button->interactable = false;
    initialAxisValue.clear();
    for (const std::string& axis : TamberInput::GetBindableDeviceAxes())
        initialAxisValue.push_back(Input::GetAxisRaw(axis));
}

void TamberInputBinder::OnDisable()
{
    Cancel();
}

void TamberInputBinder::Cancel()
{
    waitingForRebind = false;
    for (const Side& side : {positive, negative})
        if (side.button)
            side.button->interactable = true;
    // The row may be disabled before any bindings exist, and RefreshLabels would then throw on the
    // empty array.
    if (TamberInput::IsInitialized())
        RefreshLabels();
}

/// An axis that moves in the same frame as a key wins.
void TamberInputBinder::Update()
{
    // Escape is never bound; it cancels through the EscapeHandler instead.
    if (!waitingForRebind || Input::GetKeyDown(KeyCode::Escape))
        return;
    if (IsClickedElsewhere())
        return Cancel();
    BindKey();
    BindAxis();
}

/// He has thought better of it, and means the widget there. On its own button the click is the new key.
bool TamberInputBinder::IsClickedElsewhere() const
{
    const Ref<Component> widget =
        Input::GetMouseButtonDown(0) ? Pointers::FindPressable(Input::mousePosition) : nullptr;
    return widget && widget != GetSide().button;
}

void TamberInputBinder::BindKey()
{
    for (const KeyCode key : Input::GetKeyCodes())
        if (Input::GetKeyDown(key))
        {
            (rebindPositive ? TamberInput::BindPositiveKeyCode : TamberInput::BindNegativeKeyCode)(input,
                                                                                                   key);
            return EndWait();
        }
}

void TamberInputBinder::BindAxis()
{
    const std::vector<std::string> axes = TamberInput::GetBindableDeviceAxes();
    for (std::size_t i = 0; i < axes.size() && i < initialAxisValue.size(); ++i)
    {
        const bool isMouse = axes[i] == "Mouse X" || axes[i] == "Mouse Y"; // what it has moved adds up
        const float value = Input::GetAxisRaw(axes[i]), change = value - initialAxisValue[i];
        // Subtracting each movement makes the change a running sum: from 0, movements of 4, 5 and
        // 2 give changes of 4, 9 and 11, and the last passes 10. Other axes are compared with
        // where they stood at the click, so one that rests off centre isn't bound by itself.
        if (isMouse)
            initialAxisValue[i] -= value;
        if (isMouse && onlyPositive)
            continue; // nobody jumps by looking aside
        if (std::abs(change) <= (isMouse ? BIND_MIN_MOUSE_WAY : BIND_MIN_AXIS_CHANGE))
            continue;
        // Inverts when the movement's sign differs from the side being bound: moving down to -0.5
        // for the positive side inverts, and for the negative side it doesn't.
        TamberInput::BindDeviceAxis(input, axes[i], rebindPositive == (change < 0));
        EndWait();
    }
}

void TamberInputBinder::EndWait()
{
    waitingForRebind = false;
    RefreshLabels();
    // The button stays disabled until the routine frees it. It gets its own reference, since
    // GetSide may mean the other side by then.
    StartRoutine(EnableButton(GetSide().button));
}

/// The click that was bound must not begin anew.
Routine TamberInputBinder::EnableButton(Ref<Button> button)
{
    while (Input::GetMouseButton(0))
        co_await RealSeconds(0.1f);
    button->interactable = true;
}
