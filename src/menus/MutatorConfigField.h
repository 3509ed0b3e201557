#pragma once

#include "engine/scene/Behaviour.h"

class Dropdown;
class InputField;
class Slider;
class Text;
class Toggle;
struct MutatorConfigurationSortableField;

/// One value of a mutator, with whatever widget suits it.
class MutatorConfigField : public Behaviour
{
public:
    static void Describe(Class<MutatorConfigField>& type);

    void OnEnable() override { ShowValue(); }
    void SetField(MutatorConfigurationSortableField& shown);

    Ref<Text> fieldLabel, sliderLabel;
    Ref<InputField> inputField;
    Ref<Slider> slider;
    Ref<GameObject> sliderParent;
    Ref<Toggle> toggle;
    Ref<Dropdown> dropdown;

private:
    void ShowValue() const;
    void ShowAsHeading() const;
    void SubmitRange(float value) const;

    MutatorConfigurationSortableField* field = nullptr; // the page is closed before its mutator goes
};
