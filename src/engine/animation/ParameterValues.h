#pragma once

#include "engine/animation/AnimatorController.h"
#include "engine/scene/Ref.h"

#include <map>

/// What one animator's parameters say. Names that its controller doesn't declare, or not with that type, are
/// ignored and read as 0.
class ParameterValues
{
public:
    /// Everything as the controller has it, but for these floats.
    void Reset(Ref<AnimatorController> of, const std::map<std::string, float>& floats);

    void Set(NameHash name, ParameterType type, float value);
    float Get(NameHash name, ParameterType type) const;
    void ForgetTriggers(float seconds); // those that nobody has used for too long

    std::vector<float> numbers; // of the state, then of the parameters

private:
    int Find(NameHash name, ParameterType type) const; // -1: none

    Ref<AnimatorController> controller;
};
