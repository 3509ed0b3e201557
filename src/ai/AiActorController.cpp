/*
 * Gives a bot his simple thoughts: he faces and shoots a living target that he can see, or else
 * walks towards the nearest enemy spawn point.
 */
#include "ai/AiActorController.h"

#include "core/ActorManager.h"
#include "core/Extensions.h"
#include "engine/scene/Transform.h"
#include "modes/SpawnPoint.h"
#include "weapons/Weapon.h"

void AiActorController::TickAiCoroutines()
{
    target = ActorManager::GetNextTargetOfActor(*actor);
    fire = target && !target->dead && ActorManager::ActorsCanSeeEachOther(*actor, *target);
    hasPath = false;
    if (fire)
    {
        facingDirectionVector = Normalize(target->CenterPosition() - actor->CenterPosition());
        return;
    }
    // Teams are 0 and 1, so 1 - team is the other side.
    const Ref<SpawnPoint> goal = ActorManager::ClosestSpawnPointOwnedBy(actor->Position(), 1 - actor->team);
    if (!goal)
        return;
    const Vector3 way = ToGround(goal->GetTransform().GetPosition() - actor->Position());
    facingDirectionVector = Normalize(way);
    // He stops at half the radius: with 10 metres he walks until 5 are left.
    hasPath = Length(way) > goal->GotoRadius() / 2;
}

bool AiActorController::Reload()
{
    return actor->activeWeapon && actor->activeWeapon->IsEmpty();
}

Transform& AiActorController::WeaponParent()
{
    return *actor->animatedParentObject->FindChild("hips/spine/chest/weapon");
}
