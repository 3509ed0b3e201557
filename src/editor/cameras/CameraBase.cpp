/*
 * Moves the editor's view and keeps two extra cameras in step with it, one for gizmo parts and one
 * for previews. CameraBase sets these up in Start and copies size and field of view to them on
 * each Update; the flying and the orthographic camera call both before their own work. Each of the
 * two adds up the mouse movement of a drag and applies the sum to the value held when the drag
 * began.
 */
#include "editor/cameras/CameraBase.h"

#include "editor/MapEditor.h"
#include "editor/cameras/PreviewEffect.h"
#include "editor/objects/MeoSceneryCamera.h"
#include "editor/tools/MeTools.h"
#include "editor/tools/PlaceTool.h"
#include "engine/render/Camera.h"
#include "engine/render/Outline.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>

Camera& CameraBase::GetCamera() const
{
    return GetComponent<Camera>();
}

void CameraBase::Start()
{
    gizmoCamera = AddCamera("Gizmo Camera", Layer::GizmoPart);
    // Clearing only the depth leaves the scene's picture in place and draws the gizmo parts over
    // it, however deep in the scene they are.
    gizmoCamera->clear = ClearMode::Depth;
    previewCamera = AddCamera("Preview Camera", Layer::Clickable);
    previewCamera->SetEnabled(false);
    previewCamera->clear = ClearMode::Color;
    previewCamera->backgroundColor = {0, 0, 0, 0};
    OutlineEffect& outlines = GetGameObject().AddComponent<OutlineEffect>();
    outlines.lineThickness = 1.92f;
    outlines.fillAmount = 0.19f;
    // Named with its class so that the derived Update doesn't run: a flying camera has no angles
    // yet at this point.
    CameraBase::Update();
}

/// Sees one layer, which this one no longer does.
Camera& CameraBase::AddCamera(const char* name, Layer layer)
{
    Camera& camera = GetCamera();
    camera.cullingMask = camera.cullingMask & ~layer;
    // Made as a child, so it follows every move and turn. The lens is copied once here; later
    // changes of size or field of view arrive through Update.
    Camera& added = GameObject::Create(name, &GetTransform()).AddComponent<Camera>();
    added.fieldOfView = camera.fieldOfView;
    added.nearClipPlane = camera.nearClipPlane;
    added.farClipPlane = camera.farClipPlane;
    added.orthographic = camera.orthographic;
    added.cullingMask = layer;
    added.depth = camera.depth + 1;
    added.shadowRange = 0;
    return added;
}

void CameraBase::Update()
{
    gizmoCamera->orthographicSize = previewCamera->orthographicSize = GetCamera().orthographicSize;
    gizmoCamera->fieldOfView = previewCamera->fieldOfView = GetCamera().fieldOfView;
    ShowPreviews(MeTools::instance->IsCurrent<PlaceTool>());
}

/// Only while there are any, for it costs a whole picture.
void CameraBase::ShowPreviews(bool value)
{
    // The effect is made on first need and afterwards only switched on and off.
    if (value && !previews)
    {
        previews = GetGameObject().AddComponent<PreviewEffect>();
        previews->previewCamera = previewCamera;
    }
    if (previews)
        previews->SetEnabled(value);
}

namespace
{
/// From -180 to 180.
float RollOver(float degrees)
{
    // 270 becomes -90, and -90 first becomes 270 and then -90 again. 180 itself comes out as -180.
    degrees -= 360 * std::floor(degrees / 360);
    return degrees >= 180 ? degrees - 360 : degrees;
}
} // namespace

Vector3 FlyingCamera::LimitCameraAngles(const Vector3& angles)
{
    // Rolled over before clamping: a pitch of 350 means -10, but clamped directly it would become
    // 90. Roll is dropped.
    return {std::clamp(RollOver(angles.x), -90.0f, 90.0f), RollOver(angles.y), 0};
}

void FlyingCamera::Start()
{
    CameraBase::Start();
    // Opening the same file again resumes the view that OnDestroy of the earlier camera stored.
    if (MapEditor::HasDescriptorFilePath() && MapEditor::descriptorFilePath == last.file)
        return GoTo(last.position, last.position + last.forward);
    const Transform& first = MapEditor::instance->sceneryCamera->GetTransform();
    constexpr float before = 8; // metres, or its mark would hide everything
    // The camera stands 8 metres ahead of the scenery camera and looks at a point 16 metres ahead,
    // thus in the same direction.
    GoTo(first.GetPosition() + first.GetForward() * before,
         first.GetPosition() + first.GetForward() * 2 * before);
}

void FlyingCamera::OnDestroy()
{
    last = {MapEditor::descriptorFilePath, GetTransform().GetPosition(), GetTransform().GetForward()};
}

void FlyingCamera::GoTo(const Vector3& position, const Vector3& target)
{
    GetTransform().SetPosition(position);
    GetTransform().LookAt(target);
    // Read back from the transform, since RotateCamera sets the rotation from angles every frame
    // and would otherwise undo the new view.
    angles = initialAngles = LimitCameraAngles(GetTransform().GetRotation().GetEuler());
    accumulatedInput = {};
}

void FlyingCamera::Update()
{
    CameraBase::Update();
    // Turned before it is moved, so that the movement follows the new direction.
    RotateCamera();
    MoveCamera();
}

void FlyingCamera::RotateCamera()
{
    const MeInput& input = *MeInput::instance;
    if (input.rotateCamera)
    {
        accumulatedInput += {-input.rotateCameraAxis.y, input.rotateCameraAxis.x, 0};
        angles = LimitCameraAngles(initialAngles + accumulatedInput * MeInput::ROTATE_CAMERA_SENSITIVITY);
    }
    else
    {
        accumulatedInput = {};
        // While no drag is on, the starting point follows the current angles, ready for the next
        // drag.
        initialAngles = angles;
    }
    GetTransform().SetRotation(Quaternion::Euler(angles));
}

void FlyingCamera::MoveCamera() const
{
    const MeInput& input = *MeInput::instance;
    if (input.moveCamera)
        GetTransform().SetPosition(GetTransform().GetPosition() +
                                   GetTransform().GetRotation() * input.MoveCameraDirection() *
                                       (input.MoveCameraSpeed() * Time::delta));
}

void OrthographicCamera::Describe(Class<OrthographicCamera>& type)
{
    type.Field("zoomToSizeCurve", &OrthographicCamera::zoomToSizeCurve);
}

float OrthographicCamera::ConvertZoomToSize(float value) const
{
    return std::clamp(zoomToSizeCurve.Evaluate(Clamp01(value)) * MAX_SIZE, MIN_SIZE, MAX_SIZE);
}

// Searches 99 equal steps of zoom for the one whose sizes enclose the given size, and returns its
// middle, which is off by at most half a step, about 0.005. It relies on a curve that rises with
// zoom. A size outside the curve, or equal to the one at zoom 0, gives 0.5.
float OrthographicCamera::ConvertSizeToZoom(float size) const
{
    constexpr int steps = 99;
    for (int i = 0; i < steps; ++i)
    {
        const float from = static_cast<float>(i) / steps, to = static_cast<float>(i + 1) / steps;
        if (ConvertZoomToSize(from) < size && size <= ConvertZoomToSize(to))
            return (from + to) / 2;
    }
    return 0.5f;
}

void OrthographicCamera::Start()
{
    CameraBase::Start();
    // Taken from the camera's present size, or the first Update would jump to another one.
    zoom = ConvertSizeToZoom(GetCamera().orthographicSize);
}

void OrthographicCamera::Update()
{
    CameraBase::Update();
    const MeInput& input = *MeInput::instance;
    if (input.rotateCamera)
    {
        accumulatedInput += input.rotateCameraAxis.x;
        // The sum itself isn't limited: from 0.8, a drag worth 0.5 stops at 1, and 0.3 of it must
        // be taken back before the zoom changes again.
        zoom = Clamp01(initialZoom + accumulatedInput * MeInput::ZOOM_CAMERA_SENSITIVITY);
    }
    else
    {
        accumulatedInput = 0;
        initialZoom = zoom;
    }
    GetCamera().orthographicSize = ConvertZoomToSize(zoom);
    Vector3 way = input.MoveCameraDirection();
    // Keeps the camera at its height; unlike in FlyingCamera, the direction is along the world's
    // axes.
    way.y = 0;
    if (input.moveCamera)
        GetTransform().SetPosition(GetTransform().GetPosition() +
                                   way * (input.MoveCameraSpeed() * Time::delta));
}
