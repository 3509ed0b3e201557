#pragma once

#include "engine/scene/types/EnumType.h"

enum class VehicleSpawnType
{
    Jeep,
    JeepMachineGun,
    Quad,
    Tank,
    AttackHelicopter,
    AttackPlane,
    Rhib, // the rubber boat; files know all of them by these names
    AttackBoat,
    BomberPlane,
    TransportHelicopter,
    Apc,
    ZO136ROR_Odedo,  // rocket carrier
    FT136HAW_Calder, // flak tank
    Davozov4A,       // assault car
    Doraviv2E2V      // mech
};
constexpr int vehicleSpawnTypes = 15;
void Describe(Enum<VehicleSpawnType>& type);

enum class TurretSpawnType
{
    MachineGun,
    AntiTank,
    AntiAir
};
constexpr int turretSpawnTypes = 3;
void Describe(Enum<TurretSpawnType>& type);
