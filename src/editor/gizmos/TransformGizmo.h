#pragma once

#include "editor/gizmos/AbstractGizmo.h"
#include "engine/math/Quaternion.h"

/// Handles that a tool shows at what is chosen. They follow the mouse, and the tool follows them.
class TransformGizmo : public AbstractGizmo
{
public:
    /// Grows with the distance to the eye, so that things move as far on the screen as the cursor.
    float InputSensitivity() const;
};

class TranslateGizmo : public TransformGizmo
{
public:
    bool IsFollowingGround() const;
};

class RotateGizmo : public TransformGizmo
{
public:
    void Reset() { accumulatedRotation = {}; }

    Quaternion accumulatedRotation; // since the drag began
};

class ScaleGizmo : public TransformGizmo
{
public:
    void Reset() { deltaScale = {}; }

    Vector3 deltaScale; // since the drag began
};
