#include "player/keys/TamberInput.h"

#include "engine/scene/types/EnumType.h"

#include <algorithm>

namespace
{
std::string GetName(KeyCode key)
{
    return key == KeyCode::None ? std::string() : TypeFor(TypeTag<KeyCode>()).ToText(&key);
}
} // namespace

std::string InputAxis::PositiveLabel() const
{
    return useCorvelAxis ? corvelAxis + (invertCorvelAxis ? " -" : " +") : GetName(posKeyCode);
}

std::string InputAxis::NegativeLabel() const
{
    return useCorvelAxis ? corvelAxis + (invertCorvelAxis ? " +" : " -") : GetName(negKeyCode);
}

void TamberInput::BindPositiveKeyCode(KeyBinds action, KeyCode key)
{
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
