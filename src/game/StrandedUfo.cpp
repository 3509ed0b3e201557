/*
 * Sets the flag that EarnsSecretWeapon reads and, unless a Ufo is already about, calls UfoAttack
 * fifteen seconds after the kick.
 */
#include "game/StrandedUfo.h"

#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"
#include "vehicles/Ufo.h"

void StrandedUfo::Trigger()
{
    KickActivator::Trigger();
    GameManager::triggeredUfo = true;
    if (!World::Find<Ufo>())
        StartRoutine(CallOthers());
}

Routine StrandedUfo::CallOthers()
{
    co_await Seconds(15);
    if (!World::Find<Ufo>()) // a second kick
        GameManager::instance->UfoAttack();
}
