/*
 * Turns keys and mouse into flags and axes once a frame, for the rest of the editor to read.
 * Update first finds out whether the pointer is over the interface and whether a widget has the
 * focus, because the Read methods decide by these two: mouse buttons go by the former, commands
 * mostly by the latter. The methods at the end carry the cursor into the scene through the camera
 * that MapEditor has selected.
 */
#include "editor/MeInput.h"

#include "editor/MapEditor.h"
#include "engine/input/Input.h"
#include "engine/input/KeyCode.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Selectable.h"
#include "game/GameManager.h"
#include "player/keys/TamberInput.h"

#include <cmath>

namespace
{
constexpr int leftButton = 0, rightButton = 1;

Vector2 ReadMouse()
{
    return {Input::GetAxisRaw("Mouse X"), Input::GetAxisRaw("Mouse Y")};
}

/// Of two keys for opposite ways the first one counts.
float ReadWay(KeyCode key, float value, KeyCode opposite)
{
    return Input::GetKey(key) ? value : Input::GetKey(opposite) ? -value : 0;
}
} // namespace

void MeInput::Update()
{
    const Ref<GameObject> selected = Pointers::GetSelected();
    mouseOverUI = Pointers::IsOverCanvas();
    uiFocused = selected && selected->FindComponent<Selectable>();
    ReadCamera();
    ReadDrag();
    ReadModifiers();
    ReadCommands();
    dragCursorOnUI = mouseOverUI && Input::GetMouseButton(leftButton);
    clickOnUI = mouseOverUI && Input::GetMouseButtonDown(leftButton);
    // Only a new click changes the answer; between clicks the last one stands. Both flags can't be
    // set at once, as one needs the pointer off the canvas and the other on it.
    if (clickInScene || clickOnUI)
        wasLastClickInScene = clickInScene;
    if (!uiFocused && TamberInput::GetButtonDown(KeyBinds::Goggles))
        GameManager::ToggleNightVision();
}

void MeInput::ReadCamera()
{
    rotateCamera = !mouseOverUI && Input::GetMouseButton(rightButton);
    // Without the button the axis keeps its last value, so it counts only together with
    // rotateCamera.
    if (rotateCamera)
        rotateCameraAxis = ReadMouse();
    moveCamera = !uiFocused;
    cameraSpeed = uiFocused                             ? CameraSpeed::Normal
                  : Input::GetKey(KeyCode::LeftShift)   ? CameraSpeed::Fast
                  : Input::GetKey(KeyCode::LeftControl) ? CameraSpeed::Slow
                                                        : CameraSpeed::Normal;
    // Filled even while a widget has the focus; moveCamera tells whether it counts. W and D
    // together give (1, 0, 1), which MoveCameraDirection normalizes, so that slanting ways aren't
    // faster.
    moveCameraDirection = {ReadWay(KeyCode::A, -1, KeyCode::D), ReadWay(KeyCode::E, 1, KeyCode::Q),
                           ReadWay(KeyCode::W, 1, KeyCode::S)};
}

/// What began in the scene goes on over windows.
void MeInput::ReadDrag()
{
    clickInScene = !mouseOverUI && Input::GetMouseButtonDown(leftButton);
    // Over a window the button can only continue or end a drag, not begin one.
    if (!mouseOverUI || dragObjectInScene)
        dragObjectInScene = Input::GetMouseButton(leftButton);
    if (dragObjectInScene)
        dragObjectInSceneAxis = ReadMouse();
}

void MeInput::ReadModifiers()
{
    snapToGridModifier = multiPlaceModifier = Input::GetKey(KeyCode::LeftShift);
    snapToGroundModifier = addToSelectionModifier = lowerTerrainModifier = sampleTerrainModifier =
        Input::GetKey(KeyCode::LeftControl);
}

void MeInput::ReadCommands()
{
    const auto isCombined = [&](KeyCode key) {
        // Ctrl may be held, but the other key counts only in the frame it goes down: holding
        // Ctrl+Z takes back one step.
        return !uiFocused && Input::GetKey(KeyCode::LeftControl) && Input::GetKeyDown(key);
    };
    deleteSelectedObjects = !uiFocused && Input::GetKeyDown(KeyCode::Delete);
    undoAction = isCombined(KeyCode::Z);
    redoAction = isCombined(KeyCode::Y);
    copySelection = isCombined(KeyCode::C);
    cutSelection = isCombined(KeyCode::X);
    paste = isCombined(KeyCode::V);
    duplicateSelection = isCombined(KeyCode::B);
    takePhoto = !uiFocused && Input::GetKeyDown(KeyCode::Space);
    zoomPhoto = mouseOverUI ? 0 : Input::mouseScrollDelta.y;
    // Works while a widget has the focus, unlike the commands above; MapEditor::QuickSave takes
    // the focus away first, so that typed text is saved too.
    quickSave = Input::GetKey(KeyCode::LeftControl) && Input::GetKeyDown(KeyCode::S);
}

float MeInput::MoveCameraSpeed() const
{
    return cameraSpeed == CameraSpeed::Slow   ? MOVE_CAMERA_SPEED_SLOW
           : cameraSpeed == CameraSpeed::Fast ? MOVE_CAMERA_SPEED_FAST
                                              : MOVE_CAMERA_SPEED_NORMAL;
}

bool MeInput::IsFocusOnUI(const Selectable& widget) const
{
    return mouseOverUI || widget.IsSelected();
}

Ray MeInput::CursorToSceneRay() const
{
    return MapEditor::instance->GetCamera().ScreenPointToRay(Input::mousePosition);
}

EndlessPlane MeInput::CameraFacingPlane(const Vector3& inPoint) const
{
    // The normal runs from the point to the camera, so the point mustn't be the camera's own
    // position.
    return EndlessPlane::Through(inPoint,
                                 MapEditor::instance->GetCamera().GetTransform().GetPosition() - inPoint);
}

Vector3 MeInput::ProjectCursorToPlane(const Vector3& normal, const Vector3& inPlane) const
{
    const Ray ray = CursorToSceneRay();
    float distance;
    EndlessPlane::Through(inPlane, normal).Raycast(ray, distance);
    // A plane behind the eye is met at a negative distance: -5 becomes a point 5 metres in front,
    // which then isn't on the plane.
    return ray.GetPoint(std::abs(distance));
}
