#include "support/Leader.h"

#include "battle/CurrentBattle.h"
#include "engine/scene/World.h"
#include "modes/haunted/SpookOpsMode.h"
#include "modes/specops/SpecOpsMode.h"
#include "places/SpawnPoint.h"
#include "weapons/pickups/WeaponPickup.h"

Leader::Leader(float skill)
    : haunted(dynamic_cast<SpookOpsMode*>(&*GameModeBase::instance)),
      leadsOperation(!CurrentBattle::IsSpectating() && dynamic_cast<SpecOpsMode*>(&*GameModeBase::instance))
{
    hands.SetSkill(skill);
    infiltrator.SetSkill(skill);
}

void Leader::Act()
{
    if (haunted)
        PlayNight();
    if (leadsOperation)
        infiltrator.Act();
}

void Leader::PlayNight()
{
    // During a wave, or when no weapon lies about, the current spawn point is his goal instead.
    const Ref<WeaponPickup> gift = !haunted->isWaveInSight ? World::Find<WeaponPickup>() : nullptr;
    hands.GoTo((gift ? gift->GetTransform() : haunted->currentSpawnPoint->GetTransform()).GetPosition());
    hands.Act();
}
