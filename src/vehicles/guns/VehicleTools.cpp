/*
 * Two seat tools that replace the shot with an effect of their own: a horn, and a repair of the
 * vehicle in which the user sits.
 */
#include "vehicles/guns/VehicleTools.h"

#include "engine/audio/AudioSource.h"
#include "engine/scene/Class.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

bool CarHorn::Shoot(const Vector3&, bool)
{
    if (configuration.loud)
        Ref<Fighter>(user)->Highlight(4);
    audio->Play();
    // The base class's Shoot isn't called, so the time is set here.
    lastFiredTimestamp = Time::now;
    return true;
}

void AutoRepairVehicleWeapon::Describe(Class<AutoRepairVehicleWeapon>& type)
{
    type.Field("repairAmount", &AutoRepairVehicleWeapon::repairAmount);
}

bool AutoRepairVehicleWeapon::Shoot(const Vector3&, bool)
{
    if (const Ref<Fighter> crew = user; crew->IsSeated())
        crew->seat->vehicle->Repair(repairAmount);
    audio->Play();
    lastFiredTimestamp = Time::now;
    // An ammo of -1 is left alone and never counts down.
    if (ammo != -1)
        --ammo;
    OnAmmoChanged();
    return true;
}
