#pragma once

#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class BlendShapes;
class MeshRenderer;

/// The eyes of a portrait: they blink, squint, and glance at things.
class Eyes : public Behaviour
{
public:
    static constexpr float AUTO_MIN_OPEN_TIME = 1, AUTO_MAX_OPEN_TIME = 4, BLINK_TIME = 0.2f, // seconds
        INTERPOLATION_RATE = 2000; // of the blend shapes' weights, a second

    static void Describe(Class<Eyes>& type);

    void Awake() override;
    void Update() override;

    void OpenEye() { targetBlendShapeIndex = -1; }
    void SquintEye() { targetBlendShapeIndex = 0; }
    void CloseEye() { targetBlendShapeIndex = 1; }
    void ForceOpenEye(); // these end all blinking
    void ForceSquintEye();
    void ForceCloseEye();
    void Blink();         // once
    void AutoUpdateEye(); // now and then
    void SetLookIKPoint(const Vector3& point);
    void LookRandomDirection();

    Ref<BlendShapes> shapes; // squinting and closed
    Ref<MeshRenderer> eyeCardRenderer;
    Ref<Transform> lookOrigin, lookTarget;
    int targetBlendShapeIndex = 0; // -1: open
    float lookAtMultiplier = 1;
    Vector2 maxOffset{0.3f, 0.17f}, offset, targetOffset; // of the pupils

private:
    Routine BlinkOnce();
    Routine BlinkOnAndOn();
};
