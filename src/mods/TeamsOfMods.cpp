/*
 * Lays the content of one mod over both teams: first weapons, then vehicles and turrets, then the
 * skin. What the mod doesn't offer leaves the vehicle or skin already there, so a mod applied
 * later wins over an earlier one.
 */
#include "battle/GameInfoContainer.h"
#include "engine/platform/Log.h"
#include "mods/ContentMods.h"
#include "mods/ModInformation.h"

// What teams get from mods. The rest of them lies where they fight.

void GameInfoContainer::AdditiveLoadSingleMod(ModInformation& mod)
{
    Log("Load mod team info: " + mod.title);
    for (const int index : {0, 1})
        team[index].AdditiveLoadSingleMod(mod, index);
}

void TeamInfo::ApplyVehiclesOfMod(const ModInformation& sourceMod)
{
    if (!sourceMod.HasVehicleContentMod())
        return;
    const VehicleContentMod& content = *sourceMod.vehicleContentMod;
    for (int type = 0; type < vehicleSpawnTypes; ++type)
        if (const Ref<GameObject> offered = content.GetVehiclePrefab(static_cast<VehicleSpawnType>(type)))
            vehiclePrefab[type] = offered;
    // Must stay ahead of the loop below, so that the turrets of the mod go on top of the defaults.
    UseDefaultTurrets();
    for (int type = 0; type < turretSpawnTypes; ++type)
        if (const Ref<GameObject> offered = content.GetVehiclePrefab(static_cast<TurretSpawnType>(type)))
            turretPrefab[type] = offered;
}

void TeamInfo::AdditiveLoadSingleMod(ModInformation& mod, int team)
{
    AddDefaultWeaponsOfMod(mod);
    ApplyVehiclesOfMod(mod);
    if (!mod.HasSkinContentMod())
        return;
    const std::vector<Ref<ActorSkin>>& skins = mod.skinContentMod->skins;
    // A mod with a single skin gives it to team 0; team 1 keeps its own.
    if (static_cast<std::size_t>(team) < skins.size())
        skin = skins[team];
}
