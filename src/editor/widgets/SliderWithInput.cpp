/*
 * Keeps one number in step between a slider and a text field. Moving the slider or leaving the
 * field with new text leads to InternalSetValue, which clamps the number, writes it to both
 * controls without their events and then raises onValueChanged if it has changed. The range may be
 * wider for typing than for the slider. Initialize has to pass the limits to the slider before the
 * first value goes in, so both InternalSetValue and Update call it.
 */
#include "editor/MeInput.h"
#include "editor/widgets/Inputs.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>
#include <utility>

void SliderWithInput::Describe(Class<SliderWithInput>& type)
{
    type.Field("valueFormat", &SliderWithInput::valueFormat);
    type.Field("slider", &SliderWithInput::slider);
    type.Field("input", &SliderWithInput::input);
    type.Field("description", &SliderWithInput::description);
    type.Field("maxInputValue", &SliderWithInput::maxInputValue);
    type.Field("maxSliderValue", &SliderWithInput::maxSliderValue);
    type.Field("minSliderValue", &SliderWithInput::minSliderValue);
}

void SliderWithInput::Awake()
{
    slider->onValueChanged.AddListener(*this, [this](float moved) { InternalSetValue(moved, false); });
}

void SliderWithInput::Initialize()
{
    // After the first call, or after SetRange, the slider already has its limits.
    if (std::exchange(isInitialized, true))
        return;
    slider->lowest = minSliderValue;
    slider->highest = maxSliderValue;
}

void SliderWithInput::SetDescription(const std::string& text) const
{
    description->text = text;
}

void SliderWithInput::SetRange(float min, float maxInput, float maxSlider)
{
    if (maxInput < maxSlider)
        Log(LogKind::Error, "Maximum input value must be larger or equal to slider.");
    isInitialized = true;
    // The fields are written along with the slider because InternalSetValue clamps against them.
    slider->lowest = minSliderValue = min;
    slider->highest = maxSliderValue = maxSlider;
    // A typing limit below the slider's is raised to it, so that what the slider can reach is not
    // cut off.
    maxInputValue = std::max(maxInput, maxSlider);
}

bool SliderWithInput::IsFocused() const
{
    return input->IsFocused() || MeInput::instance->IsFocusOnUI(*slider);
}

namespace
{
/// "0.0" asks for one digit after the point, "0" for none. Without a format, fields have room for four
/// digits.
std::string PrintValue(float value, const std::string& format)
{
    // From 1000 on, "G" could turn to exponents: 12346 would read "1.235E+04", so whole digits are
    // printed instead. Below that, 0.12346 becomes "0.1235".
    constexpr float fourDigits = 1000;
    if (format.empty())
        return std::abs(value) < fourDigits ? fmt::format("{:.4G}", value) : fmt::format("{:.0f}", value);
    const std::size_t point = format.find('.');
    // Digits after the point are counted from the format: "0.0" has size 3 and its point at 1, so
    // 3 - 1 - 1 = 1.
    return fmt::format("{:.{}f}", value, point == std::string::npos ? 0 : format.size() - point - 1);
}

std::optional<float> ReadValue(const std::string& text)
{
    float value;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be used up, so "1.5 m" is refused, as is empty text. from_chars also
    // reads "inf" and "nan", which isfinite keeps out.
    const bool isNumber = error == std::errc() && end == text.data() + text.size() && std::isfinite(value);
    return isNumber ? std::optional(value) : std::nullopt;
}
} // namespace

void SliderWithInput::InternalSetValue(float wanted, bool quiet)
{
    Initialize();
    const float old = std::exchange(value, std::clamp(wanted, minSliderValue, maxInputValue));
    slider->SetValueWithoutNotify(value);
    // Update compares against this text. Without it, a value of 0.12346 shown as "0.1235" would be
    // read back from the field and lose digits.
    previousText = PrintValue(value, valueFormat);
    input->SetTextWithoutNotify(previousText);
    if (value != old && !quiet)
        onValueChanged.Raise(value);
}

/// What is written counts as soon as the field is left.
void SliderWithInput::Update()
{
    Initialize();
    if (input->IsFocused() || input->GetText() == previousText)
        return;
    if (const std::optional<float> written = ReadValue(input->GetText()))
        InternalSetValue(*written, false);
}
