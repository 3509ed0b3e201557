/*
 * Settles the trigger for bombs and tracked missiles and returns true, or returns false for a
 * weapon that is neither.
 */
#include "ai/mind/BotTrigger.h"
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
    // With countermeasures this line alone decides, so even a sturdy vehicle gets no second
    // missile while one is tracking it.
    if (vehicle.hasCountermeasures)
        return !vehicle.CountermeasuresAreActive() && !vehicle.IsBeingTrackedByMissile();
    return vehicle.maxHealth > sturdy || !vehicle.IsBeingTrackedByMissile();
}
} // namespace

/// Bombs and missiles aren't aimed like shots.
bool BotTrigger::UseGuidedWeapon(Weapon& weapon)
{
    if (weapon.isBomb)
    {
        isPulled = weapon.ShouldDropBombs(bot.GetTargetAcquiredPosition(), bot.target->Velocity());
        if (isPulled)
            dropBombsAction.Start();
        return true;
    }
    const Ref<TargetTracker>& tracker = weapon.targetTracker;
    if (!tracker)
        return false;
    // A lock on a point needs no worth test. The vehicle is only looked at once the tracker is
    // locked, so the order of the two conditions matters.
    const bool isLocked = tracker->lockType == LockType::Point
                              ? tracker->PointTargetIsAvailable()
                              : tracker->TargetIsLocked() && IsWorthAMissile(*tracker->vehicleTarget);
    isPulled = isReady && bot.MayEngage() && isLocked;
    return true;
}
