#pragma once

#include "editor/gizmos/SelectableGizmoPart.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"

class Material;
class MeshRenderer;

/// Turns what the mouse does into a change of its gizmo, along or about one axis.
class TransformGizmoPart : public SelectableGizmoPart
{
public:
    static void Describe(Class<TransformGizmoPart>& type);

    void Awake() override;
    void Update() override;
    void OnInteractableChanged() override;
    void Select() override;
    void Deselect() override;

    Vector3 forward; // its axis, as the gizmo sees it
    Ref<Material> selectionMaterial, disabledMaterial;

protected:
    virtual void UpdateTransform() = 0;
    Vector3 Forward() const; // in the world
    void SetMaterial(const Ref<Material>& material);

    /// How far the mouse has gone along the axis as it lies on the screen.
    float GetMotion() const;
    void AimAlong(const Vector3& from, const Vector3& to);

private:
    Vector2 cursorSensitivity; // the direction on the screen, of length 1
    Ref<Material> initialMaterial;
    std::vector<Ref<MeshRenderer>> renderers;
};

class TranslateGizmoPart : public TransformGizmoPart
{
public:
    static void Describe(Class<TranslateGizmoPart>&) {}

    void Select() override;
    void UpdateTransform() override;
};

class ScaleGizmoPart : public TransformGizmoPart
{
public:
    static void Describe(Class<ScaleGizmoPart>&) {}

    void Select() override;
    void UpdateTransform() override;
};

class RotateGizmoPart : public TransformGizmoPart
{
public:
    static void Describe(Class<RotateGizmoPart>&) {}

    void Select() override;
    void UpdateTransform() override;

private:
    Vector3 rotationAxis; // in the world, when the drag began
};

/// Puts the gizmo wherever the cursor meets ground or water.
class FollowGroundGizmoPart : public TransformGizmoPart
{
public:
    static void Describe(Class<FollowGroundGizmoPart>&) {}

    void UpdateTransform() override;
};
