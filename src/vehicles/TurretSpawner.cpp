/*
 * Makes an inactive turret for each team at the spawner's place, and later switches between them
 * when the owner changes. SpawnTurrets has to run first, because ActivateTurret does nothing until
 * hasSpawnedTurrets is set. Both turrets share one position and rotation, so showing one goes
 * along with emptying and hiding the other.
 */
#include "vehicles/TurretSpawner.h"

#include "battle/CurrentBattle.h"
#include "core/CalderscriptEvents.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/TemplatePreparation.h"
#include "vehicles/Vehicle.h"

void Describe(Enum<TurretSpawnType>& type)
{
    type.Value("MachineGun", TurretSpawnType::MachineGun);
    type.Value("AntiTank", TurretSpawnType::AntiTank);
    type.Value("AntiAir", TurretSpawnType::AntiAir);
}

void TurretSpawner::Describe(Class<TurretSpawner>& type)
{
    type.Field("typeToSpawn", &TurretSpawner::typeToSpawn);
    type.Field("prefab", &TurretSpawner::prefab);
    type.Field("priority", &TurretSpawner::priority);
}

void TurretSpawner::Awake()
{
    if (const Ref<MeshRenderer> marker = FindComponent<MeshRenderer>())
        marker->SetEnabled(false);
    // Prepared before SpawnTurrets makes its copies, so that they start out with the finished
    // setup.
    if (prefab)
        TemplatePreparation::SetupVehiclePrefab(*prefab);
}

Ref<GameObject> TurretSpawner::GetPrefab(int team) const
{
    return prefab ? prefab : CurrentBattle::instance->teamInfo.team.at(team).GetTurret(typeToSpawn);
}

void TurretSpawner::SpawnTurrets()
{
    // A team without a prefab is passed over and gets no entry in spawnedTurret, which is why the
    // other methods test for empty ones.
    for (const int team : {0, 1})
        if (const Ref<GameObject> wanted = GetPrefab(team))
        {
            auto& turret = Instantiate(*wanted, {.parent = GetTransform().GetParent(),
                                                 .position = GetTransform().GetPosition(),
                                                 .rotation = GetTransform().GetRotation()})
                               .GetComponent<Vehicle>();
            turret.isTurret = true;
            turret.GetGameObject().SetActive(false);
            spawnedTurret[team] = turret;
        }
    hasSpawnedTurrets = true;
}

void TurretSpawner::ActivateTurret(int team)
{
    // A negative team changes nothing, so a turret that was shown before stays.
    if (team < 0 || !hasSpawnedTurrets)
        return;
    if (const Ref<Vehicle> own = spawnedTurret.at(team))
    {
        own->GetGameObject().SetActive(true);
        gameEvents.onTurretActivated.Invoke(own, *this);
    }
    // 1 - team turns 0 into 1 and 1 into 0, so this holds for exactly two teams.
    const Ref<Vehicle> other = spawnedTurret.at(1 - team);
    if (!other)
        return;
    // The crew gets out while the turret is still active. Otherwise they would be left sitting in
    // a hidden one.
    for (const Ref<Seat>& seat : other->seats)
        if (seat->IsOccupied())
            seat->occupant->LeaveSeat(false);
    other->GetGameObject().SetActive(false);
}

Ref<Vehicle> TurretSpawner::GetActiveTurret() const
{
    for (const Ref<Vehicle>& turret : spawnedTurret)
        if (turret && turret->GetGameObject().IsActive())
            return turret;
    // Neither turret is active, as is the case right after SpawnTurrets.
    return {};
}
