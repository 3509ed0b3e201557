/*
 * Turns towards one bot and widens a mask with his detection progress. Activate sets the target
 * and switches the object on; LateUpdate then checks each frame whether detection still runs. If
 * not, it clears the target, which also tells DetectionUi that this bot is no longer tracked.
 */
#include "ui/guides/DetectionIndicator.h"

#include "ai/bots/AiActorController.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/ui/Graphic.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"

#include <algorithm>
#include <cmath>

void DetectionIndicator::Describe(Class<DetectionIndicator>& type)
{
    type.Field("mask", &DetectionIndicator::mask);
    type.Field("chevronBase", &DetectionIndicator::chevronBase);
}

void DetectionIndicator::Activate(AiActorController& ai)
{
    target = ai;
    GetGameObject().SetActive(true);
}

bool DetectionIndicator::IsDetecting() const
{
    if (!target || !target->slowTargetDetection)
        return false;
    return !target->GetFighter().dead && (target->targetDetectionProgress != 0 || target->HasTarget());
}

void DetectionIndicator::LateUpdate()
{
    const Ref<Camera> eye = FpsActorController::instance->GetActiveCamera();
    if (!IsDetecting() || !eye)
    {
        target = {};
        GetGameObject().SetActive(false);
        return;
    }
    SetProgress(target->targetDetectionProgress);
    const Vector3 place = eye->GetTransform().InverseTransformPoint(target->GetFighter().Position());
    // In the camera's space a bot straight to the right gives atan2(1, 0), or 90 degrees; the
    // minus below makes that a clockwise turn.
    const float angle = std::atan2(place.x, place.z) * degreesPerRadian;
    GetTransform().SetLocalRotation(Quaternion::Euler({0, 0, -angle}));
}

/// It grows from the middle, slowly at first.
void DetectionIndicator::SetProgress(float progress)
{
    // Progress 0.5 gives beside = 1 and a third of the width; 1 gives all of it. The lower bound
    // keeps the division away from zero.
    const float shown = std::clamp(progress, 0.01f, 1.0f), beside = 1 / shown - 1;
    mask->GetTransform().SetLocalScale({1 / (2 * beside + 1), 1, 1});
}
