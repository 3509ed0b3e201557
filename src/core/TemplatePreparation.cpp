/*
 * Prepares weapon and vehicle templates: both get the world sound mix, and a vehicle also gets its
 * layer on the whole hierarchy, a settled AI strategy and the same weapon setup for what is
 * mounted on its seats.
 */
#include "core/Actor.h"
#include "core/GameManager.h"
#include "core/Seat.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Transform.h"
#include "vehicles/MountedWeapon.h"
#include "vehicles/Vehicle.h"

void GameManager::SetupRecursiveLayer(Transform& transform, int layer)
{
    transform.GetGameObject().SetLayer(layer);
    for (Transform* child : transform.GetChildren())
        SetupRecursiveLayer(*child, layer);
}

void GameManager::SetupWeaponPrefab(Weapon& weapon)
{
    SetWorldSoundMixForObject(weapon.GetGameObject());
}

void GameManager::SetupVehiclePrefab(GameObject& parentObject)
{
    SetWorldSoundMixForObject(parentObject);
    SetupRecursiveLayer(parentObject.GetTransform(), Vehicle::LAYER);
    const Ref<Vehicle> vehicle = parentObject.FindComponent<Vehicle>();
    if (!vehicle)
        return;
    // Only Default is replaced, so a strategy set by hand stays. A transport that is no aircraft
    // starts from the frontline alone; aircraft, transports included, and other types may start
    // from any spawn.
    if (vehicle->aiUseStrategy == AiUseStrategy::Default)
        vehicle->aiUseStrategy = vehicle->IsAircraft() || vehicle->aiType != AiType::Transport
                                     ? AiUseStrategy::FromAnySpawn
                                     : AiUseStrategy::OnlyFromFrontlineSpawn;
    for (const Ref<Seat>& seat : vehicle->seats)
        for (const Ref<MountedWeapon>& weapon : seat->weapons)
            SetupWeaponPrefab(*weapon);
}
