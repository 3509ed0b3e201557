/*
 * Starts a countdown whenever the object is enabled and sets off the configured explosion when it
 * runs out.
 */
#include "weapons/ExplodeOnActivate.h"

#include "battle/ActorManager.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"

void ExplodeOnActivate::Describe(Class<ExplodeOnActivate>& type)
{
    type.Field("explosion", &ExplodeOnActivate::explosion);
    type.Field("armorRating", &ExplodeOnActivate::armorRating);
    type.Field("delay", &ExplodeOnActivate::delay);
}

void ExplodeOnActivate::OnEnable()
{
    StartRoutine(ExplodeSoon());
}

Routine ExplodeOnActivate::ExplodeSoon()
{
    co_await Seconds(delay);
    // The position is read after the wait, so an object that moved meanwhile explodes where it is
    // now.
    ActorManager::Explode({}, GetTransform().GetPosition(), explosion, armorRating, false);
}
