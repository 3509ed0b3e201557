/*
 * Gives controllers a default head position, half a unit above their soldier's centre, and names
 * the stances for the enum's description.
 */
#include "soldiers/ActorController.h"

#include "engine/scene/Class.h"
#include "soldiers/Fighter.h"

void Describe(Enum<Stance>& type)
{
    type.Value("Stand", Stance::Stand).Value("Crouch", Stance::Crouch).Value("Prone", Stance::Prone);
}

void ActorController::Describe(Class<ActorController>& type)
{
    type.Field("actor", &ActorController::actor);
}

Vector3 ActorController::GetHeadPosition()
{
    return GetFighter().CenterPosition() + Vector3{0, 0.5f, 0};
}

Fighter& ActorController::GetFighter() const
{
    // Needs actor to be set, which Actor::Awake does.
    return *Ref<Fighter>(actor);
}
