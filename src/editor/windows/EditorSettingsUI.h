/*
 * Declares the settings window, whose sliders hold pending values until OK passes them to
 * MapEditor.
 */
#pragma once

#include "editor/windows/WindowBase.h"

class SliderWithInput;

class EditorSettingsUI : public WindowBase
{
public:
    static void Describe(Class<EditorSettingsUI>& type);

    Ref<SliderWithInput> sliderGridSize, sliderAutosaveInterval; // metres, minutes
    Ref<Button> buttonOk, buttonCancel;

protected:
    void OnInitialize() override;
    void OnShow() override;
};
