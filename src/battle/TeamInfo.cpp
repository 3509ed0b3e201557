#include "battle/TeamInfo.h"

#include "battle/ActorManager.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"
#include "weapons/WeaponEntry.h"
#include "weapons/WeaponManager.h"

#include <algorithm>

namespace
{
/// Missing ones at the end are none.
template <std::size_t types>
void SetDefaults(std::array<Ref<GameObject>, types>& prefabs, const std::vector<Ref<GameObject>>& defaults)
{
    for (std::size_t type = 0; type < types; ++type)
        prefabs[type] = type < defaults.size() ? defaults[type] : Ref<GameObject>();
}

template <std::size_t types>
std::vector<Ref<GameObject>> GetThoseThatExist(const std::array<Ref<GameObject>, types>& prefabs)
{
    std::vector<Ref<GameObject>> found;
    std::ranges::copy_if(prefabs, std::back_inserter(found),
                         [](const Ref<GameObject>& prefab) { return !!prefab; });
    return found;
}
} // namespace

TeamInfo TeamInfo::Default()
{
    TeamInfo team;
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
        if (entry->isAvailableByDefault)
            team.AddWeaponEntry(entry);
    SetDefaults(team.vehiclePrefab, ActorManager::instance->defaultVehiclePrefabs);
    SetDefaults(team.turretPrefab, ActorManager::instance->defaultTurretPrefabs);
    return team;
}

void TeamInfo::AddWeaponEntry(const Ref<WeaponEntry>& entry)
{
    if (!IsWeaponEntryAvailable(entry))
        availableWeapons.push_back(entry);
}

void TeamInfo::RemoveWeaponEntry(const Ref<WeaponEntry>& entry)
{
    std::erase(availableWeapons, entry);
}

bool TeamInfo::IsWeaponEntryAvailable(const Ref<WeaponEntry>& entry) const
{
    return std::ranges::find(availableWeapons, entry) != availableWeapons.end();
}

void TeamInfo::SetVehicle(VehicleSpawnType type, const Ref<GameObject>& prefab)
{
    vehiclePrefab.at(static_cast<int>(type)) = prefab;
}

void TeamInfo::SetTurret(TurretSpawnType type, const Ref<GameObject>& prefab)
{
    turretPrefab.at(static_cast<int>(type)) = prefab;
}

std::vector<Ref<GameObject>> TeamInfo::AvailableVehiclePrefabs() const
{
    return GetThoseThatExist(vehiclePrefab);
}

std::vector<Ref<GameObject>> TeamInfo::AvailableTurretPrefabs() const
{
    return GetThoseThatExist(turretPrefab);
}

void TeamInfo::LoadOfficial()
{
    AddDefaultWeaponsOfMod({});
    SetDefaults(vehiclePrefab, ActorManager::instance->defaultVehiclePrefabs);
    SetDefaults(turretPrefab, ActorManager::instance->defaultTurretPrefabs);
}

void TeamInfo::AddDefaultWeaponsOfMod(const Ref<ModInformation>& sourceMod)
{
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
        if (entry->isAvailableByDefault && ModManager::GetWeaponEntrySourceMod(entry) == sourceMod)
            AddWeaponEntry(entry);
}

void TeamInfo::ApplyVehiclesOfMod(const ModInformation& sourceMod)
{
    if (!sourceMod.HasVehicleContentMod())
        return;
    const VehicleContentMod& content = *sourceMod.vehicleContentMod;
    for (int type = 0; type < vehicleSpawnTypes; ++type)
        if (const Ref<GameObject> offered = content.GetVehiclePrefab(static_cast<VehicleSpawnType>(type)))
            vehiclePrefab[type] = offered;
    SetDefaults(turretPrefab, ActorManager::instance->defaultTurretPrefabs);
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
    if (!skins.empty())
        skin = skins[std::min(static_cast<std::size_t>(team), skins.size() - 1)];
}
