#include "vehicles/guns/VehicleTools.h"

#include "engine/audio/AudioSource.h"
#include "engine/scene/Class.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

bool CarHorn::Shoot(const Vector3&, bool)
{
    if (configuration.loud)
        user->Highlight(4);
    audio->Play();
    lastFiredTimestamp = Time::now;
    return true;
}

void AutoRepairVehicleWeapon::Describe(Class<AutoRepairVehicleWeapon>& type)
{
    type.Field("repairAmount", &AutoRepairVehicleWeapon::repairAmount);
}

bool AutoRepairVehicleWeapon::Shoot(const Vector3&, bool)
{
    if (user->IsSeated())
        user->seat->vehicle->Repair(repairAmount);
    audio->Play();
    lastFiredTimestamp = Time::now;
    if (ammo != -1)
        --ammo;
    OnAmmoChanged();
    return true;
}
