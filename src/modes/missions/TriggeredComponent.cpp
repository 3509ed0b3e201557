/*
 * Matches trigger names against each component's list and runs its reaction. ScriptedMode calls
 * OnGlobalTrigger, which calls OnTrigger with the index of the matching entry. ArrivalTrigger
 * closes the circle: triggered once, it watches for the player and then sends a trigger of its
 * own.
 */
#include "modes/missions/TriggeredComponent.h"

#include "battle/ActorManager.h"
#include "engine/files/Text.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "modes/missions/ScriptedMode.h"
#include "places/TriggerVolume.h"
#include "soldiers/Fighter.h"

void TriggeredComponent::Describe(Class<TriggeredComponent>& type)
{
    type.Field("triggers", &TriggeredComponent::triggers);
    type.Field("onlyTriggerOnce", &TriggeredComponent::onlyTriggerOnce);
}

bool TriggeredComponent::OnGlobalTrigger(const std::string& trigger)
{
    if (onlyTriggerOnce && hasBeenTriggered)
        return false;
    bool hasReacted = false;
    for (int i = 0; i < std::ssize(triggers); ++i)
        if (ToLower(triggers[i]) == ToLower(trigger) && !(onlyTriggerOnce && hasReacted))
        {
            // Set before OnTrigger, because a reaction may send the same trigger again and come
            // back here. A name listed twice reacts twice, unless onlyTriggerOnce is set.
            hasReacted = hasBeenTriggered = true;
            OnTrigger(i);
        }
    return hasReacted;
}

void TriggeredComponent::OnTrigger(int triggerIndex)
{
    Log(GetGameObject().name + " OnTrigger(" + triggers.at(triggerIndex) + ")");
}

void MissionEnd::Describe(Class<MissionEnd>& type)
{
    type.Field("winner", &MissionEnd::winner);
}

void MissionEnd::OnTrigger(int)
{
    GameModeBase::instance->Win(winner);
}

void ArrivalTrigger::Describe(Class<ArrivalTrigger>& type)
{
    type.Field("trigger", &ArrivalTrigger::trigger);
}

void ArrivalTrigger::OnTrigger(int)
{
    GetComponent<TriggerVolume>().RegisterActorTrigger();
    isWaiting = true;
}

void ArrivalTrigger::Update()
{
    const Ref<Fighter>& player = ActorManager::instance->player;
    if (!isWaiting || !player || !GetComponent<TriggerVolume>().ActorIsInside(*player))
        return;
    // Cleared first, since the trigger may reach this very component and set it waiting again.
    isWaiting = false;
    ScriptedMode::Trigger(trigger);
}
