#include "ai/AiActorController.h"

#include "core/ActorManager.h"
#include "core/Extensions.h"
#include "engine/scene/Transform.h"
#include "modes/SpawnPoint.h"

void AiActorController::TickAiCoroutines()
{
    target = ActorManager::GetNextTargetOfActor(*actor);
    const Ref<SpawnPoint> goal = ActorManager::ClosestSpawnPointOwnedBy(actor->Position(), 1 - actor->team);
    if (!goal)
        return;
    const Vector3 way = ToGround(goal->GetTransform().GetPosition() - actor->Position());
    facingDirectionVector = Normalize(way);
    hasPath = Length(way) > goal->GotoRadius() / 2;
}
