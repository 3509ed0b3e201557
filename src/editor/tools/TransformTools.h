/*
 * Lets the user move, turn or scale the chosen objects with a gizmo, through three tools that fill
 * in the same hooks of TransformTool. The hooks name the editor action, provide the gizmo and the
 * undoable action, begin the transform, tell whether the gizmo has moved and apply the change.
 * Each tool has a vector for starting values: positions, poses or scales.
 */
#pragma once

#include "editor/tools/TransformTool.h"

#include <optional>

class TranslateTool : public TransformTool
{
protected:
    EditorAction GetAction() const override { return EditorAction::Translate; }
    TransformGizmo& CreateGizmo() override;
    std::unique_ptr<UndoableAction> CreateUndoableAction() const override;
    void StartTransform() override;
    bool IsGizmoMoved() const override;
    void ModifyTransform() override;

private:
    void Drag();
    void FollowGround(); // things keep their height above it
    bool IsFollowingGround() const;

    std::vector<Vector3> initialPositions;
    // An empty entry differs from a height of 0, which means resting right on the ground.
    std::vector<std::optional<float>> heightAboveGround; // none: there is no ground below
    Vector3 initialGizmoPosition, lastGizmoPosition;
    Vector3 accumulatedTranslation; // not snapped, so that slow motion adds up
};

class RotateTool : public TransformTool
{
protected:
    EditorAction GetAction() const override { return EditorAction::Rotate; }
    TransformGizmo& CreateGizmo() override;
    std::unique_ptr<UndoableAction> CreateUndoableAction() const override;
    void StartTransform() override;
    bool IsGizmoMoved() const override;
    void ModifyTransform() override;

private:
    // Holds the position too, because objects that turn around a common middle also change place.
    struct Pose
    {
        Vector3 position;
        Quaternion rotation;
    };
    std::vector<Pose> initialPoses;
};

class ScaleTool : public TransformTool
{
protected:
    EditorAction GetAction() const override { return EditorAction::Scale; }
    TransformGizmo& CreateGizmo() override;
    Quaternion OrientGizmo() const override { return RotationOfSelection(); } // sizes are the object's own
    std::unique_ptr<UndoableAction> CreateUndoableAction() const override;
    void StartTransform() override;
    bool IsGizmoMoved() const override;
    void ModifyTransform() override;

private:
    std::vector<Vector3> initialScales;
};
