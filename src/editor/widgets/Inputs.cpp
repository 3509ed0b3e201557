/*
 * Wraps the engine's text fields and dropdowns in labelled widgets that pass on their events and
 * turn text into values. The listeners are attached in Awake, so the references must be set by
 * then. FloatInput turns typed text into a number and writes it back in tidy form, and
 * Vector3Editor joins three of them into one vector event. DropdownWithText reports a choice both
 * as an index and as text.
 */
#include "editor/widgets/Inputs.h"

#include "engine/scene/Class.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>

void InputWithText::Describe(Class<InputWithText>& type)
{
    type.Field("description", &InputWithText::description);
    type.Field("input", &InputWithText::input);
}

void InputWithText::Awake()
{
    input->onValueChanged.AddListener(*this, [this](const std::string& text) { onTextChanged.Raise(text); });
    input->onEndEdit.AddListener(*this, [this](const std::string& text) { onEndEdit.Raise(text); });
}

void InputWithText::SetDescription(const std::string& text) const
{
    description->text = text;
}

void InputWithText::SetText(const std::string& text) const
{
    input->SetTextWithoutNotify(text);
}

const std::string& InputWithText::GetText() const
{
    return input->GetText();
}

/// What is written next takes the text's place.
void InputWithText::Focus() const
{
    input->Focus();
    input->SelectAll();
}

bool InputWithText::IsFocused() const
{
    return input->IsFocused();
}

void FloatInput::Describe(Class<FloatInput>& type)
{
    type.Field("description", &FloatInput::description);
    type.Field("input", &FloatInput::input);
}

void FloatInput::Awake()
{
    // Leaving the field without a change must not raise anything: 0.12345678 is shown as
    // 0.1234568, and reading that back would change the value.
    input->onEndEdit.AddListener(*this, [this](const std::string& text) {
        if (text == oldText)
            return;
        const float value = ParseValue(text);
        // Rewrites the field from the parsed number, so "1.50 m" becomes "1.5", and notes that as
        // the text to compare with next time.
        SetValue(value);
        onValueChanged.Raise(value);
    });
}

void FloatInput::SetDescription(const std::string& text) const
{
    description->text = text;
}

void FloatInput::SetValue(float value)
{
    // Up to seven significant digits are shown, and 0.00005 is written as 0.
    constexpr float least = 1e-4f; // smaller ones would have an exponent, which nobody can type
    oldText = fmt::format("{:.7G}", std::abs(value) < least ? 0 : value);
    input->SetTextWithoutNotify(oldText);
}

float FloatInput::GetValue() const
{
    // Comes from the text, so it has the shown precision and includes typing that is not finished.
    return ParseValue(input->GetText());
}

bool FloatInput::IsFocused() const
{
    return input->IsFocused();
}

// Keeps digits, the first point and a minus that comes before them, then converts what is left:
// "-1.5.2kg" gives -1.52. Text without a number gives 0, since from_chars does not touch value
// when it fails.
float FloatInput::ParseValue(const std::string& text)
{
    std::string kept;
    for (const char letter : text)
        if ((letter >= '0' && letter <= '9') || (letter == '-' && kept.empty()) ||
            (letter == '.' && kept.find('.') == std::string::npos))
            kept += letter;
    float value = 0;
    std::from_chars(kept.data(), kept.data() + kept.size(), value);
    return value;
}

void Vector3Editor::Describe(Class<Vector3Editor>& type)
{
    type.Field("xInput", &Vector3Editor::xInput);
    type.Field("yInput", &Vector3Editor::yInput);
    type.Field("zInput", &Vector3Editor::zInput);
    type.Field("description", &Vector3Editor::description);
}

void Vector3Editor::Awake()
{
    // A change in one part raises the whole vector, with the other two read from their fields.
    for (const Ref<FloatInput>& part : {xInput, yInput, zInput})
        part->onValueChanged.AddListener(*this, [this](float) { onValueChanged.Raise(GetValue()); });
}

void Vector3Editor::SetDescription(const std::string& text) const
{
    description->text = text;
}

void Vector3Editor::SetValue(const Vector3& value) const
{
    xInput->SetValue(value.x);
    yInput->SetValue(value.y);
    zInput->SetValue(value.z);
}

Vector3 Vector3Editor::GetValue() const
{
    return {xInput->GetValue(), yInput->GetValue(), zInput->GetValue()};
}

bool Vector3Editor::IsFocused() const
{
    return xInput->IsFocused() || yInput->IsFocused() || zInput->IsFocused();
}

void DropdownWithText::Describe(Class<DropdownWithText>& type)
{
    type.Field("description", &DropdownWithText::description);
    type.Field("dropdown", &DropdownWithText::dropdown);
}

void DropdownWithText::Awake()
{
    // Listeners for the index are called before those for the text.
    dropdown->onValueChanged.AddListener(*this, [this](int index) {
        onSelectedIndexChanged.Raise(index);
        onSelectedValueChanged.Raise(GetSelectedValue());
    });
}

void DropdownWithText::SetDescription(const std::string& text) const
{
    description->text = text;
}

void DropdownWithText::SetOptions(const std::vector<std::string>& texts) const
{
    dropdown->options = texts;
}

int DropdownWithText::GetSelectedIndex() const
{
    return dropdown->GetValue();
}

void DropdownWithText::SetSelectedIndex(int index) const
{
    dropdown->SetValue(index);
}

std::string DropdownWithText::GetSelectedValue() const
{
    // The call to at throws if the index lies outside the options, as it must with an empty list.
    return dropdown->options.at(dropdown->GetValue());
}

void DropdownWithText::SetSelectedValue(const std::string& text) const
{
    const auto found = std::ranges::find(dropdown->options, text);
    SetSelectedIndex(found == dropdown->options.end() ? 0
                                                      : static_cast<int>(found - dropdown->options.begin()));
}
