/*
 * Sorts weapons into groups by tag. An entry without tags gets some from its slot and its prefab's
 * configuration, and they are stored in the entry, so later calls find them there.
 * GetWeaponTagDictionary returns the groups and fills sortedTags with the order to list them in:
 * official tags first, then the others by size.
 */
#include "engine/files/Text.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponManager.h"
#include "weapons/projectiles/ExplodingProjectile.h"
#include "weapons/projectiles/GrenadeProjectile.h"

#include <algorithm>

namespace
{
std::string TagOfGear(const WeaponConfiguration& configuration)
{
    const Ref<GameObject>& projectile = configuration.projectilePrefab;
    // Asked first, so a projectile with both components counts as a grenade.
    if (projectile && projectile->FindComponent<GrenadeProjectile>())
        return "GRENADES";
    return projectile && projectile->FindComponent<ExplodingProjectile>() ? "ANTI ARMOR" : "EQUIPMENT";
}

std::string TagOfPrimary(const WeaponConfiguration& configuration)
{
    // Several projectiles a shot outweigh automatic fire.
    if (configuration.projectilesPerShot >= 2)
        return "CLOSE QUARTERS";
    return configuration.auto_ ? "ASSAULT" : "MARKSMAN";
}
} // namespace

void WeaponManager::AssignAutomaticTag(WeaponEntry& entry)
{
    const WeaponConfiguration& configuration = entry.prefab->GetComponent<Weapon>().configuration;
    if (entry.slot == WeaponSlot::Gear || entry.slot == WeaponSlot::LargeGear)
    {
        // Gear gets this one tag and leaves here, so it is not marked as stealthy even when it is
        // quiet.
        entry.tags = {TagOfGear(configuration)};
        return;
    }
    entry.tags = {entry.slot == WeaponSlot::Primary ? TagOfPrimary(configuration)
                  : configuration.auto_             ? "PDW"
                                                    : "HANDGUNS"};
    if (!configuration.loud)
        entry.tags.push_back("STEALTH");
}

std::map<std::string, WeaponManager::Entries>
WeaponManager::GetWeaponTagDictionary(WeaponSlot slot, const std::vector<std::string>& officialTags,
                                      std::vector<std::string>& sortedTags, bool allSlots)
{
    Entries source = allSlots ? instance->allWeapons : GetWeaponEntriesOfSlot(slot);
    if (!allSlots && slot == WeaponSlot::Gear)
        std::ranges::copy(GetWeaponEntriesOfSlot(WeaponSlot::LargeGear), std::back_inserter(source));

    std::map<std::string, Entries> groups;
    for (const Ref<WeaponEntry>& entry : source)
    {
        if (entry->tags.empty())
            AssignAutomaticTag(*entry);
        // An entry stands in the group of each of its tags: a quiet handgun is found under
        // HANDGUNS and under STEALTH. Upper case brings differently written tags together.
        for (const std::string& tag : entry->tags)
            if (!tag.empty())
                groups[ToUpper(tag)].push_back(entry);
    }
    sortedTags.clear();
    for (const auto& [tag, entries] : groups)
        if (std::ranges::find(officialTags, tag) == officialTags.end())
            sortedTags.push_back(tag);
    // The map delivers tags in alphabetical order and the stable sort keeps it among equals: with
    // A 2, B 5 and C 2 entries the result is B, A, C.
    std::ranges::stable_sort(sortedTags, std::greater(),
                             [&](const std::string& tag) { return groups[tag].size(); });
    sortedTags.insert(sortedTags.begin(), officialTags.begin(), officialTags.end());
    // Official tags without weapons get an empty group, so that every name in sortedTags has one.
    for (const std::string& tag : officialTags)
        groups.try_emplace(tag);
    return groups;
}
