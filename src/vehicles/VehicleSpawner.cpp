/*
 * Puts a vehicle at a place in the level and replaces it according to the respawn type. A
 * countdown leads to SpawnVehicleWhenClear, which tries again until there is a prefab and room,
 * and then calls SpawnVehicle. The new vehicle keeps a reference to its spawner, and its first
 * driver and its death come back through FirstDriverEntered and VehicleDied, which may start the
 * next countdown. lastSpawnedVehicle and lastSpawnedVehicleHasBeenUsed tell the current vehicle
 * from earlier ones and decide whether one is still there for the taking.
 */
#include "vehicles/VehicleSpawner.h"

#include "battle/CurrentBattle.h"
#include "core/CalderscriptEvents.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "places/SpawnPoint.h"
#include "vehicles/TemplatePreparation.h"
#include "vehicles/Vehicle.h"

void Describe(Enum<VehicleSpawnType>& type)
{
    type.Value("Jeep", VehicleSpawnType::Jeep);
    type.Value("JeepMachineGun", VehicleSpawnType::JeepMachineGun);
    type.Value("Quad", VehicleSpawnType::Quad);
    type.Value("Tank", VehicleSpawnType::Tank);
    type.Value("AttackHelicopter", VehicleSpawnType::AttackHelicopter);
    type.Value("AttackPlane", VehicleSpawnType::AttackPlane);
    type.Value("Rhib", VehicleSpawnType::Rhib);
    type.Value("AttackBoat", VehicleSpawnType::AttackBoat);
    type.Value("BomberPlane", VehicleSpawnType::BomberPlane);
    type.Value("TransportHelicopter", VehicleSpawnType::TransportHelicopter);
    type.Value("Apc", VehicleSpawnType::Apc);
    type.Value("ZO136ROR_Odedo", VehicleSpawnType::ZO136ROR_Odedo);
    type.Value("FT136HAW_Calder", VehicleSpawnType::FT136HAW_Calder);
    type.Value("Davozov4A", VehicleSpawnType::Davozov4A);
    type.Value("Doraviv2E2V", VehicleSpawnType::Doraviv2E2V);
}

void Describe(Enum<VehicleRespawnType>& type)
{
    type.Value("AfterDestroyed", VehicleRespawnType::AfterDestroyed);
    type.Value("AfterMoved", VehicleRespawnType::AfterMoved);
    type.Value("Never", VehicleRespawnType::Never);
}

void VehicleSpawner::Describe(Class<VehicleSpawner>& type)
{
    type.Field("spawnTime", &VehicleSpawner::spawnTime);
    type.Field("respawnType", &VehicleSpawner::respawnType);
    type.Field("typeToSpawn", &VehicleSpawner::typeToSpawn);
    type.Field("prefab", &VehicleSpawner::prefab);
    type.Field("priority", &VehicleSpawner::priority);
    type.Field("isRelevantPathfindingPointForBoats", &VehicleSpawner::isRelevantPathfindingPointForBoats);
    type.Method("SpawnVehicleWhenClear", &VehicleSpawner::SpawnVehicleWhenClear);
}

void VehicleSpawner::Awake()
{
    if (const Ref<MeshRenderer> marker = FindComponent<MeshRenderer>())
        marker->SetEnabled(false); // for whoever builds the level
    if (prefab)
        TemplatePreparation::SetupVehiclePrefab(*prefab);
}

void VehicleSpawner::OnDestroy()
{
    // Takes itself out of the spawn point's list, so that no destroyed spawner is left in it.
    if (spawnPoint)
        std::erase(spawnPoint->vehicleSpawners, Ref<VehicleSpawner>(*this));
}

int VehicleSpawner::GetOwner() const
{
    // A spawner that belongs to no spawn point counts as team 0, so it can still find a prefab.
    return spawnPoint ? spawnPoint->owner : 0;
}

Ref<GameObject> VehicleSpawner::GetPrefab() const
{
    const int owner = GetOwner();
    // A negative owner gets nothing, even where the spawner has a prefab of its own. This also
    // keeps a negative index from the team list.
    if (owner < 0)
        return {};
    return prefab ? prefab : GetPrefab(owner, typeToSpawn);
}

Ref<GameObject> VehicleSpawner::GetPrefab(int team, VehicleSpawnType type)
{
    // Needs a current battle and a valid team: at() throws for an index outside the list.
    return CurrentBattle::instance->teamInfo.team.at(team).GetVehicle(type);
}

Vehicle& VehicleSpawner::SpawnVehicleAt(const Vector3& position, const Quaternion& rotation, int team,
                                        VehicleSpawnType type)
{
    return Instantiate(*GetPrefab(team, type), {.position = position, .rotation = rotation})
        .GetComponent<Vehicle>();
}

// Calls itself again after a second while the owner has no prefab, the prefab has no vehicle, or
// the place is blocked. The prefab is looked up anew each time, so a change of owner in the
// meantime changes what arrives.
void VehicleSpawner::SpawnVehicleWhenClear()
{
    const Ref<GameObject> wanted = GetPrefab();
    const Ref<Vehicle> vehicle = wanted ? wanted->FindComponent<Vehicle>() : Ref<Vehicle>();
    if (wanted && !vehicle)
        Log(LogKind::Error, "Vehicle prefab " + wanted->name + " has no vehicle component");
    if (vehicle && !SpawnIsBlocked(*vehicle))
        SpawnVehicle();
    else
        Invoke("SpawnVehicleWhenClear", 1);
}

bool VehicleSpawner::SpawnIsBlocked(const Vehicle& vehicle) const
{
    constexpr LayerMask soldiersAndVehicles = Layer::Hitbox | Layer::Ragdoll | Layer::Vehicle;
    // The radius is the length of the whole size vector, not half of it. Sides of 3 and 4 with
    // nothing in any other direction give a radius of 5, which leaves room around the vehicle
    // however it is turned.
    return Physics::Check(Probe::Sphere(GetTransform().GetPosition(), Length(vehicle.avoidanceSize)),
                          soldiersAndVehicles);
}

// Spawns without asking whether the place is free; that check belongs to SpawnVehicleWhenClear.
// Gives an empty reference if the owner has no prefab.
Ref<Vehicle> VehicleSpawner::SpawnVehicle()
{
    const Ref<GameObject> wanted = GetPrefab();
    if (!wanted)
        return {};
    auto& vehicle = Instantiate(*wanted, {.position = GetTransform().GetPosition(),
                                          .rotation = GetTransform().GetRotation()})
                        .GetComponent<Vehicle>();
    vehicle.spawner = *this;
    // Where nothing will be respawned, an abandoned vehicle isn't to wear away by itself.
    vehicle.applyAutoDamage = respawnType != VehicleRespawnType::Never;
    lastSpawnedVehicle = vehicle;
    lastSpawnedVehicleHasBeenUsed = false;
    // Comes last, so that listeners find the vehicle tied to its spawner and recorded as the
    // unused one.
    gameEvents.onVehicleSpawn.Invoke(vehicle, *this);
    return vehicle;
}

void VehicleSpawner::StartSpawnCountdown()
{
    // At most one spawn stays pending: a new countdown replaces an earlier one or a retry that is
    // still waiting.
    CancelInvoke("SpawnVehicleWhenClear");
    Invoke("SpawnVehicleWhenClear", spawnTime);
}

void VehicleSpawner::FirstDriverEntered(Vehicle& vehicle)
{
    // An older vehicle may get its first driver after a newer one has arrived; that must not mark
    // the newer one as used.
    if (lastSpawnedVehicle != Ref<Vehicle>(vehicle))
        return;
    lastSpawnedVehicleHasBeenUsed = true;
    if (spawnPoint)
        spawnPoint->OnVehicleTaken(*this);
    if (respawnType == VehicleRespawnType::AfterMoved)
        StartSpawnCountdown();
}

void VehicleSpawner::VehicleDied(Vehicle& vehicle)
{
    // With AfterMoved the first driver has already started the countdown, so a death starts one
    // only if nobody ever drove the vehicle. If it is taken at second 0 and destroyed at second
    // 10, a spawnTime of 16 still brings the next at second 16, room permitting.
    const bool wasNeverDriven = lastSpawnedVehicle == Ref<Vehicle>(vehicle) && !lastSpawnedVehicleHasBeenUsed;
    if (respawnType == VehicleRespawnType::AfterDestroyed ||
        (respawnType == VehicleRespawnType::AfterMoved && wasNeverDriven))
        StartSpawnCountdown();
}

bool VehicleSpawner::HasAvailableVehicle() const
{
    // The reference is tested first, since the rest looks into the vehicle. A vehicle someone has
    // driven no longer counts, even if it stands empty again.
    return lastSpawnedVehicle && !lastSpawnedVehicleHasBeenUsed && !lastSpawnedVehicle->isLocked &&
           !lastSpawnedVehicle->seats.empty() && !lastSpawnedVehicle->dead && !lastSpawnedVehicle->burning &&
           lastSpawnedVehicle->IsUnclaimed() && !lastSpawnedVehicle->IsFlooded();
}

bool VehicleSpawner::HasAvailableRoamingVehicle() const
{
    return HasAvailableVehicle() && lastSpawnedVehicle->aiType == AiType::Roam;
}

namespace
{
/// Mods may put anything there. Whatever is no vehicle is told of when it should arrive.
bool Is(const GameObject& prefab, bool (Vehicle::*question)() const)
{
    const Ref<Vehicle> vehicle = prefab.FindComponent<Vehicle>();
    return vehicle && ((*vehicle).*question)();
}
} // namespace

bool VehicleSpawner::VehiclePrefabIsAircraft() const
{
    if (prefab)
        return Is(*prefab, &Vehicle::IsAircraft);
    // Without a prefab of its own only the type is asked, so the answer needs neither an owner nor
    // a battle. A new flying type must be added here or it counts as no aircraft.
    return typeToSpawn == VehicleSpawnType::AttackHelicopter ||
           typeToSpawn == VehicleSpawnType::AttackPlane || typeToSpawn == VehicleSpawnType::BomberPlane ||
           typeToSpawn == VehicleSpawnType::TransportHelicopter;
}

bool VehicleSpawner::VehiclePrefabIsWatercraft() const
{
    if (prefab)
        return Is(*prefab, &Vehicle::IsWatercraft);
    return typeToSpawn == VehicleSpawnType::Rhib || typeToSpawn == VehicleSpawnType::AttackBoat;
}
