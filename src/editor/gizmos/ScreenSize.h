#pragma once

#include "editor/objects/IAllowInPrefabRenderer.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

// What keeps handles and lines the same size on the screen, wherever they are.

class ScaleWithDistance : public Behaviour
{
public:
    static constexpr float VIEWPORT_VERTICAL_SIZE = 560; // pixels

    static void Describe(Class<ScaleWithDistance>& type);

    void Awake() override;
    void OnEnable() override { LateUpdate(); }
    void LateUpdate() override;

    /// The factor at some place, for one metre of distance to the eye, or of an orthographic view.
    static float Measure(const Vector3& place, float distanceFactor, float orthographicFactor);

    float distanceScaleFactor = 0.003f, orthographicFactor = 0.03f, maxSize = 0; // 0: there is no limit

private:
    Vector3 initialScale;
};

class ScaleLineWithDistance : public Behaviour, public IAllowInPrefabRenderer
{
public:
    static void Describe(Class<ScaleLineWithDistance>& type);

    void LateUpdate() override;

    float multiplier = 1;                 // pixels
    float maxWidth = 0, minWidth = 0.08f; // metres; 0: there is no limit
};

/// Turns its back to the eye.
class FaceCurrentCamera : public Behaviour, public IAllowInPrefabRenderer
{
public:
    void LateUpdate() override;
};
