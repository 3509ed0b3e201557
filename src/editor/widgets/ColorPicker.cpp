/*
 * Shows a chosen colour in a small widget and lets the user mix a new one in a dialog. Pick hands
 * the widget's colour to the dialog, and only an Ok result brings the mixed one back and raises
 * onColorChanged. In the dialog, color is the central state: a slider, the hex field or an
 * intensity change writes it, then FillControls brings the controls in line with it.
 */
#include "editor/widgets/ColorPicker.h"

#include "editor/MapEditor.h"
#include "editor/widgets/Inputs.h"
#include "editor/windows/MapEditorUI.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "maps/properties/Utils.h"

namespace
{
// Used for the previews: a colour with low alpha would hardly show there, while the stored colour
// keeps its alpha.
Color Opaque(Color color)
{
    color.a = 1;
    return color;
}
} // namespace

void ColorPicker::Describe(Class<ColorPicker>& type)
{
    type.Field("textDescription", &ColorPicker::textDescription);
    type.Field("textColorValue", &ColorPicker::textColorValue);
    type.Field("imagePreview", &ColorPicker::imagePreview);
    type.Field("buttonPick", &ColorPicker::buttonPick);
}

void ColorPicker::Start()
{
    buttonPick->onClick.AddListener(*this, [this] { Pick(); });
}

void ColorPicker::SetDescription(const std::string& text) const
{
    textDescription->text = text;
}

void ColorPicker::Pick()
{
    ColorPickerUI& dialog = *MapEditor::instance->editorUI->colorPickerWindow;
    dialog.SetColor(selectedColor);
    // Set anew on each pick, since the dialog is shared and must answer the picker that opened it.
    dialog.SetCallback(*this, [this, &dialog](DialogResult result) {
        if (result == DialogResult::Ok)
            InternalSetColor(dialog.GetColor(), true);
    });
    dialog.Show();
}

void ColorPicker::InternalSetColor(const Color& color, bool notify)
{
    selectedColor = color;
    imagePreview->color = Opaque(color);
    textColorValue->text = Utils::ColorToHex(color);
    if (notify)
        onColorChanged.Raise(color);
}

void ColorPickerUI::Describe(Class<ColorPickerUI>& type)
{
    type.Method("IncreaseIntensity", &ColorPickerUI::IncreaseIntensity);
    type.Method("DecreaseIntensity", &ColorPickerUI::DecreaseIntensity);
    type.Field("sliderRed", &ColorPickerUI::sliderRed);
    type.Field("sliderGreen", &ColorPickerUI::sliderGreen);
    type.Field("sliderBlue", &ColorPickerUI::sliderBlue);
    type.Field("sliderAlpha", &ColorPickerUI::sliderAlpha);
    type.Field("textHex", &ColorPickerUI::textHex);
    type.Field("imagePreview", &ColorPickerUI::imagePreview);
    type.Field("buttonOk", &ColorPickerUI::buttonOk);
    type.Field("buttonCancel", &ColorPickerUI::buttonCancel);
}

void ColorPickerUI::OnInitialize()
{
    for (const Ref<SliderWithInput>& slider : {sliderRed, sliderGreen, sliderBlue, sliderAlpha})
    {
        slider->SetRange(0, 255);
        slider->valueFormat = "0";
        // Refilling the sliders from within their own listener does not loop, because SetValue
        // raises nothing.
        slider->onValueChanged.AddListener(*this, [this](float) {
            color = ReadSliders();
            FillControls();
        });
    }
    textHex->onEndEdit.AddListener(*this, [this](const std::string& text) {
        color = Utils::HexToColor(text);
        FillControls();
    });
    buttonOk->onClick.AddListener(*this, [this] { Close(DialogResult::Ok); });
    buttonCancel->onClick.AddListener(*this, [this] { Close(DialogResult::Cancel); });
    FillControls();
}

void ColorPickerUI::SetColor(const Color& value)
{
    color = value;
    // The colour is stored first because OnInitialize fills the controls from it.
    Initialize();
    FillControls();
}

void ColorPickerUI::FillControls()
{
    const auto fill = [](const Ref<SliderWithInput>& slider, float channel) {
        // Channels become whole steps: 0.25 gives 63.75, shown as 64, which ReadSliders turns into
        // about 0.251.
        slider->SetValue(static_cast<float>(RoundToInt(channel * 255)));
    };
    imagePreview->color = Opaque(color);
    fill(sliderRed, color.r);
    fill(sliderGreen, color.g);
    fill(sliderBlue, color.b);
    fill(sliderAlpha, color.a);
    textHex->SetText(Utils::ColorToHex(color).substr(1));
}

Color ColorPickerUI::ReadSliders() const
{
    return {sliderRed->GetValue() / 255, sliderGreen->GetValue() / 255, sliderBlue->GetValue() / 255,
            sliderAlpha->GetValue() / 255};
}

// Scales red, green and blue but not alpha: at factor 1.1 a red of 200 becomes 220.
void ColorPickerUI::TweakIntensity(float factor)
{
    color = ReadSliders() * Color{factor, factor, factor, 1};
    FillControls();
}
