/*
 * Moves blend shapes and the pupils' offset towards targets that other methods set. Opening,
 * squinting and closing only choose targetBlendShapeIndex, and the look methods only set
 * targetOffset; Update does the moving, frame by frame. The Force methods and those that start a
 * blink stop the running routines first, so that two never steer the lids at once.
 */
#include "ui/dialog/Eyes.h"

#include "engine/animation/BlendShapes.h"
#include "engine/math/Maths.h"
#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"

#include <algorithm>

void Eyes::Describe(Class<Eyes>& type)
{
    type.Field("eyeCardRenderer", &Eyes::eyeCardRenderer);
    type.Field("lookOrigin", &Eyes::lookOrigin);
    type.Field("lookTarget", &Eyes::lookTarget);
    type.Field("lookAtMultiplier", &Eyes::lookAtMultiplier);
    type.Field("maxOffset", &Eyes::maxOffset);
}

void Eyes::Awake()
{
    shapes = FindComponent<BlendShapes>();
    if (!lookOrigin)
        lookOrigin = GetTransform();
    AutoUpdateEye();
}

void Eyes::ForceOpenEye()
{
    // A blink that is still waiting would otherwise move the lids again later.
    StopRoutines();
    OpenEye();
}

void Eyes::ForceSquintEye()
{
    StopRoutines();
    SquintEye();
}

void Eyes::ForceCloseEye()
{
    StopRoutines();
    CloseEye();
}

void Eyes::Blink()
{
    StopRoutines();
    StartRoutine(BlinkOnce());
}

void Eyes::AutoUpdateEye()
{
    StopRoutines();
    StartRoutine(BlinkOnAndOn());
}

Routine Eyes::BlinkOnce()
{
    CloseEye();
    // At 2000 a second a weight covers its 100 in 0.05 seconds, so the eye stays shut for about
    // 0.15 before it opens.
    co_await Seconds(BLINK_TIME);
    OpenEye();
}

Routine Eyes::BlinkOnAndOn()
{
    for (;;)
    {
        OpenEye();
        co_await Seconds(Random::Range(AUTO_MIN_OPEN_TIME, AUTO_MAX_OPEN_TIME));
        CloseEye();
        co_await Seconds(BLINK_TIME);
    }
}

void Eyes::Update()
{
    // With -1 neither shape matches and both sink to 0, which is the open eye.
    for (int shape = 0; shape < std::min(2, shapes->GetCount()); ++shape)
        shapes->SetWeight(shape, MoveTowards(shapes->GetWeight(shape),
                                             shape == targetBlendShapeIndex ? 100.0f : 0.0f,
                                             INTERPOLATION_RATE * Time::delta));
    if (lookTarget)
        SetLookIKPoint(lookTarget->GetPosition());
    for (const int axis : {0, 1})
    {
        constexpr float glanceSpeed = 5; // a second
        targetOffset[axis] = std::clamp(targetOffset[axis], -maxOffset[axis], maxOffset[axis]);
        offset[axis] = MoveTowards(offset[axis], targetOffset[axis], glanceSpeed * Time::delta);
    }
    if (eyeCardRenderer)
        eyeCardRenderer->GetOwnMaterial().SetVector("_Offset", {offset.x, offset.y, 0, 0});
}

/// Portraits face along the world's z axis.
void Eyes::SetLookIKPoint(const Vector3& point)
{
    Vector3 way = point - lookOrigin->GetPosition();
    // Scales the way to a depth of 1: a point at (1, 0.5, 2) from the origin gives (0.5, 0.25),
    // and with a multiplier of 1 an offset of (0.125, -0.0625). The lower bound keeps a point
    // beside or behind the face from dividing by zero or mirroring the glance.
    way *= 1 / std::max(way.z, 0.1f);
    targetOffset = Vector2{way.x, -way.y} * (lookAtMultiplier * 0.25f);
}

// Lasts only while there is no lookTarget, for Update aims at that anew each frame.
void Eyes::LookRandomDirection()
{
    const float right = Random::Range(-0.3f, 0.3f), up = Random::Range(-0.15f, 0.15f);
    targetOffset = {right, up};
}
