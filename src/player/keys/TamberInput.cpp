/*
 * Turns keys, mouse and joystick into the state of the player's actions. Setup fills the bindings
 * from the player's file or a preset; a second set, the sticks, works beside them. Update then
 * runs once a frame and derives pressed, held and released for both sets from GetValue, which the
 * button queries read afterwards. Axis values are instead read afresh on each request.
 */
#include "player/keys/TamberInput.h"

#include "engine/input/Input.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"

#include <algorithm>

void Describe(Enum<KeyBinds>& type)
{
#define NAME_KEY_BIND(name) type.Value(#name, KeyBinds::name);
    EACH_KEY_BIND(NAME_KEY_BIND)
#undef NAME_KEY_BIND
}

void InputAxis::Describe(Class<InputAxis>& type)
{
    // The fields that follow from the axis aren't registered, so whoever takes a described
    // InputAxis must call ResolveAxis on it.
    type.Field("posKeyCode", &InputAxis::posKeyCode);
    type.Field("negKeyCode", &InputAxis::negKeyCode);
    type.Field("corvelAxis", &InputAxis::corvelAxis);
    type.Field("useCorvelAxis", &InputAxis::useCorvelAxis);
    type.Field("invertCorvelAxis", &InputAxis::invertCorvelAxis);
}

void TamberInputPreset::Describe(Class<TamberInputPreset>& type)
{
    type.Field("dictionaryKeys", &TamberInputPreset::dictionaryKeys);
    type.Field("dictionaryValues", &TamberInputPreset::dictionaryValues);
}

// Each deviceAxisIndex points into this list. Files keep the names instead, so a new order doesn't
// spoil them.
const std::vector<std::string> TamberInput::DEVICE_AXES = [] {
    std::vector<std::string> names{"Mouse ScrollWheel", "Horizontal Joy", "Vertical Joy", "Joy Axis 3",
                                   "Joy Axis 4",        "Joy Axis 5",     "Joy Axis 6",   "Joy Axis 7"};
    for (int i = 0; i < Input::stickButtons; ++i)
        names.push_back("Joy Button " + std::to_string(i));
    names.insert(names.end(), {"Mouse X", "Mouse Y"});
    return names;
}();

float InputAxis::GetValue() const
{
    if (TamberInput::UsesFingers() && (isMouseAxis || posKeyCode >= KeyCode::Mouse0))
        return 0;
    if (useCorvelAxis)
    {
        const float raw = Input::GetAxisRaw(TamberInput::DEVICE_AXES.at(deviceAxisIndex)),
                    value = invertCorvelAxis ? -raw : raw;
        // Inside the deadzone an axis counts as still, and beyond it the value isn't rescaled: 0.3
        // gives 0, but 0.4 stays 0.4.
        const bool isDead = applyDeadzone && __builtin_fabsf(value) <= TamberInput::AXIS_BUTTON_DEADZONE;
        return isDead ? 0 : value;
    }
    if (TamberInput::ignoreNumberRowBinds && posKeyCode >= KeyCode::Alpha0 && posKeyCode <= KeyCode::Alpha9)
        return 0;
    // Two keys held together cancel out; the negative one alone gives -1.
    return static_cast<float>(Input::GetKey(posKeyCode) - Input::GetKey(negKeyCode));
}

void InputAxis::Update(bool scrollEnabled)
{
    // Only a positive value works as a button, so the negative key never sets held. Switching
    // scrolling off releases a held wheel.
    const bool now = (!isScrollWheel || scrollEnabled) && GetValue() > 0;
    pressed = !held && now;
    released = held && !now;
    held = now;
}

void InputAxis::ResolveAxis()
{
    if (useCorvelAxis && !corvelAxis.empty())
    {
        const auto& names = TamberInput::DEVICE_AXES;
        const auto found = std::ranges::find(names, corvelAxis);
        deviceAxisIndex = found == names.end() ? -1 : static_cast<int>(found - names.begin());
    }
    // With an unknown name the binding falls back to its keys. The flags below come after this, so
    // they are cleared too.
    if (useCorvelAxis && deviceAxisIndex < 0)
    {
        Log(LogKind::Error, "Could not find input corvel axis " + corvelAxis);
        useCorvelAxis = false;
    }
    isScrollWheel = useCorvelAxis && corvelAxis == "Mouse ScrollWheel";
    applyDeadzone = useCorvelAxis && corvelAxis.find("Joy") != std::string::npos;
    isMouseAxis = useCorvelAxis && (corvelAxis == "Mouse X" || corvelAxis == "Mouse Y");
}

void TamberInput::Setup(const TamberInputPreset& usual)
{
    Initialize();
    // An action that the file leaves unbound gets the usual binding again. Without a readable file
    // the preset is saved at once, so the next start finds one.
    if (LoadUserKeybinds())
        return ReplaceMissingBindsWithPreset(usual);
    LoadPreset(usual);
    SaveConfiguration();
}

void TamberInput::Initialize()
{
    inputAxisArray.assign(static_cast<std::size_t>(KeyBinds::Count), {});
}

void TamberInput::LoadPreset(const TamberInputPreset& preset)
{
    Log("Loading TamberInput preset: " + preset.GetGameObject().name);
    Take(inputAxisArray, preset, false);
}

void TamberInput::ReplaceMissingBindsWithPreset(const TamberInputPreset& preset)
{
    if (!IsInitialized())
        Initialize();
    Take(inputAxisArray, preset, true);
}

void TamberInput::SetupStick(const TamberInputPreset& usual)
{
    Take(sticks, usual, false);
}

void TamberInput::Take(Actions& actions, const TamberInputPreset& preset, bool onlyMissing)
{
    // Keys and values pair up by index, so the surplus of the longer list is ignored.
    const std::size_t count = std::min(preset.dictionaryKeys.size(), preset.dictionaryValues.size());
    for (std::size_t i = 0; i < count; ++i)
    {
        InputAxis& axis = actions.at(static_cast<std::size_t>(preset.dictionaryKeys[i]));
        if (onlyMissing && axis.IsBound())
            continue;
        axis = preset.dictionaryValues[i];
        axis.ResolveAxis();
    }
}

void TamberInput::Update()
{
    const auto isKey = [](const InputEvent& event) {
        return event.isDown && (event.kind == InputEvent::StickButton ||
                                (event.kind == InputEvent::Key && event.key != KeyCode::Mouse0));
    };
    // Must precede the axes, whose GetValue asks for it. Touch mode outlasts the touch itself
    // until a key ends it; Mouse0 doesn't, as a tap may also arrive as a click.
    usesFingers =
        !Input::GetTouches().empty() || (usesFingers && std::ranges::none_of(Input::GetEvents(), isKey));
    for (Actions* const actions : {&inputAxisArray, &sticks})
        for (InputAxis& axis : *actions)
            axis.Update(scrollEnabled);
}
