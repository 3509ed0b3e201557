#pragma once

#include "engine/scene/Component.h"
#include "vehicles/SpawnTypes.h"

#include <string>
#include <vector>

/// Weapons that a technology brings, by their names in the catalogue.
struct WeaponGroup
{
    static void Describe(Class<WeaponGroup>& type);

    std::string techId;
    std::vector<std::string> weaponEntryNames;
};

/// A vehicle for one kind of spawner. Among several that a team owns the highest priority counts.
struct VehicleEntry
{
    static void Describe(Class<VehicleEntry>& type);

    std::string vehicleName; // empty: the usual one
    VehicleSpawnType slot = VehicleSpawnType::Jeep;
    int priority = 0;
};

struct VehicleGroup
{
    static void Describe(Class<VehicleGroup>& type);

    std::string techId;
    std::vector<VehicleEntry> entries;
};

struct TurretEntry
{
    static void Describe(Class<TurretEntry>& type);

    std::string turretName; // empty: the usual one
    TurretSpawnType slot = TurretSpawnType::MachineGun;
    int priority = 0;
};

struct TurretGroup
{
    static void Describe(Class<TurretGroup>& type);

    std::string techId;
    std::vector<TurretEntry> entries;
};

/// What each technology gives one side in battle. Groups without one belong to it from the start.
class CampaignTeamPrefabs : public Component
{
public:
    static void Describe(Class<CampaignTeamPrefabs>& type);

    std::vector<WeaponGroup> weaponGroups;
    std::vector<VehicleGroup> vehicleGroups;
    std::vector<TurretGroup> turretGroups;
};
