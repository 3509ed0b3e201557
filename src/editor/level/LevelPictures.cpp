/*
 * Lets the user frame the minimap and look at the picture of the scenery camera. In the minimap
 * window, the slider, the centring buttons and the held direction buttons change the shared
 * MinimapCamera directly and then only ask for a redraw. Update carries out that request once at
 * the end of its frame, however many changes came in. The scenery window draws its camera when it
 * is shown, and its button selects that camera in the editor with the translate tool.
 */
#include "editor/level/LevelPictures.h"

#include "editor/MapEditor.h"
#include "editor/objects/MeoCapturePoint.h"
#include "editor/objects/MeoSceneryCamera.h"
#include "editor/tools/MeTools.h"
#include "editor/widgets/Buttons.h"
#include "editor/widgets/Inputs.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Time.h"
#include "engine/ui/RawImage.h"
#include "maps/construction/MinimapCameraExtensions.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/MapEditorTerrain.h"
#include "ui/map/MinimapCamera.h"

#include <utility>

void MinimapSettingsUI::Describe(Class<MinimapSettingsUI>& type)
{
    type.Field("minimapImage", &MinimapSettingsUI::minimapImage);
    type.Field("buttonN", &MinimapSettingsUI::buttonN);
    type.Field("buttonE", &MinimapSettingsUI::buttonE);
    type.Field("buttonS", &MinimapSettingsUI::buttonS);
    type.Field("buttonW", &MinimapSettingsUI::buttonW);
    type.Field("sliderFov", &MinimapSettingsUI::sliderFov);
    type.Field("buttonCenter", &MinimapSettingsUI::buttonCenter);
    type.Field("buttonCenterTerrain", &MinimapSettingsUI::buttonCenterTerrain);
    type.Field("buttonCenterObjects", &MinimapSettingsUI::buttonCenterObjects);
}

void MinimapSettingsUI::OnInitialize()
{
    constexpr float narrowest = 1, widest = 90; // a view of 0 would mean that there is none
    sliderFov->SetRange(narrowest, widest);
    sliderFov->onValueChanged.AddListener(*this, [this](float degrees) {
        MinimapCamera::instance->camera->fieldOfView = degrees;
        Refresh();
    });
    buttonCenter->onClick.AddListener(*this, [this] { Center(true, true); });
    buttonCenterTerrain->onClick.AddListener(*this, [this] { Center(true, false); });
    buttonCenterObjects->onClick.AddListener(*this, [this] { Center(false, true); });
    minimapImage->texture = *MinimapCamera::instance->GetTexture();
    minimapImage->color = {1, 1, 1, 1};
}

void MinimapSettingsUI::OnShow()
{
    sliderFov->SetValue(MinimapCamera::instance->camera->fieldOfView);
    Refresh();
}

// Fit works on the camera alone, so OnShow is used again to bring the slider in line with its
// field of view and to ask for a redraw.
void MinimapSettingsUI::Center(bool onTerrain, bool onObjects)
{
    Fit(onTerrain, onObjects);
    OnShow();
}

void MinimapSettingsUI::Fit(bool onTerrain, bool onObjects)
{
    std::vector<Vector3> places;
    if (onObjects)
        for (const Ref<MeoCapturePoint>& point : MapEditor::FindObjectsToSave<MeoCapturePoint>())
            places.push_back(point->GetTransform().GetPosition());
    // A null ground tells the fitting below to go by the capture points alone.
    const Ref<Terrain> ground =
        onTerrain ? MapEditor::instance->editorTerrain->biomeContainer->GetTerrain() : nullptr;
    // With neither ground nor capture points there is nothing to frame, and the camera keeps its
    // place and zoom.
    if (ground || !places.empty())
        MinimapCameraExtensions::AdjustZoomAndPosition(*MinimapCamera::instance, ground, places);
}

void MinimapSettingsUI::Update()
{
    constexpr float speed = 30; // metres per second
    Vector3 way;
    // The directions of all held buttons are added up, so opposite ones cancel out and leave the
    // camera still.
    for (const auto& [button, direction] : {std::pair{buttonN, Vector3::forward},
                                            {buttonS, -Vector3::forward},
                                            {buttonE, Vector3::right},
                                            {buttonW, -Vector3::right}})
        if (button->IsPressed())
            way += direction;
    if (way != Vector3{})
    {
        Transform& eye = MinimapCamera::instance->camera->GetTransform();
        // Scaling by the frame time keeps the speed the same at any frame rate: a frame of 0.02
        // seconds moves the camera by 30 * 0.02 = 0.6 metres.
        eye.SetPosition(eye.GetPosition() + way * (speed * Time::delta));
        Refresh();
    }
    // Clears the request as it reads it. It stands after the movement, so that a move made in this
    // frame is drawn in this frame.
    if (std::exchange(refresh, false))
        MinimapCamera::instance->Render();
}

void SceneryCameraSettingsUI::Describe(Class<SceneryCameraSettingsUI>& type)
{
    type.Field("previewImage", &SceneryCameraSettingsUI::previewImage);
    type.Field("buttonSelect", &SceneryCameraSettingsUI::buttonSelect);
}

void SceneryCameraSettingsUI::OnInitialize()
{
    buttonSelect->onClick.AddListener(*this, SelectCamera);
}

void SceneryCameraSettingsUI::OnShow()
{
    MeoSceneryCamera& camera = *MapEditor::instance->sceneryCamera;
    previewImage->texture = *camera.renderTexture;
    // Drawn once for each showing. Nothing in this window redraws it while it stays open.
    camera.Render();
}

void SceneryCameraSettingsUI::SelectCamera()
{
    MapEditor& editor = *MapEditor::instance;
    // SelectOnly goes by the camera's selectable object, and the translate tool is set afterwards
    // so that the camera can be moved at once.
    editor.SelectOnly(editor.sceneryCamera->GetSelectableObject());
    MeTools::instance->SetCurrent(MeTools::instance->translateTool);
}
