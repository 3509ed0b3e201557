/*
 * Takes the map's icon with a second camera that stands where the editor's camera stands but sees
 * a narrower angle. While the tool is in hand, a frame on the screen shows what the picture will
 * hold, and it is fitted again each frame because zooming changes the field of view. Photos and
 * zooming need a map that has a file, which is looked up once on activation.
 */
#include "editor/tools/PhotoTool.h"

#include "editor/MapEditor.h"
#include "editor/windows/MapEditorUI.h"
#include "editor/windows/Messages.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Maths.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

namespace
{
constexpr float share = 0.52f; // of the angle that is seen; the rest lies around the frame

GameObject& GetFrame()
{
    return *MapEditor::instance->editorUI->photoFrame;
}
} // namespace

std::string PhotoTool::DescriptorIconFilePath()
{
    return MapEditor::descriptorFilePath + ".png";
}

bool PhotoTool::DescriptorHasIconFile()
{
    // The path is asked for first, since the icon's name is built from it.
    return MapEditor::HasDescriptorFilePath() && std::filesystem::exists(DescriptorIconFilePath());
}

void PhotoTool::OnInitialize()
{
    icon = Picture::Create(ICON_WIDTH, ICON_HEIGHT, 4);
    camera = GetGameObject().AddComponent<Camera>();
    // Stays disabled because it draws only when CaptureIcon calls Render.
    camera->SetEnabled(false);
    camera->cullingMask =
        ~(Layer::Background | Layer::GizmoPart | Layer::Clickable | Layer::Studio | Layer::Ignored); // marks
    camera->target = icon;
}

void PhotoTool::OnActivate()
{
    armed = MapEditor::HasDescriptorFilePath();
    GameObject& frame = GetFrame();
    frame.SetActive(true);
    frame.FindInChildren<Text>(true)->text =
        armed ? "PRESS SPACE TO TAKE PHOTO" : "PLEASE SAVE YOUR MAP BEFORE TAKING PHOTO";
    // The image inside the frame serves as flash and as warning: clear white when a photo can be
    // taken, a half-transparent dark red when not.
    frame.FindInChildren<Image>(true)->CrossFadeColor(armed ? Color{1, 1, 1, 0} : Color{0.5f, 0, 0, 0.4f}, 0,
                                                      true, true);
    PlaceFrame();
}

void PhotoTool::OnDeactivate()
{
    armed = false;
    if (!MapEditor::instance)
        return; // the whole editor goes
    GetFrame().SetActive(false);
    // Takes back the zoom, which was made on the editor's own camera.
    MapEditor::instance->GetCamera().fieldOfView = DEFAULT_FOV;
}

void PhotoTool::Update()
{
    AbstractTool::Update();
    if (armed)
    {
        const MeInput& input = *MeInput::instance;
        if (input.takePhoto)
            CaptureIcon();
        float& view = MapEditor::instance->GetCamera().fieldOfView;
        view = std::clamp(view - input.zoomPhoto, MIN_FOV, MAX_FOV);
    }
    // After the zoom, so that the frame fits this frame's field of view.
    PlaceFrame();
}

/// Around what the picture will show, on every screen.
void PhotoTool::PlaceFrame() const
{
    const Camera& eye = MapEditor::instance->GetCamera();
    // Sizes on the screen go with the tangent of the angle, not with the angle itself. At 60
    // degrees, half is 30 and the picture's half 15.6, so height is 0.279 / 0.577 / 2 = 0.242,
    // measured from the middle as a share of the screen. Width follows from the picture's shape
    // and the screen's: 0.242 * 485 / 300 / 1.78 = 0.22 at 16:9.
    const float half = eye.fieldOfView / degreesPerRadian / 2,
                height = std::tan(half * share) / std::tan(half) / 2,
                width = height * ICON_WIDTH / ICON_HEIGHT / eye.GetAspect();
    RectOf(*GetFrame().FindInChildren<Image>(true))
        .SetAnchors({0.5f - width, 0.5f - height}, {0.5f + width, 0.5f + height});
}

void PhotoTool::CaptureIcon()
try
{
    const Camera& eye = MapEditor::instance->GetCamera();
    const Transform& place = eye.GetTransform();
    GetTransform().SetPositionAndRotation(place.GetPosition(), place.GetRotation());
    // Must use the same share as PlaceFrame, or the picture won't match the frame: 60 degrees
    // become 31.2.
    camera->fieldOfView = eye.fieldOfView * share;
    camera->Render();
    // If this throws, the flash and the message are skipped and the handler below shows the error
    // instead.
    icon->Save(DescriptorIconFilePath());
    ShowFlash();
    SystemMessagesUI::ShowMessage("Map icon was saved");
}
catch (const std::exception& error)
{
    MessageUI::ShowError("An error occurred while trying to save the map icon.", error);
}

void PhotoTool::ShowFlash() const
{
    constexpr float seconds = 0.2f;
    GameObject& frame = GetFrame();
    frame.FindInChildren<AudioSource>(true)->Play();
    Image& flash = *frame.FindInChildren<Image>(true);
    // Jumps to full white at once, then fades out over 0.2 seconds.
    flash.CrossFadeAlpha(1, 0, true);
    flash.CrossFadeAlpha(0, seconds, true);
}
