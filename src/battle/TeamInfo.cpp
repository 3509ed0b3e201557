/*
 * Keeps the choice of weapons, vehicles and turrets for a team and fills it with defaults. Weapons
 * are a list without duplicates, built by adding entries one at a time, while vehicles and turrets
 * are fixed tables indexed by spawn type. Loading defaults therefore adds to the weapons that are
 * there but overwrites both tables. The managers for weapons and actors must exist before defaults
 * are asked for.
 */
#include "battle/TeamInfo.h"

#include "battle/ActorManager.h"
#include "weapons/WeaponEntry.h"
#include "weapons/WeaponManager.h"

#include <algorithm>

namespace
{
/// Missing ones at the end are none.
template <std::size_t types>
void SetDefaults(std::array<Ref<GameObject>, types>& prefabs, const std::vector<Ref<GameObject>>& defaults)
{
    // Writes every slot, so nothing of an earlier choice remains. With 2 defaults for 4 types,
    // slots 2 and 3 become empty; defaults beyond the table are ignored.
    for (std::size_t type = 0; type < types; ++type)
        prefabs[type] = type < defaults.size() ? defaults[type] : Ref<GameObject>();
}

template <std::size_t types>
std::vector<Ref<GameObject>> GetThoseThatExist(const std::array<Ref<GameObject>, types>& prefabs)
{
    std::vector<Ref<GameObject>> found;
    // The result is packed: a table of A, none, B gives A, B, so an index in it is no longer a
    // spawn type.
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
    team.UseDefaultVehicles();
    team.UseDefaultTurrets();
    return team;
}

void TeamInfo::UseDefaultVehicles()
{
    SetDefaults(vehiclePrefab, ActorManager::instance->defaultVehiclePrefabs);
}

void TeamInfo::UseDefaultTurrets()
{
    SetDefaults(turretPrefab, ActorManager::instance->defaultTurretPrefabs);
}

void TeamInfo::AddWeaponEntry(const Ref<WeaponEntry>& entry)
{
    // This check keeps entries unique, so adding the defaults twice changes nothing.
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
    // A type outside the table throws std::out_of_range.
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
    // An empty reference matches the entries without a source mod.
    AddDefaultWeaponsOfMod({});
    UseDefaultVehicles();
    UseDefaultTurrets();
}

void TeamInfo::AddDefaultWeaponsOfMod(const Ref<ModInformation>& sourceMod)
{
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
        if (entry->isAvailableByDefault && entry->sourceMod == sourceMod)
            AddWeaponEntry(entry);
}
