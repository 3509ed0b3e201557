/*
 * Finds vehicles and turrets at a spawn point for those who ask. It reads the lists that
 * FindVehicleSpawners and FindTurrets filled, takes the first entry that fits and returns a null
 * reference if there is none. Nothing is reserved by asking; OnVehicleTaken reorders the vehicles
 * once one is gone.
 */
#include "battle/ActorManager.h"
#include "places/SpawnPoint.h"
#include "vehicles/TurretSpawner.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"

#include <algorithm>

Ref<Vehicle> SpawnPoint::GetAvailableVehicle(const VehicleFilter& filter, int passengers) const
{
    for (const Ref<VehicleSpawner>& spawner : vehicleSpawners)
    {
        if (!spawner->HasAvailableVehicle())
            continue;
        const Ref<Vehicle>& vehicle = spawner->lastSpawnedVehicle;
        // The group must fill the minimum crew and fit into the empty seats: with a minimum of 2
        // and 4 seats empty, groups of 2 to 4 pass.
        const bool hasRoom =
            passengers == -1 || (vehicle->EmptySeats() >= passengers && vehicle->minCrewCount <= passengers);
        if (hasRoom && filter.VehiclePassesFilter(*vehicle))
            return vehicle;
    }
    return {};
}

void SpawnPoint::OnVehicleTaken(VehicleSpawner& spawner)
{
    const auto taken = std::ranges::find(vehicleSpawners, Ref<VehicleSpawner>(spawner));
    if (taken == vehicleSpawners.end())
        return;
    // The list falls in priority, so the first lower one after the taken spawner ends its group.
    const auto next = std::find_if(taken, vehicleSpawners.end(), [&](const Ref<VehicleSpawner>& other) {
        return other->priority < spawner.priority;
    });
    // Moves the taken spawner to the end of its group and leaves the sorting intact: a, b, c of
    // priority 5 and d of 3 become b, c, a, d. One that is alone in its group stays put.
    std::rotate(taken, taken + 1, next);
}

Ref<Vehicle> SpawnPoint::GetAvailableRoamingVehicle() const
{
    const auto found = std::ranges::find_if(vehicleSpawners, &VehicleSpawner::HasAvailableRoamingVehicle,
                                            &Ref<VehicleSpawner>::operator*);
    return found != vehicleSpawners.end() ? (*found)->lastSpawnedVehicle : Ref<Vehicle>();
}

namespace
{
bool NeedsGunner(const TurretSpawner& spawner)
{
    const Ref<Vehicle> turret = spawner.GetActiveTurret();
    // Seats that are empty but reserved count as gone, so two soldiers aren't sent to the same
    // one.
    return turret && !turret->dead && !turret->IsFull() && !turret->AllSeatsReserved();
}
} // namespace

bool SpawnPoint::TransformFacesEnemySpawn(const Transform& transform) const
{
    return std::ranges::any_of(ActorManager::instance->spawnPoints, [&](const Ref<SpawnPoint>& other) {
        // A positive z in the transform's own space lies in front of it. The whole front half
        // counts, at any distance.
        return other->owner != owner &&
               transform.InverseTransformPoint(other->GetTransform().GetPosition()).z > 0;
    });
}

Ref<Vehicle> SpawnPoint::GetAvailableTurret() const
{
    // Anti-aircraft turrets are manned whichever way they face; others need an enemy's place in
    // front of them unless the strategy waives that.
    for (const Ref<TurretSpawner>& spawner : turretSpawners)
        if (NeedsGunner(*spawner) && (defenseStrategy == DefenseStrategy::AlwaysManTurrets ||
                                      spawner->typeToSpawn == TurretSpawnType::AntiAir ||
                                      TransformFacesEnemySpawn(spawner->GetTransform())))
            return spawner->GetActiveTurret();
    return {};
}

// Direction and strategy play no part here, so this can be true while GetAvailableTurret finds
// nothing.
bool SpawnPoint::HasAnyAvailableTurrets() const
{
    return std::ranges::any_of(turretSpawners,
                               [](const Ref<TurretSpawner>& spawner) { return NeedsGunner(*spawner); });
}

bool SpawnPoint::IsValidDefenseTurret(const Vehicle& vehicle) const
{
    return std::ranges::any_of(turretSpawners, [&](const Ref<TurretSpawner>& spawner) {
        // Searches all that the spawner has made, not just the active turret, and some entries may
        // be null.
        return std::ranges::any_of(spawner->spawnedTurret, [&](const Ref<Vehicle>& turret) {
            return turret && &*turret == &vehicle;
        });
    });
}
