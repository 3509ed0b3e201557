#pragma once

#include "engine/scene/Component.h"
#include "vehicles/SpawnTypes.h"

#include <vector>

class ActorSkin;
class MutatorEntry;
class WeaponEntry;

// What stands on the first object of a mod's content says what the mod brings along.

class WeaponContentMod : public Component
{
public:
    static void Describe(Class<WeaponContentMod>& type);

    std::vector<Ref<WeaponEntry>> weaponEntries;
};

/// Vehicles and turrets, none where the mod has nothing to offer.
class VehicleContentMod : public Component
{
public:
    static void Describe(Class<VehicleContentMod>& type);

    Ref<GameObject> GetVehiclePrefab(VehicleSpawnType type) const;
    Ref<GameObject> GetVehiclePrefab(TurretSpawnType type) const;

    Ref<GameObject> jeep, jeepMachineGun, quad, tank, apc, attackBoat, rhib, attackHelicopter,
        transportHelicopter, attackPlane, bombPlane, turretMachineGun, turretAntiTank, turretAntiAir;
};

/// Looks for soldiers.
class ActorSkinContentMod : public Component
{
public:
    static void Describe(Class<ActorSkinContentMod>& type);

    std::vector<Ref<ActorSkin>> skins;
};

class MutatorContentMod : public Component
{
public:
    static void Describe(Class<MutatorContentMod>& type);

    std::vector<Ref<MutatorEntry>> mutators;
};
