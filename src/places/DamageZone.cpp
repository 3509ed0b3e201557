/*
 * Reports its object to the ActorManager shortly after it is switched on, and takes it back when
 * switched off.
 */
#include "places/DamageZone.h"

#include "battle/ActorManager.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"

void DamageZone::Describe(Class<DamageZone>& type)
{
    type.Field("damagePerSecond", &DamageZone::damagePerSecond).Edit(1);
    type.Field("balanceDamagePerSecond", &DamageZone::balanceDamagePerSecond).Edit(2);
}

void DamageZone::OnEnable()
{
    StartRoutine(RegisterSoon());
}

Routine DamageZone::RegisterSoon()
{
    co_await Seconds(0.1f);
    ActorManager::RegisterDamageZone(*this);
}

void DamageZone::OnDisable()
{
    // The manager may be gone already when the level ends.
    if (ActorManager::instance)
        ActorManager::DropDamageZone(*this);
}
