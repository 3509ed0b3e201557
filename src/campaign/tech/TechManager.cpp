/*
 * Records which technologies each team owns and turns them into the equipment of a battle. The
 * knowledge lies in the campaign's cachedState, which must exist and contain the team, or the
 * access throws. Every question about ownership goes through IsTechIdUnlocked, also for whole
 * trees and for GenerateTeamInfo. The latter adds all weapons of the owned groups, but chooses
 * just one vehicle and one turret for each slot.
 */
#include "campaign/tech/TechManager.h"

#include "battle/ActorManager.h"
#include "campaign/CampaignBase.h"
#include "campaign/tech/CampaignTeamPrefabs.h"
#include "campaign/tech/TechTree.h"
#include "mods/ModManager.h"
#include "weapons/WeaponManager.h"

#include <algorithm>
#include <map>

namespace
{
/// For each kind of spawner what has the highest priority among all that the team owns; the first of equals.
template <class Slot, class Group, class Name>
void ChoosePrefabs(int team, const std::vector<Group>& groups, Name name,
                   const std::vector<Ref<GameObject>>& defaults, TeamInfo& info,
                   void (TeamInfo::*set)(Slot, const Ref<GameObject>&))
{
    std::map<Slot, int> priorities;
    for (const Group& group : groups)
        if (TechManager::IsTechIdUnlocked(team, group.techId))
            for (const auto& entry : group.entries)
            {
                // The first entry for a slot always counts, even with a negative priority. Of 0, 5
                // and 5 the second replaces the first, and the third is skipped as an equal.
                const auto [known, isNew] = priorities.try_emplace(entry.slot, entry.priority);
                if (!isNew && entry.priority <= known->second)
                    continue;
                known->second = entry.priority;
                const auto slot = static_cast<std::size_t>(entry.slot);
                // An empty name takes the default whose index is the slot's number, or an empty
                // Ref if the list is too short. Slots without any owned entry are never set here.
                const std::string& wanted = entry.*name;
                (info.*set)(entry.slot, !wanted.empty()          ? ModManager::GetVehiclePrefabByName(wanted)
                                        : slot < defaults.size() ? defaults[slot]
                                                                 : Ref<GameObject>());
            }
}
} // namespace

void TechManager::UnlockTechId(int team, const std::string& techId)
{
    // Unlocking the same technology twice changes nothing, since the ids form a set.
    CampaignBase::cachedState.value().teamTechStatus.at(team).AddTechId(techId);
}

bool TechManager::IsTechIdUnlocked(int team, const std::string& techId)
{
    return CampaignBase::cachedState.value().teamTechStatus.at(team).HasTechId(techId);
}

bool TechManager::IsTechTreeCompleted(int team, const TechTree& tree)
{
    // A tree without entries counts as completed.
    return std::ranges::all_of(
        tree.entries, [&](const TechTreeEntry& entry) { return IsTechIdUnlocked(team, entry.techId); });
}

TeamInfo TechManager::GenerateTeamInfo(int team, const CampaignTeamPrefabs& teamPrefabs)
{
    TeamInfo info;
    for (const WeaponGroup& group : teamPrefabs.weaponGroups)
        if (IsTechIdUnlocked(team, group.techId))
            for (const std::string& name : group.weaponEntryNames)
                if (const Ref<WeaponEntry> entry = WeaponManager::GetWeaponEntryByName(name))
                    info.AddWeaponEntry(entry);
    const ActorManager& defaults = *ActorManager::instance;
    ChoosePrefabs(team, teamPrefabs.vehicleGroups, &VehicleEntry::vehicleName, defaults.defaultVehiclePrefabs,
                  info, &TeamInfo::SetVehicle);
    ChoosePrefabs(team, teamPrefabs.turretGroups, &TurretEntry::turretName, defaults.defaultTurretPrefabs,
                  info, &TeamInfo::SetTurret);
    return info;
}
