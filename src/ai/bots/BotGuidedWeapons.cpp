/*
 * Decides when a bot releases bombs or missiles, and finds a player close by. UseGuidedWeapon
 * answers whether the weapon is of this kind, not whether it fires: that goes into fire, which
 * stays untouched for other weapons.
 */
#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "vehicles/Vehicle.h"
#include "weapons/TargetTracker.h"
#include "weapons/Weapon.h"

namespace
{
/// One missile is enough for most.
bool IsWorthAMissile(const Vehicle& vehicle)
{
    constexpr float sturdy = 2000;
    if (!vehicle.AnySeatsTaken())
        return false;
    if (vehicle.hasCountermeasures)
        return !vehicle.CountermeasuresAreActive() && !vehicle.IsBeingTrackedByMissile();
    // Without countermeasures, a vehicle of more than 2000 health may get a further missile while
    // one is under way.
    return vehicle.maxHealth > sturdy || !vehicle.IsBeingTrackedByMissile();
}
} // namespace

/// Bombs and missiles aren't aimed like shots. Whether this is one of them.
bool AiActorController::UseGuidedWeapon(Weapon& weapon)
{
    if (weapon.isBomb)
    {
        fire = weapon.ShouldDropBombs(GetTargetAcquiredPosition(), target->Velocity());
        if (fire)
            dropBombsAction.Start();
        return true;
    }
    const Ref<TargetTracker>& tracker = weapon.targetTracker;
    if (!tracker)
        return false;
    // A point lock has no vehicle to judge; otherwise the lock is asked first, as vehicleTarget is
    // dereferenced only after it.
    const bool isReady = tracker->lockType == LockType::Point
                             ? tracker->PointTargetIsAvailable()
                             : tracker->TargetIsLocked() && IsWorthAMissile(*tracker->vehicleTarget);
    fire = spamFireInput && MayEngage() && isReady;
    return true;
}

Ref<Actor> AiActorController::FindPlayerNearby(float range) const
{
    const Ref<Actor>& player = ActorManager::instance->player;
    const bool isNear = player && !player->dead && player->team == actor->team &&
                        Distance(player->Position(), actor->Position()) < range;
    return isNear ? player : Ref<Actor>();
}
