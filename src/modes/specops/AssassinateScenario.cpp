/*
 * Runs a task that is done once one guard, the last in the base scenario's actors, is dead or
 * gone. While he lives, Update() asks IsInView() whether the player has him in sight. Holding that
 * for the length of identifyAction identifies him, and from then on targetPosition follows him.
 */
#include "modes/specops/AssassinateScenario.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "modes/specops/SpecOpsMode.h"
#include "soldiers/Actor.h"

void AssassinateScenario::Initialize(SpawnPoint& place)
{
    SpecOpsScenario::Initialize(place);
    // The base call fills actors, so this has to come after it.
    targetActor = actors.back();
    targetActor->name = "Lt. " + targetActor->name;
    targetActor->AddAccessory(specOps->commOfficerAccessory);
    Show("击毙通讯军官", SpawnPointObjectivePosition());
}

bool AssassinateScenario::IsCompletedTest()
{
    return !targetActor || targetActor->dead;
}

std::string AssassinateScenario::GetCompletedLine() const
{
    return "我们击毙了目标军官！";
}

bool AssassinateScenario::IsInView() const
{
    // A dot product of 0.99 allows about 8 degrees off the middle of the view.
    constexpr float IDENTIFY_DISTANCE = 300, IDENTIFY_DOT = 0.99f;
    const Ref<Camera> eye = CurrentBattle::IsSpectating() ? Ref<Camera>() : CurrentBattle::GetMainCamera();
    if (!eye)
        return false;
    const Vector3 way = Normalize(targetActor->CenterPosition() - eye->GetTransform().GetPosition());
    return Dot(eye->GetTransform().GetForward(), way) > IDENTIFY_DOT &&
           ActorManager::ActorCanSeePlayer(*targetActor) &&
           ActorManager::ActorDistanceToPlayer(*targetActor) < IDENTIFY_DISTANCE;
}

void AssassinateScenario::Update()
{
    SpecOpsScenario::Update();
    if (IsCompletedTest())
        return;
    if (!targetIdentified)
    {
        // Looking away restarts the second, so short glances don't add up.
        if (!IsInView())
            identifyAction.Start();
        else if (identifyAction.TrueDone())
        {
            targetIdentified = true;
            specOps->OnAssassinationTargetIdentified(*targetActor);
        }
    }
    if (targetIdentified)
        targetPosition = targetActor->CenterPosition();
}

Vector3 AssassinateScenario::GetPlaceToAct() const
{
    return targetActor->Position();
}
