/*
 * Switches objects on and off to match what goes on around them. ActivateChildren does it once, on
 * waking; the others compare state in LateUpdate, after the frame's Update calls, and set their
 * objects again each time.
 */
#include "soldiers/Activators.h"

#include "core/ModFailures.h"
#include "engine/scene/Class.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedWeapon.h"

#include <algorithm>

void ActivateChildren::Awake()
{
    // Loops over a copy of the list, since a child that wakes may change its parent's children.
    for (Transform* child : std::vector(GetTransform().GetChildren()))
        child->GetGameObject().SetActive(true);
}

void ActivateForSeatWeapon::Describe(Class<ActivateForSeatWeapon>& type)
{
    type.Field("seat", &ActivateForSeatWeapon::seat);
    type.Field("objects", &ActivateForSeatWeapon::objects);
}

void ActivateForSeatWeapon::LateUpdate()
{
    // While the seat is empty, the objects stay as they were last set.
    if (!seat || !seat->IsOccupied())
        return;
    // The shorter list decides: with three weapons and two objects, the third weapon shows
    // nothing. Empty entries are skipped.
    for (std::size_t i = 0; i < std::min(seat->weapons.size(), objects.size()); ++i)
        if (objects[i])
            objects[i]->SetActive(seat->weapons[i] == seat->activeWeapon);
}

void ActivateWhenAimingWeapon::Describe(Class<ActivateWhenAimingWeapon>& type)
{
    type.Field("weapon", &ActivateWhenAimingWeapon::weapon);
    type.Field("invertActivation", &ActivateWhenAimingWeapon::invertActivation);
    type.Field("objectToActivate", &ActivateWhenAimingWeapon::objectToActivate);
}

void ActivateWhenAimingWeapon::LateUpdate()
try
{
    // Aiming counts only with the weapon unholstered. With invertActivation, a holstered weapon
    // gives false != true, so the object shows.
    objectToActivate->SetActive((weapon->unholstered && weapon->aiming) != invertActivation);
}
catch (const std::exception& error)
{
    HandleModException(error);
}

void ActivateWhenLocked::Describe(Class<ActivateWhenLocked>& type)
{
    type.Field("isBeingLockedObject", &ActivateWhenLocked::isBeingLockedObject);
    type.Field("isTrackedByMissileObject", &ActivateWhenLocked::isTrackedByMissileObject);
}

void ActivateWhenLocked::Awake()
{
    vehicle = GetGameObject().FindInParents<Vehicle>();
}

void ActivateWhenLocked::LateUpdate()
{
    const bool isTracked = vehicle->IsBeingTrackedByMissile();
    isTrackedByMissileObject->SetActive(isTracked);
    // Tracking outranks locking, so the two objects are never switched on together here.
    isBeingLockedObject->SetActive(!isTracked && vehicle->IsBeingLocked());
}
