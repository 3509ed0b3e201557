/*
 * Films the fighting in shots of 7 to 15 seconds. ChooseShot picks a soldier and cuts to a place
 * behind him; Update then glides after him until the time is up or he dies.
 */
#include "player/cameras/AttractMode.h"

#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"

/// Whoever has found somebody to shoot at is worth watching.
void AttractMode::ChooseShot()
{
    const auto& soldiers = ActorManager::AliveActorsOnTeam(Random::RangeInt(0, 2));
    // The timer is not started here, so the next Update tries again, perhaps with the other team.
    if (soldiers.empty())
        return;
    const int count = static_cast<int>(soldiers.size()), first = Random::RangeInt(0, count);
    target = soldiers[first];
    // Goes once round the list from a random start: with 5 soldiers and first = 3 the order is 3,
    // 4, 0, 1, 2. If nobody has spotted a target, the soldier at first is kept.
    for (int i = 0; i < count; ++i)
        if (const Ref<Actor>& soldier = soldiers[(first + i) % count];
            soldier->aiControlled && soldier->controller->HasSpottedTarget())
        {
            target = soldier;
            break;
        }
    const float side = Random::Range(-2, 2);
    shotAction.StartLifetime(Random::Range(7, 15));
    rotation = Quaternion::LookRotation(ToGround(target->controller->FacingDirection()));
    offset = rotation * Vector3{side, 5, -8};
    position = target->CenterPosition() + offset;
    // Goal and present place are equal, so the new shot begins with a cut and not with a glide.
    targetPosition = position;
    targetRotation = rotation;
}

void AttractMode::Update()
{
    constexpr float afterDeath = 3; // seconds
    if (shotAction.TrueDone())
        ChooseShot();
    if (target && target->dead)
    {
        target = {};
        // Only ever shortens the shot: 10 seconds left become 3, but 2 stay 2. Meanwhile the
        // camera settles at the last goal.
        if (shotAction.Remaining() > afterDeath)
            shotAction.StartLifetime(afterDeath);
    }
    if (target)
    {
        const Vector3 place = target->Position();
        targetRotation = Quaternion::LookRotation(place + Vector3{0, 3, 0} - position);
        targetPosition = place + offset;
    }
    position = Lerp(position, targetPosition, 0.5f * Time::delta);
    rotation = Slerp(rotation, targetRotation, Time::delta);
    player.tpCamera->GetTransform().SetPositionAndRotation(position, rotation);
}
