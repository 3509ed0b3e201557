/*
 * Keeps one flat list of numbers, the state's values first and the parameters behind them, and
 * finds entries by name and type through the controller. Reset comes first, since it fills that
 * list.
 */
#include "engine/animation/ParameterValues.h"

#include <cmath>

void ParameterValues::Reset(Ref<AnimatorController> of, const std::map<std::string, float>& floats)
{
    controller = of;
    numbers.assign(AnimatorController::StateValueCount, 0);
    if (!controller)
        return;
    for (const AnimatorController::Parameter& parameter : controller->parameters)
        numbers.push_back(parameter.usual);
    for (const auto& [name, value] : floats)
        Set(name, ParameterType::Float, value);
}

int ParameterValues::Find(NameHash name, ParameterType type) const
{
    return controller ? controller->FindValue(name, type) : -1;
}

void ParameterValues::Set(NameHash name, ParameterType type, float value)
{
    // Infinite values and NaN are dropped too, and the old number stays.
    if (const int found = Find(name, type); found >= 0 && std::isfinite(value))
        numbers[found] = value;
}

float ParameterValues::Get(NameHash name, ParameterType type) const
{
    const int found = Find(name, type);
    return found < 0 ? 0 : numbers[found];
}

/// A trigger counts as set from 1 down to a half.
void ParameterValues::ForgetTriggers(float seconds)
{
    if (controller->patience <= 0)
        return;
    // The fall from 1 to 0.5 takes the whole patience: with 2 seconds of it, a step of 0.1 takes
    // off 0.025.
    const float step = seconds / controller->patience / 2;
    for (const int trigger : controller->triggers)
        if (float& value = numbers[trigger]; value > 0)
            value = value - step > 0.5f ? value - step : 0;
}
