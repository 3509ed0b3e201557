/*
 * Tracks the missiles that follow a vehicle and runs its countermeasures. A driver's request
 * starts the cooldown and the active period together, then plays the effects that are present.
 */
#include "engine/audio/AudioSource.h"
#include "engine/render/Particles.h"
#include "engine/scene/Instantiate.h"
#include "soldiers/ActorController.h"
#include "vehicles/Vehicle.h"

Transform& Vehicle::GetLockPoint() const
{
    return targetLockPoint ? *targetLockPoint : GetTransform(); // it may have been shot off
}

void Vehicle::AddTrackingMissile(const Ref<TargetSeekingMissile>& missile)
{
    // Dropping it first keeps a missile in the list once at most, however often it is added.
    DropTrackingMissile(missile);
    trackingMissiles.push_back(missile);
}

void Vehicle::UpdateCountermeasures()
{
    // HasDriver has to come before GetDriverController, which throws if the vehicle has no seats.
    if (hasCountermeasures && CountermeasuresAreReady() && HasDriver() &&
        GetDriverController().Countermeasures())
        PopCountermeasures();
}

void Vehicle::PopCountermeasures()
{
    countermeasuresCooldownAction.StartLifetime(countermeasuresCooldown);
    countermeasuresActiveAction.StartLifetime(countermeasuresActiveTime);
    isBeingLockedAction.Stop();
    if (countermeasureParticles)
        countermeasureParticles->Play();
    if (countermeasureAudio)
        countermeasureAudio->Play();
    if (countermeasureSpawnPrefab)
        Instantiate(*countermeasureSpawnPrefab,
                    {.position = GetTransform().GetPosition(), .rotation = GetTransform().GetRotation()});
}

void Vehicle::DropTrackingMissile(const Ref<TargetSeekingMissile>& missile)
{
    // Does nothing if the missile isn't in the list.
    std::erase(trackingMissiles, missile);
}

bool Vehicle::CountermeasuresAreActive() const
{
    return hasCountermeasures && !countermeasuresActiveAction.TrueDone();
}
