/*
 * Changes single bindings in memory and words them for the player; writing them to disk takes a
 * separate call to SaveConfiguration. An action holds either keys or a device axis, so each Bind
 * method builds a fresh InputAxis and puts it in place of the old one.
 */
#include "player/keys/TamberInput.h"

#include "engine/scene/types/EnumType.h"

#include <algorithm>
#include <utility>

namespace
{
/// As it is printed on the key.
std::string GetName(KeyCode key)
{
    constexpr std::pair<KeyCode, const char*> signs[]{
        {KeyCode::None, ""},        {KeyCode::BackQuote, "`"},   {KeyCode::Minus, "-"},
        {KeyCode::Equals, "="},     {KeyCode::LeftBracket, "["}, {KeyCode::RightBracket, "]"},
        {KeyCode::Backslash, "\\"}, {KeyCode::Semicolon, ";"},   {KeyCode::Quote, "'"},
        {KeyCode::Comma, ","},      {KeyCode::Period, "."},      {KeyCode::Slash, "/"}};
    for (const auto& [code, sign] : signs)
        if (key == code)
            return sign;
    // Digits of the number row lose their prefix, so Alpha7 reads as 7; other keys show their enum
    // name.
    const std::string name = TypeFor(TypeTag<KeyCode>()).ToText(&key);
    return name.starts_with("Alpha") ? name.substr(5) : name;
}
} // namespace

std::string InputAxis::PositiveLabel() const
{
    // Inverting swaps the signs, because the positive side is then worked by the negative way of
    // the axis.
    return useCorvelAxis ? corvelAxis + (invertCorvelAxis ? " -" : " +") : GetName(posKeyCode);
}

std::string InputAxis::NegativeLabel() const
{
    return useCorvelAxis ? corvelAxis + (invertCorvelAxis ? " +" : " -") : GetName(negKeyCode);
}

void TamberInput::BindPositiveKeyCode(KeyBinds action, KeyCode key)
{
    // Keeps the opposite key but drops an axis, which would otherwise take precedence over both
    // keys in GetValue.
    InputAxis bound{.posKeyCode = key, .negKeyCode = Get(action).negKeyCode, .deviceAxisIndex = -1};
    Get(action) = bound;
}

void TamberInput::BindNegativeKeyCode(KeyBinds action, KeyCode key)
{
    InputAxis bound{.posKeyCode = Get(action).posKeyCode, .negKeyCode = key, .deviceAxisIndex = -1};
    Get(action) = bound;
}

void TamberInput::BindDeviceAxis(KeyBinds action, const std::string& axisName, bool invert)
{
    InputAxis bound{.corvelAxis = axisName, .useCorvelAxis = true, .invertCorvelAxis = invert};
    // Finds the index that GetValue needs. A name that isn't known leaves the action unbound.
    bound.ResolveAxis();
    Get(action) = bound;
}

std::vector<std::string> TamberInput::GetBindableDeviceAxes()
{
    std::vector<std::string> names = DEVICE_AXES;
    if (!allowJoystickBinding)
        std::erase_if(names, [](const std::string& name) { return name.find("Joy") != std::string::npos; });
    return names;
}
