/*
 * Drives the handles through three states: wait for a selection, wait for a part to be grabbed,
 * transform. Update may pass through several of them in one frame. Derived tools remember the
 * initial values in StartTransform and change the objects in ModifyTransform. Events only set
 * reorient and reselect, which Update and TryToStart act on later.
 */
#include "editor/tools/TransformTool.h"

#include "editor/MapEditor.h"
#include "editor/gizmos/TransformGizmo.h"
#include "editor/tools/MeTools.h"
#include "engine/scene/Transform.h"

#include <cmath>
#include <utility>

void TransformTool::OnInitialize()
{
    gizmo = CreateGizmo();
    MeTools::instance->onOrientationChanged.AddListener(*this, [this] { reorient = true; });
}

void TransformTool::OnActivate()
{
    state = State::WaitForSelection;
    reorient = true;
}

void TransformTool::OnDeactivate()
{
    if (gizmo)
        gizmo->Deactivate();
    // A pull that is cut short by a change of tool still becomes a step to undo.
    EndTransform();
}

void TransformTool::OnSelectionChanged()
{
    reorient = reselect = true;
    AbstractTool::OnSelectionChanged();
}

void TransformTool::Update()
{
    AbstractTool::Update();
    gizmo->SetInteractable(!selection.IsActionDisabled(GetAction()));
    if (state == State::WaitForSelection)
    {
        if (!selection.Any())
            return gizmo->Deactivate();
        if (!gizmo->IsActive())
            gizmo->Activate();
        reselect = false;
        state = State::WaitForPart;
    }
    if (state == State::WaitForPart && !TryToStart())
        return;
    // A new selection ends the pull before ModifyTransform can run, because the remembered values
    // belong to the old objects.
    if (!gizmo->HasSelectedPart() || reselect)
    {
        EndTransform();
        state = State::WaitForSelection;
    }
    else if (transformed |= IsGizmoMoved())
        ModifyTransform();
}

bool TransformTool::TryToStart()
{
    if (reselect)
    {
        state = State::WaitForSelection;
        return false;
    }
    // Only done while waiting; during a pull the gizmo's position is left to the derived tool.
    gizmo->GetTransform().SetPosition(selection.GetPivot());
    if (std::exchange(reorient, false))
        gizmo->GetTransform().SetRotation(OrientGizmo());
    if (!gizmo->HasSelectedPart())
        return false;
    StartTransform();
    // Made before the first ModifyTransform, while the objects still stand as undo has to restore
    // them.
    undoAction = CreateUndoableAction();
    transformed = false;
    state = State::Transform;
    return true;
}

void TransformTool::EndTransform()
{
    // The exchange empties undoAction, so a second call adds nothing. An action is dropped if the
    // gizmo never moved, so merely clicking a handle leaves no step.
    if (std::unique_ptr<UndoableAction> action = std::exchange(undoAction, nullptr); action && transformed)
        MapEditor::instance->AddUndoableAction(std::move(action));
}

Vector3 TransformTool::SnapToGrid(const Vector3& p)
{
    if (!MeInput::instance->snapToGridModifier)
        return p;
    const float size = MapEditor::instance->GetGridSize();
    // Rounds each axis to the nearest multiple of the grid size: with 0.5, 1.3 becomes 2.6, then
    // 3, then 1.5.
    return Vector3{std::nearbyint(p.x / size), std::nearbyint(p.y / size), std::nearbyint(p.z / size)} * size;
}

Quaternion TransformTool::RotationOfSelection() const
{
    // Several objects have no common rotation, so they get the world's axes.
    return selection.GetLength() == 1 ? selection.GetObjects()[0]->GetTransform().GetRotation()
                                      : Quaternion();
}

Quaternion TransformTool::OrientGizmo() const
{
    return MeTools::instance->GetOrientation() == MeTools::Orientation::Global ? Quaternion()
                                                                               : RotationOfSelection();
}
