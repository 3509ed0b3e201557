#pragma once

#include "editor/windows/WindowBase.h"

class ExtendedButton;
class RawImage;
class SliderWithInput;

/// What the small map shows. Buttons move it for as long as they are held.
class MinimapSettingsUI : public WindowBase
{
public:
    static void Describe(Class<MinimapSettingsUI>& type);

    void Update() override;
    void Refresh() { refresh = true; }
    static void Fit(bool onTerrain, bool onObjects); // so that all of them are seen

    Ref<RawImage> minimapImage;
    Ref<ExtendedButton> buttonN, buttonE, buttonS, buttonW;
    Ref<SliderWithInput> sliderFov; // degrees
    Ref<Button> buttonCenter, buttonCenterTerrain, buttonCenterObjects;

protected:
    void OnInitialize() override;
    void OnShow() override;

private:
    void Center(bool onTerrain, bool onObjects);

    bool refresh = false; // drawn once a frame at most
};

/// What is seen before anybody has entered the battle.
class SceneryCameraSettingsUI : public WindowBase
{
public:
    static void Describe(Class<SceneryCameraSettingsUI>& type);

    static void SelectCamera();

    Ref<RawImage> previewImage;
    Ref<Button> buttonSelect;

protected:
    void OnInitialize() override;
    void OnShow() override;
};
