/*
 * Lifetime starts a timer and asks it in each Update, while AutoDestroy hands its delay to Destroy
 * in Start and needs no update after that.
 */
#include "level/Lifetime.h"

#include "engine/scene/Class.h"
#include "engine/scene/World.h"

void Lifetime::Describe(Class<Lifetime>& type)
{
    type.Field("lifetime", &Lifetime::lifetime);
}

void Lifetime::Start()
{
    lifetimeAction.StartLifetime(lifetime);
}

void Lifetime::Update()
{
    if (lifetimeAction.TrueDone())
        Destroy(GetGameObject());
}

void AutoDestroy::Describe(Class<AutoDestroy>& type)
{
    type.Field("duration", &AutoDestroy::duration);
}

void AutoDestroy::Start()
{
    Destroy(GetGameObject(), duration);
}
