/*
 * Flies the third-person camera from soldier to soldier. When a shot's time is up, a new target
 * and a fixed offset are chosen; each frame then moves the goal with the target and eases the
 * camera towards it.
 */
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"

/// Whoever has found somebody to shoot at is worth watching.
void FpsActorController::ChooseAttractShot()
{
    const auto& soldiers = ActorManager::AliveActorsOnTeam(Random::RangeInt(0, 2));
    // The shot isn't restarted, so the next frame tries again.
    if (soldiers.empty())
        return;
    const int count = static_cast<int>(soldiers.size()), first = Random::RangeInt(0, count);
    attractModeTarget = soldiers[first];
    // Starts at the random soldier and wraps round: with 5 soldiers and first 3, it tries 3, 4, 0,
    // 1, 2. If none qualifies, the random one stays.
    for (int i = 0; i < count; ++i)
        if (const Ref<Actor>& soldier = soldiers[(first + i) % count];
            soldier->aiControlled && soldier->controller->HasSpottedTarget())
        {
            attractModeTarget = soldier;
            break;
        }
    const float side = Random::Range(-2, 2);
    attractModeShotAction.StartLifetime(Random::Range(7, 15));
    attractModeRotation =
        Quaternion::LookRotation(ToGround(attractModeTarget->controller->FacingDirection()));
    attractModeOffset = attractModeRotation * Vector3{side, 5, -8};
    attractModePosition = attractModeTarget->CenterPosition() + attractModeOffset;
    targetAttractPosition = attractModePosition;
    targetAttractRotation = attractModeRotation;
}

void FpsActorController::UpdateAttractMode()
{
    constexpr float afterDeath = 3; // seconds
    if (attractModeShotAction.TrueDone())
        ChooseAttractShot();
    if (attractModeTarget && attractModeTarget->dead)
    {
        attractModeTarget = {};
        // Shortens only: 9 seconds left become 3, but 2 stay 2. Meanwhile the camera settles at
        // its last goal.
        if (attractModeShotAction.Remaining() > afterDeath)
            attractModeShotAction.StartLifetime(afterDeath);
    }
    if (attractModeTarget)
    {
        const Vector3 place = attractModeTarget->Position();
        targetAttractRotation = Quaternion::LookRotation(place + Vector3{0, 3, 0} - attractModePosition);
        targetAttractPosition = place + attractModeOffset;
    }
    attractModePosition = Lerp(attractModePosition, targetAttractPosition, 0.5f * Time::delta);
    attractModeRotation = Slerp(attractModeRotation, targetAttractRotation, Time::delta);
    tpCamera->GetTransform().SetPositionAndRotation(attractModePosition, attractModeRotation);
}
