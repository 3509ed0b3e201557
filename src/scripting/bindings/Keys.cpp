/*
 * Binds the input members that scripts call to the engine's queries for keys, mouse, touches and
 * joysticks. Key names written as text go through FindKey, which makes a KeyCode of them and then
 * asks the same query that the overload for a KeyCode uses. Buttons with a name are read as axes,
 * and the events of the frame tell when one of them changed. Settings that nothing here acts on
 * live in static variables, so that a script reads back what it wrote.
 */
#include "engine/input/Input.h"
#include "engine/scene/Class.h"
#include "engine/scene/types/EnumNames.h"
#include "player/FpsActorController.h"
#include "player/keys/TamberInput.h"
#include "scripting/Expose.h"
#include "scripting/ScriptError.h"
#include "scripting/bindings/Bindings.h"

#include <algorithm>
#include <cctype>

namespace
{
struct InputDevice // what Input() makes: it has nothing of its own
{
};

/// "Left Shift" -> "leftshift"
std::string Shorten(std::string_view name)
{
    // The cast to unsigned char is needed because tolower is undefined for negative values, which
    // a plain char beyond ASCII can have.
    std::string result;
    for (const char letter : name)
        if (letter != ' ')
            result += static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    return result;
}

/// "left shift", "up", "1", or as KeyCode has it.
KeyCode FindKey(const std::string& text)
{
    // Both columns are in the form that Shorten gives, as they are compared with its results; an
    // entry with a space or a capital would never match.
    constexpr std::pair<const char*, const char*> others[] = {
        {"up", "uparrow"},        {"down", "downarrow"},       {"left", "leftarrow"},
        {"right", "rightarrow"},  {"leftctrl", "leftcontrol"}, {"rightctrl", "rightcontrol"},
        {"enter", "keypadenter"}, {"leftcmd", "leftsystem"},   {"rightcmd", "rightsystem"},
        {"printscreen", "print"},
    };
    std::string wanted = Shorten(text);
    // "Left Ctrl" becomes "leftctrl" and then "leftcontrol", which the loop below looks for among
    // the shortened enum names.
    if (const auto* const other =
            std::ranges::find(others, wanted, [](const auto& pair) { return std::string(pair.first); });
        other != std::end(others))
        wanted = other->second;
    // A single character also matches by its code: "1" is 49, so the key with the value 49 is
    // found whatever its name. The first match in the order of the enum wins.
    for (const EnumType::Value& value : NamesOf<KeyCode>())
        if (Shorten(value.name) == wanted || (wanted.size() == 1 && value.value == wanted[0]))
            return static_cast<KeyCode>(value.value);
    throw ScriptError("there is no key called " + text);
}

// The query is a template argument, so each instance is a plain function that can be bound. The
// name is searched for again on every call.
template <bool (*ask)(KeyCode)>
bool AskName(const std::string& name)
{
    return ask(FindKey(name));
}
template <bool (*ask)(KeyCode)>
bool AskButton(int button)
{
    // Relies on the mouse keys following each other in KeyCode: button 2 asks for Mouse0 + 2.
    // Numbers below 0 or above 4 give false without asking.
    constexpr int buttons = 5;
    return button >= 0 && button < buttons &&
           ask(static_cast<KeyCode>(static_cast<int>(KeyCode::Mouse0) + button));
}

/// Whether a button of the joysticks, or a direction, was pressed or released in this frame.
bool HasChanged(const std::string& name, bool isDown)
{
    // The name is compared whole, with capitals and spaces, so an event with number 3 answers only
    // to "Joy Button 3".
    constexpr std::string_view button = "Joy Button ";
    return std::ranges::any_of(Input::GetEvents(), [&](const InputEvent& event) {
        return event.kind == InputEvent::StickButton && event.isDown == isDown &&
               name == std::string(button) + std::to_string(event.number);
    });
}
bool IsHeld(const std::string& name)
{
    // An axis pushed to its negative side counts as held too.
    return Input::GetAxisRaw(name) != 0;
}
bool WasPressed(const std::string& name)
{
    // The event alone is not enough: a button pressed and released within one frame leaves both
    // events, but is no longer held, so it counts as released and not as pressed.
    return IsHeld(name) && HasChanged(name, true);
}
bool WasReleased(const std::string& name)
{
    return !IsHeld(name) && HasChanged(name, false);
}

bool IsAnyHeld()
{
    // Asks key by key and stops at the first one that is held.
    return std::ranges::any_of(Input::GetKeyCodes(), Input::GetKey);
}

// The value is a template argument because the bound script functions take no parameters.
template <bool value>
void IgnoreNumberRow()
{
    TamberInput::ignoreNumberRowBinds = value;
}
} // namespace

void ExposeKeys()
{
    Expose<KeyCode>("KeyCode");
    Expose<KeyBinds>("KeyBinds");

    // Bound by address below, so they must be static to outlive this function.
    static bool leavesWithBack, compensates = true, takesManyFingers = true, fingersAreMice = true;
    static Vector2 writingPlace;

    Expose<InputDevice>("Input") = {
        {"Input()", Make<InputDevice>},
        {"ToString()", [](const InputDevice&) { return "Input"; }},

        {"anyKey", IsAnyHeld},
        {"anyKeyDown", Input::IsAnyKeyDown},
        {"const mousePosition", [] { return Vector3(Input::mousePosition.x, Input::mousePosition.y, 0); }},
        {"const mouseScrollDelta", &Input::mouseScrollDelta},
        {"mousePresent", [] { return !TamberInput::UsesFingers(); }},
        {"mouseSensitivity", [] { return FpsActorController::instance->mouseSensitivity; }},
        {"const inputString", &Input::inputString},
        {"const compositionString", &Input::compositionString},
        {"const imeIsSelected", &Input::isTyping},
        {"touchCount", [] { return static_cast<int>(Input::GetTouches().size()); }},
        {"touchSupported", TamberInput::UsesFingers},
        {"touchPressureSupported", [] { return false; }},
        {"stylusTouchSupported", [] { return false; }},
        {"acceleration", [] { return Vector3(); }}, // nobody tilts this device
        {"accelerationEventCount", [] { return 0; }},
        {"backButtonLeavesApp", &leavesWithBack},
        {"compensateSensors", &compensates},
        {"multiTouchEnabled", &takesManyFingers},
        {"simulateMouseWithTouches", &fingersAreMice},
        {"compositionCursorPos", &writingPlace},

        {"GetKey(key)", Input::GetKey},
        {"GetKey(name)", AskName<Input::GetKey>},
        {"GetKeyDown(key)", Input::GetKeyDown},
        {"GetKeyDown(name)", AskName<Input::GetKeyDown>},
        {"GetKeyUp(key)", Input::GetKeyUp},
        {"GetKeyUp(name)", AskName<Input::GetKeyUp>},
        {"GetMouseButton(button)", AskButton<Input::GetKey>},
        {"GetMouseButtonDown(button)", AskButton<Input::GetKeyDown>},
        {"GetMouseButtonUp(button)", AskButton<Input::GetKeyUp>},
        {"GetAxis(axisName)", [](const std::string& name) { return Input::GetAxis(name); }},
        {"GetAxisRaw(axisName)", [](const std::string& name) { return Input::GetAxisRaw(name); }},
        {"GetButton(buttonName)", IsHeld},
        {"GetButtonDown(buttonName)", WasPressed},
        {"GetButtonUp(buttonName)", WasReleased},
        {"GetJoystickNames()", [] { return Input::joysticks; }},
        {"ResetInputAxes()", Input::ResetAxes},

        {"GetKeyBindAxis(keyBind)", TamberInput::GetAxis},
        {"GetKeyBindButton(keyBind)", TamberInput::GetButton},
        {"GetKeyBindButtonDown(keyBind)", TamberInput::GetButtonDown},
        {"GetKeyBindButtonUp(keyBind)", TamberInput::GetButtonUp},
        {"DisableNumberRowInputs()", IgnoreNumberRow<true>},
        {"EnableNumberRowInputs()", IgnoreNumberRow<false>},
    };
}
