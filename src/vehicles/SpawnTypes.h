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
    Rhib,
    AttackBoat,
    BomberPlane,
    TransportHelicopter,
    Apc,
    ZO136ROR_Odedo,
    FT136HAW_Calder,
    Davozov4A,
    Doraviv2E2V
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
