#pragma once

#include "engine/scene/Behaviour.h"

class OptionSlider;
class Text;

/// Tells beside a slider how far the eye will turn.
class MouseSensitivityLabel : public Behaviour
{
public:
    void Start() override;
    void Update() override;

private:
    Ref<OptionSlider> option;
    Ref<Text> text;
};
