#include "vehicles/Vehicle.h"

void Vehicle::AddTrackingMissile(const Ref<TargetSeekingMissile>& missile)
{
    DropTrackingMissile(missile);
    trackingMissiles.push_back(missile);
}

void Vehicle::PopCountermeasures()
{
    isBeingLockedAction.Stop();
    countermeasuresActiveAction.Start();
}

void Vehicle::DropTrackingMissile(const Ref<TargetSeekingMissile>& missile)
{
    std::erase(trackingMissiles, missile);
}

bool Vehicle::CountermeasuresAreActive() const
{
    return hasCountermeasures && !countermeasuresActiveAction.TrueDone();
}
