/*
 * Declares a colour widget and the dialog it opens. The widget keeps its own colour, and the
 * dialog works on a separate one until it is confirmed, so cancelling leaves the widget as it was.
 */
#pragma once

#include "editor/windows/ChoiceWindow.h"
#include "engine/math/Color.h"
#include "engine/scene/Event.h"

class ColorPickerUI;
class Image;
class InputWithText;
class SliderWithInput;

/// Shows a colour, and opens the dialog in which it can be mixed.
class ColorPicker : public Behaviour
{
public:
    static void Describe(Class<ColorPicker>& type);

    void Start() override;

    void SetDescription(const std::string& text) const;
    // Raises no event, unlike a colour confirmed in the dialog.
    void SetColor(const Color& color) { InternalSetColor(color, false); }
    const Color& GetColor() const { return selectedColor; }

    Event<Color> onColorChanged;
    Ref<Text> textDescription, textColorValue;
    Ref<Image> imagePreview;
    Ref<Button> buttonPick;

private:
    void Pick();
    void InternalSetColor(const Color& color, bool notify);

    Color selectedColor;
};

/// The dialog for all colours.
class ColorPickerUI : public ChoiceWindow
{
public:
    static void Describe(Class<ColorPickerUI>& type);

    void SetColor(const Color& value);
    const Color& GetColor() const { return color; }

    // The two steps do not cancel out: 200 becomes 220, then 198.
    void IncreaseIntensity() { TweakIntensity(1.1f); }
    void DecreaseIntensity() { TweakIntensity(0.9f); }

    Ref<SliderWithInput> sliderRed, sliderGreen, sliderBlue, sliderAlpha;
    Ref<InputWithText> textHex;
    Ref<Image> imagePreview;
    Ref<Button> buttonOk, buttonCancel;

protected:
    void OnInitialize() override;

private:
    void FillControls();
    Color ReadSliders() const;
    void TweakIntensity(float factor);

    // Opaque magenta, until SetColor or the controls give another.
    Color color{1, 0, 1, 1};
};
