#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Event.h"

#include <string>

class Dropdown;
class InputField;
class Slider;
class Text;

// Widgets with a word that says what they are for. Setting a value from code raises nothing.

class InputWithText : public Behaviour
{
public:
    static void Describe(Class<InputWithText>& type);

    void Awake() override;

    void SetDescription(const std::string& text) const;
    void SetText(const std::string& text) const;
    const std::string& GetText() const;
    void Focus() const;
    bool IsFocused() const;

    Event<std::string> onTextChanged, onEndEdit;
    Ref<Text> description;
    Ref<InputField> input;
};

class FloatInput : public Behaviour
{
public:
    static void Describe(Class<FloatInput>& type);

    void Awake() override;

    void SetDescription(const std::string& text) const;
    void SetValue(float value);
    float GetValue() const;
    bool IsFocused() const;

    static float ParseValue(const std::string& text); // whatever of it is a number

    Event<float> onValueChanged;
    Ref<Text> description;
    Ref<InputField> input;

private:
    std::string oldText; // that it has written itself
};

class Vector3Editor : public Behaviour
{
public:
    static void Describe(Class<Vector3Editor>& type);

    void Awake() override;

    void SetDescription(const std::string& text) const;
    void SetValue(const Vector3& value) const;
    Vector3 GetValue() const;
    bool IsFocused() const;

    Event<Vector3> onValueChanged;
    Ref<FloatInput> xInput, yInput, zInput;
    Ref<Text> description;
};

/// A number to pull or to write. What is written may go beyond the slider's end.
class SliderWithInput : public Behaviour
{
public:
    static void Describe(Class<SliderWithInput>& type);

    void Awake() override;
    void Update() override;

    void SetDescription(const std::string& text) const;
    void SetRange(float min, float maxInput, float maxSlider);
    void SetRange(float min, float max) { SetRange(min, max, max); }
    void SetValue(float wanted) { InternalSetValue(wanted, true); }
    float GetValue() const { return value; }
    float GetMaximumValue() const { return maxInputValue; }
    bool IsFocused() const; // also while the pointer rests on any widget

    std::string valueFormat; // of the written number; empty: as short as it can be
    Event<float> onValueChanged;
    Ref<Slider> slider;
    Ref<InputField> input;
    Ref<Text> description;
    float maxInputValue = 1, maxSliderValue = 1, minSliderValue = 0;

private:
    void Initialize();
    void InternalSetValue(float wanted, bool quiet);

    float value = 0;
    std::string previousText;
    bool isInitialized = false;
};

class DropdownWithText : public Behaviour
{
public:
    static void Describe(Class<DropdownWithText>& type);

    void Awake() override;

    void SetDescription(const std::string& text) const;
    void SetOptions(const std::vector<std::string>& texts) const;
    int GetSelectedIndex() const;
    void SetSelectedIndex(int index) const;
    std::string GetSelectedValue() const;
    void SetSelectedValue(const std::string& text) const; // an unknown one is the first

    Event<int> onSelectedIndexChanged;
    Event<std::string> onSelectedValueChanged;
    Ref<Text> description;
    Ref<Dropdown> dropdown;
};
