#pragma once

#include "engine/input/KeyCode.h"
#include "engine/scene/Behaviour.h"
#include "player/keys/KeyBinds.h"

#include <string>
#include <vector>

/// What works one of the player's actions: one or two keys, or an axis of the mouse or a joystick.
struct InputAxis
{
    static void Describe(Class<InputAxis>& type);

    bool IsBound() const
    {
        return posKeyCode != KeyCode::None || negKeyCode != KeyCode::None || useCorvelAxis;
    }
    float GetValue() const;
    void Update(bool scrollEnabled);
    void ResolveAxis();
    std::string PositiveLabel() const; // what the player reads
    std::string NegativeLabel() const;

    KeyCode posKeyCode = KeyCode::None, negKeyCode = KeyCode::None;
    std::string corvelAxis = {}; // of the mouse, or of a joystick
    bool useCorvelAxis = false, invertCorvelAxis = false;
    bool applyDeadzone = false, isMouseAxis = false, isScrollWheel = false; // follow from the axis
    int deviceAxisIndex = 0;                                                // among all axes; -1: none
    bool pressed = false, held = false, released = false;                   // in this frame
};

/// A set of bindings to choose from.
class TamberInputPreset : public Behaviour
{
public:
    static void Describe(Class<TamberInputPreset>& type);

    std::vector<KeyBinds> dictionaryKeys;
    std::vector<InputAxis> dictionaryValues; // in the same order
};

/// The player's actions, worked by whatever he has bound them to.
class TamberInput
{
public:
    /// The player's own bindings, and the usual ones for whatever he hasn't bound.
    static void Setup(const TamberInputPreset& usual);
    static void Initialize();                               // nothing is bound yet
    static void SetupStick(const TamberInputPreset& usual); // works beside whatever he has bound
    static bool IsInitialized() { return !inputAxisArray.empty(); }
    static bool LoadUserKeybinds(); // false: there is no file that can be read
    static void SaveConfiguration();
    static void LoadPreset(const TamberInputPreset& preset);
    static void ReplaceMissingBindsWithPreset(const TamberInputPreset& preset);

    static void BindPositiveKeyCode(KeyBinds action, KeyCode key);
    static void BindNegativeKeyCode(KeyBinds action, KeyCode key);
    static void BindDeviceAxis(KeyBinds action, const std::string& axisName, bool invert);
    static void SetJoystickBindingEnabled(bool value) { allowJoystickBinding = value; }
    static std::vector<std::string> GetBindableDeviceAxes();

    static void Update(); // once a frame
    static void SetScrollEnabled(bool value) { scrollEnabled = value; }

    static const InputAxis& GetInput(KeyBinds action)
    {
        return inputAxisArray.at(static_cast<std::size_t>(action));
    }
    static const InputAxis& GetStick(KeyBinds action) { return sticks.at(static_cast<std::size_t>(action)); }
    static float GetAxis(KeyBinds action)
    {
        return GetInput(action).GetValue() + GetStick(action).GetValue();
    }
    static bool GetButton(KeyBinds action) { return GetInput(action).held || GetStick(action).held; }
    static bool GetButtonDown(KeyBinds action)
    {
        return GetInput(action).pressed || GetStick(action).pressed;
    }
    static bool GetButtonUp(KeyBinds action)
    {
        return GetInput(action).released || GetStick(action).released;
    }
    static bool HasInputBound(KeyBinds action) { return GetInput(action).IsBound(); }

    /// Whoever touches the screen has no mouse, though his first finger also moves it. A key, another mouse
    /// button or one of a gamepad ends that.
    static bool UsesFingers() { return usesFingers; }

    static const std::vector<std::string> DEVICE_AXES;
    static inline float AXIS_BUTTON_DEADZONE = 0.3f;
    static inline bool ignoreNumberRowBinds = false;

private:
    using Actions = std::vector<InputAxis>; // by action

    static void Take(Actions& actions, const TamberInputPreset& preset, bool onlyMissing);
    static InputAxis& Get(KeyBinds action) { return inputAxisArray.at(static_cast<std::size_t>(action)); }

    static inline Actions inputAxisArray;
    static inline Actions sticks{static_cast<std::size_t>(KeyBinds::Count)};
    static inline bool scrollEnabled = false, usesFingers = false, allowJoystickBinding = false;
};
