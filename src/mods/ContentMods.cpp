/*
 * Lets components on the first object of a mod's content declare what it offers, and finds
 * vehicles and turrets among that by spawn type. Each Describe registers the members of its
 * component by name. Loading then reads the weapon, skin and mutator lists directly, but asks
 * GetVehiclePrefab for one spawn type after the other, where an empty Ref means that the mod has
 * nothing for it.
 */
#include "mods/ContentMods.h"

#include "engine/scene/Class.h"
#include "engine/scene/GameObject.h"
#include "mods/MutatorEntry.h"
#include "soldiers/body/ActorSkin.h"
#include "weapons/WeaponEntry.h"

void WeaponContentMod::Describe(Class<WeaponContentMod>& type)
{
    type.Field("weaponEntries", &WeaponContentMod::weaponEntries);
}

void ActorSkinContentMod::Describe(Class<ActorSkinContentMod>& type)
{
    type.Field("skins", &ActorSkinContentMod::skins);
}

void MutatorContentMod::Describe(Class<MutatorContentMod>& type)
{
    type.Field("mutators", &MutatorContentMod::mutators);
}

void VehicleContentMod::Describe(Class<VehicleContentMod>& type)
{
// The registered name is the member's own spelling, so renaming a member renames the field too.
#define FIELD(name) type.Field(#name, &VehicleContentMod::name)
    FIELD(jeep);
    FIELD(jeepMachineGun);
    FIELD(quad);
    FIELD(tank);
    FIELD(apc);
    FIELD(attackBoat);
    FIELD(rhib);
    FIELD(attackHelicopter);
    FIELD(transportHelicopter);
    FIELD(attackPlane);
    FIELD(bombPlane);
    FIELD(turretMachineGun);
    FIELD(turretAntiTank);
    FIELD(turretAntiAir);
#undef FIELD
}

Ref<GameObject> VehicleContentMod::GetVehiclePrefab(VehicleSpawnType type) const
{
    switch (type)
    {
    case VehicleSpawnType::Jeep:
        return jeep;
    case VehicleSpawnType::JeepMachineGun:
        return jeepMachineGun;
    case VehicleSpawnType::Quad:
        return quad;
    case VehicleSpawnType::Tank:
        return tank;
    case VehicleSpawnType::AttackHelicopter:
        return attackHelicopter;
    case VehicleSpawnType::AttackPlane:
        return attackPlane;
    case VehicleSpawnType::Rhib:
        return rhib;
    case VehicleSpawnType::AttackBoat:
        return attackBoat;
    case VehicleSpawnType::BomberPlane:
        return bombPlane;
    case VehicleSpawnType::TransportHelicopter:
        return transportHelicopter;
    case VehicleSpawnType::Apc:
        return apc;
    // A type without a case gives an empty Ref, just as a member that was left unset does;
    // ModManager::LoadVehicles skips both.
    default:
        return {};
    }
}

Ref<GameObject> VehicleContentMod::GetVehiclePrefab(TurretSpawnType type) const
{
    switch (type)
    {
    case TurretSpawnType::MachineGun:
        return turretMachineGun;
    case TurretSpawnType::AntiTank:
        return turretAntiTank;
    case TurretSpawnType::AntiAir:
        return turretAntiAir;
    }
    return {};
}
