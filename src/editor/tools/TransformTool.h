#pragma once

#include "editor/selection/SelectableObject.h"
#include "editor/tools/AbstractTool.h"
#include "editor/undo/UndoableAction.h"
#include "engine/math/Quaternion.h"

#include <memory>

class TransformGizmo;

/// Shows handles at what is chosen, and does to all of it what is done to them. Each pull is one step to take
/// back.
class TransformTool : public AbstractTool, public IShowPropertiesSidebarUI
{
public:
    enum class State
    {
        WaitForSelection,
        WaitForPart,
        Transform
    };

    void Update() override;

protected:
    void OnInitialize() override;
    void OnActivate() override;
    void OnDeactivate() override;
    void OnSelectionChanged() override;

    virtual EditorAction GetAction() const = 0;
    virtual TransformGizmo& CreateGizmo() = 0;
    virtual Quaternion OrientGizmo() const; // the world's axes, or those of the only object
    virtual std::unique_ptr<UndoableAction> CreateUndoableAction() const = 0;
    virtual void StartTransform() = 0;
    virtual bool IsGizmoMoved() const = 0; // since then, or since the last change
    virtual void ModifyTransform() = 0;

    static Vector3 SnapToGrid(const Vector3& p); // if that is wanted
    Quaternion RotationOfSelection() const;

    Ref<TransformGizmo> gizmo;

private:
    bool TryToStart();
    void EndTransform();

    State state = State::WaitForSelection;
    std::unique_ptr<UndoableAction> undoAction;
    bool transformed = false, reorient = false, reselect = false;
};
