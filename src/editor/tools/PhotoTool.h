#pragma once

#include "editor/tools/AbstractTool.h"

#include <string>

class Camera;
class Picture;

/// Takes the picture by which players find the map in a list. It lies beside the map's file.
class PhotoTool : public AbstractTool
{
public:
    static constexpr int ICON_WIDTH = 485, ICON_HEIGHT = 300;           // pixels
    static constexpr float DEFAULT_FOV = 60, MIN_FOV = 2, MAX_FOV = 90; // degrees

    static std::string DescriptorIconFilePath();
    static bool DescriptorHasIconFile();

    void Update() override;
    void CaptureIcon();

protected:
    void OnInitialize() override;
    void OnActivate() override;
    void OnDeactivate() override;

private:
    void PlaceFrame() const;
    void ShowFlash() const;

    Ref<Camera> camera;
    Ref<Picture> icon;
    bool armed = false; // maps without a file have no place for a picture
};
