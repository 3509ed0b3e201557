/*
 * The tools that move, turn and scale the selection. Each remembers the objects' values when a
 * pull starts and computes new ones from these rather than from the last frame, so rounding and
 * snapping don't add up. The remembered lists run parallel to the selection's objects;
 * TransformTool ends the pull when the selection changes, which keeps the indices valid.
 */
#include "editor/tools/TransformTools.h"

#include "editor/MapEditor.h"
#include "editor/gizmos/MeGizmos.h"
#include "editor/undo/RestoreAction.h"
#include "engine/scene/Instantiate.h"
#include "maps/ground/MapEditorTerrain.h"

#include <algorithm>

TransformGizmo& TranslateTool::CreateGizmo()
{
    return Instantiate(*MeGizmos::instance->translateGizmoPrefab, {.parent = &GetTransform()});
}

std::unique_ptr<UndoableAction> TranslateTool::CreateUndoableAction() const
{
    return std::make_unique<RestorePositionAction>(selection);
}

bool TranslateTool::IsFollowingGround() const
{
    return static_cast<TranslateGizmo&>(*gizmo).IsFollowingGround();
}

void TranslateTool::StartTransform()
{
    initialGizmoPosition = lastGizmoPosition = gizmo->GetTransform().GetPosition();
    accumulatedTranslation = {};
    initialPositions.clear();
    heightAboveGround.clear();
    for (const Ref<SelectableObject>& object : selection.GetObjects())
    {
        const Vector3 place = object->GetTransform().GetPosition();
        initialPositions.push_back(place);
        // Measured once at the start, so that objects keep their height over hills and hollows
        // during the whole pull.
        if (IsFollowingGround())
            heightAboveGround.push_back(MapEditor::instance->editorTerrain->HeightAboveGroundOrWater(place));
    }
}

bool TranslateTool::IsGizmoMoved() const
{
    return gizmo->GetTransform().GetPosition() != lastGizmoPosition;
}

void TranslateTool::ModifyTransform()
{
    // Adds the raw movement since the last change. Drag snaps only a copy of this sum, so small
    // movements aren't lost there: with a grid of 1, 0.4 gives no step, but 0.4 twice makes 0.8
    // and so one step.
    accumulatedTranslation += gizmo->GetTransform().GetPosition() - lastGizmoPosition;
    IsFollowingGround() ? FollowGround() : Drag();
    // Puts the gizmo on the grid too, so that it stays with the objects.
    gizmo->GetTransform().SetPosition(SnapToGrid(initialGizmoPosition) + SnapToGrid(accumulatedTranslation));
    // Read after the correction above, or IsGizmoMoved would take that for a pull by the user.
    lastGizmoPosition = gizmo->GetTransform().GetPosition();
}

void TranslateTool::Drag()
{
    const Vector3 offset = SnapToGrid(accumulatedTranslation);
    // Start and offset are snapped separately, so all objects move by the same whole steps.
    for (std::size_t i = 0; i < initialPositions.size(); ++i)
        selection.GetObjects()[i]->GetTransform().SetPosition(SnapToGrid(initialPositions[i]) + offset);
}

void TranslateTool::FollowGround()
{
    const MapEditorTerrain& terrain = *MapEditor::instance->editorTerrain;
    accumulatedTranslation = SnapToGrid(accumulatedTranslation);
    for (std::size_t i = 0; i < initialPositions.size(); ++i)
    {
        // The modifier sets objects right onto the ground or water; otherwise they keep the height
        // they had at the start.
        const std::optional<float> height =
            MeInput::instance->snapToGroundModifier ? 0 : heightAboveGround[i];
        const Vector3 place = SnapToGrid(initialPositions[i]) + accumulatedTranslation;
        const std::optional<float> ground = terrain.TerrainElevation(place);
        // Where either value is missing, such as beyond the terrain, the object stays where it
        // last was.
        if (height && ground)
            selection.GetObjects()[i]->GetTransform().SetPosition(
                SnapToGrid({place.x, std::max(*ground, terrain.GetWaterLevel()) + *height, place.z}));
    }
}

TransformGizmo& RotateTool::CreateGizmo()
{
    return Instantiate(*MeGizmos::instance->rotateGizmoPrefab, {.parent = &GetTransform()});
}

std::unique_ptr<UndoableAction> RotateTool::CreateUndoableAction() const
{
    return std::make_unique<RestoreRotationAction>(selection);
}

void RotateTool::StartTransform()
{
    // The gizmo's rotation has to count from the start of the pull, since it is applied to the
    // poses stored here.
    static_cast<RotateGizmo&>(*gizmo).Reset();
    initialPoses.clear();
    for (const Ref<SelectableObject>& object : selection.GetObjects())
        initialPoses.push_back({object->GetTransform().GetPosition(), object->GetTransform().GetRotation()});
}

bool RotateTool::IsGizmoMoved() const
{
    // Compares with the start of the pull, not with the last change as TranslateTool does.
    return static_cast<RotateGizmo&>(*gizmo).accumulatedRotation != Quaternion();
}

void RotateTool::ModifyTransform()
{
    const Quaternion turn = static_cast<RotateGizmo&>(*gizmo).accumulatedRotation;
    const Vector3 middle = gizmo->GetTransform().GetPosition();
    // Turns each object's offset from the gizmo as well as the object itself, so the group moves
    // as one body: an object 2 metres from the middle stays 2 metres away. Normalize keeps
    // rounding errors out of the rotation's length.
    for (std::size_t i = 0; i < initialPoses.size(); ++i)
        selection.GetObjects()[i]->GetTransform().SetPositionAndRotation(
            middle + turn * (initialPoses[i].position - middle), Normalize(turn * initialPoses[i].rotation));
}

TransformGizmo& ScaleTool::CreateGizmo()
{
    return Instantiate(*MeGizmos::instance->scaleGizmoPrefab, {.parent = &GetTransform()});
}

std::unique_ptr<UndoableAction> ScaleTool::CreateUndoableAction() const
{
    return std::make_unique<RestoreScaleAction>(selection);
}

void ScaleTool::StartTransform()
{
    static_cast<ScaleGizmo&>(*gizmo).Reset();
    initialScales.clear();
    for (const Ref<SelectableObject>& object : selection.GetObjects())
        initialScales.push_back(object->GetTransform().GetLocalScale());
}

bool ScaleTool::IsGizmoMoved() const
{
    return static_cast<ScaleGizmo&>(*gizmo).deltaScale != Vector3();
}

void ScaleTool::ModifyTransform()
{
    // Growth is added, not multiplied: with 1 on an axis, scales of 2 and 0.5 become 3 and 1.5.
    // With the modifier held, scales snap to the same grid size as positions.
    const Vector3 growth = SnapToGrid(static_cast<ScaleGizmo&>(*gizmo).deltaScale);
    for (std::size_t i = 0; i < initialScales.size(); ++i)
        selection.GetObjects()[i]->GetTransform().SetLocalScale(SnapToGrid(initialScales[i]) + growth);
}
