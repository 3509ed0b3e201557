/*
 * Reads the weapon catalogue from JSON, keeps the list of weapons now available and picks entries
 * by slot, by name or for bots. LoadCatalogue fills static lists once; Awake copies them into the
 * instance, adds the unlocked secret weapons and computes the name hashes. SetupAiWeaponEntries
 * then sorts the entries it is given into lists for each team, and CanBeUsedByAi and the pickers
 * for bots read those.
 */
#include "weapons/WeaponManager.h"

#include "battle/CurrentBattle.h"
#include "engine/content/Content.h"
#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/files/Json.h"
#include "engine/files/Preferences.h"
#include "engine/files/Text.h"
#include "engine/math/Random.h"
#include "engine/scene/Class.h"
#include "engine/scene/GameObject.h"
#include "vehicles/TemplatePreparation.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <codecvt>
#include <locale>

namespace
{
constexpr const char *SECRET_WEAPON_KEY = "railgun unlock", *SECRET_HALLOWEEN_WEAPON_KEY = "sword unlock";

Ref<WeaponEntry> ReadEntry(const Json& json)
{
    WeaponEntry& entry = *new WeaponEntry;
    classOf<WeaponEntry>->ReadFields(&entry, {json});
    return entry;
}

/// Templates call it "content:catalogue/ak47".
void Publish(const Ref<WeaponEntry>& entry)
{
    // The prefab's name is the key, so an entry needs its prefab by now.
    Content::Add("catalogue/" + entry->prefab->name, *entry);
}
} // namespace

void WeaponManager::Awake()
{
    // Must come first: ClearContentModWeapons is static and works through the instance.
    instance = *this;
    LoadCatalogue();
    weapons = catalogue;
    // The places follow the order in which LoadCatalogue reads the three secret weapons.
    secretWeapon = secrets.at(0);
    secretMemeWeapon = secrets.at(1);
    secretHalloweenWeapon = secrets.at(2);
    ClearContentModWeapons();
    CalculateWeaponNameHashes();
}

void WeaponManager::LoadCatalogue()
{
    // The lists are static, so a later call, such as the one in Awake, neither reads nor publishes
    // the entries again.
    if (!catalogue.empty())
        return;
    const std::string file = Folders::GetData() + "/weapons/catalogue.json";
    const Json rows = ParseJson(ReadText(file), file);
    for (const Json& row : rows.at("weapons"))
        catalogue.push_back(ReadEntry(row));
    for (const char* secret : {"secretWeapon", "secretMemeWeapon", "secretHalloweenWeapon"})
        secrets.push_back(ReadEntry(rows.at(secret)));
    // Secret weapons are published too, so templates can name them before anyone unlocks them.
    for (const Entries* const entries : {&catalogue, &secrets})
        for (const Ref<WeaponEntry>& entry : *entries)
            Publish(entry);
}

void WeaponManager::PrepareWeapons() const
{
    // Works on a copy, so that adding the secret weapons here does not make them available.
    Entries all = allWeapons;
    all.insert(all.end(), {secretWeapon, secretMemeWeapon, secretHalloweenWeapon});
    for (const Ref<WeaponEntry>& entry : all)
        for (const Ref<Weapon>& weapon : entry->prefab->FindAllInChildren<Weapon>(true))
            TemplatePreparation::SetupWeaponPrefab(*weapon);
}

void WeaponManager::ClearContentModWeapons()
{
    // Drops everything added since the start, then puts back the secret weapons whose keys are
    // stored. The instance's weapons list must therefore be set already.
    instance->allWeapons = instance->weapons;
    if (Preferences::Has(SECRET_WEAPON_KEY))
        UnlockSecretWeapon();
    if (Preferences::Has(SECRET_HALLOWEEN_WEAPON_KEY))
        UnlockSecretHalloweenWeapon();
}

void WeaponManager::CalculateWeaponNameHashes()
{
    // A hash of -1 means not computed yet, so repeated calls only fill in newcomers.
    for (const Ref<WeaponEntry>& entry : allWeapons)
        if (entry->nameHash == -1)
            entry->nameHash = HashName(entry->name);
}

/// The player's choices are stored as these numbers.
int WeaponManager::HashName(const std::string& name)
{
    // Hashes UTF-16 units, not bytes, so a letter outside ASCII counts as one or two units.
    // from_bytes throws std::range_error if the name is not valid UTF-8.
    std::wstring_convert<std::codecvt_utf8_utf16<char16_t>, char16_t> converter;
    // Units at even and odd places feed two separate hashes. For "AB", 5381 * 33 = 177573 is
    // combined with 65 to give 177636 and with 66 to give 177639. The type is unsigned because the
    // products are meant to wrap around, which would be undefined for int. Changing a constant or
    // the order changes every number already stored.
    std::uint32_t even = 5381, odd = 5381;
    bool isOdd = false;
    for (const char16_t unit : converter.from_bytes(name))
    {
        std::uint32_t& hash = isOdd ? odd : even;
        hash = (hash * 33) ^ unit;
        isOdd = !isOdd;
    }
    return static_cast<int>(even + odd * 1566083941u);
}

void WeaponManager::Unlock(const char* key, const Ref<WeaponEntry>& entry)
{
    // Saves only on the first unlock; when ClearContentModWeapons restores a weapon, the key is
    // already there.
    if (!Preferences::Has(key))
    {
        Preferences::SetInt(key, 1);
        Preferences::Save();
    }
    Entries& all = instance->allWeapons;
    // Unlocking twice must not list the weapon twice.
    if (std::ranges::find(all, entry) != all.end())
        return;
    all.push_back(entry);
    // The new entry was not in allWeapons when Awake computed the hashes, so it may still lack
    // one.
    instance->CalculateWeaponNameHashes();
}

void WeaponManager::UnlockSecretWeapon()
{
    // Both weapons share one key, so the connection at the time of the call decides which of them
    // appears, also when a stored unlock is restored.
    Unlock(SECRET_WEAPON_KEY,
           CurrentBattle::IsConnectedToSteam() ? instance->secretWeapon : instance->secretMemeWeapon);
}

void WeaponManager::UnlockSecretHalloweenWeapon()
{
    Unlock(SECRET_HALLOWEEN_WEAPON_KEY, instance->secretHalloweenWeapon);
}

WeaponManager::Entries WeaponManager::GetWeaponEntriesOfSlot(WeaponSlot slot)
{
    Entries found;
    std::ranges::copy_if(instance->allWeapons, std::back_inserter(found),
                         [&](const Ref<WeaponEntry>& entry) { return entry->slot == slot; });
    return found;
}

Ref<WeaponEntry> WeaponManager::GetWeaponEntryByName(const std::string& name,
                                                     const Ref<ModInformation>& prioritizedMod)
{
    Ref<WeaponEntry> found;
    for (const Ref<WeaponEntry>& entry : instance->allWeapons)
        if (ToLower(entry->name) == ToLower(name))
        {
            // Keeps looking for the prioritized mod's entry after a match. If no match comes from
            // that mod, the last one in the list wins; with no match at all the result is empty.
            found = entry;
            if (entry->sourceMod == prioritizedMod)
                break;
        }
    return found;
}

void WeaponManager::SetupAiWeaponEntries(const Entries& entries)
{
    // Emptied first, so the lists can be set up again without old entries or duplicates.
    for (TeamEntries* list : {&aiPrimary, &aiSecondary, &aiAllGear, &aiSmallGear, &aiLargeGear})
        *list = {};
    for (int team = 0; team < 2; ++team)
        for (const Ref<WeaponEntry>& entry : entries)
        {
            // For zombies, canUseByZombie replaces the test for hidden, so they can carry a hidden
            // weapon if it allows them to. Team 1 alone can be zombies.
            const bool isZombie = team == 1 && CurrentBattle::instance->isZombieMode,
                       isBarred = isZombie ? !entry->canUseByZombie : entry->hidden;
            if (!entry->usableByAi || isBarred ||
                !CurrentBattle::instance->teamInfo.team[team].IsWeaponEntryAvailable(entry))
                continue;
            if (entry->slot == WeaponSlot::Primary)
                aiPrimary[team].push_back(entry);
            else if (entry->slot == WeaponSlot::Secondary)
                aiSecondary[team].push_back(entry);
            else
            {
                // Gear is listed twice: an entry of slot Gear goes to aiAllGear and aiSmallGear,
                // one of any remaining slot to aiAllGear and aiLargeGear.
                aiAllGear[team].push_back(entry);
                (entry->slot == WeaponSlot::Gear ? aiSmallGear : aiLargeGear)[team].push_back(entry);
            }
        }
}

bool WeaponManager::CanBeUsedByAi(const Ref<WeaponEntry>& entry, int team)
{
    // Chooses the list by the same rule as SetupAiWeaponEntries, so the two have to change
    // together. A team other than 0 or 1 makes at throw.
    const TeamEntries& lists = entry->slot == WeaponSlot::Primary     ? instance->aiPrimary
                               : entry->slot == WeaponSlot::Secondary ? instance->aiSecondary
                                                                      : instance->aiAllGear;
    return std::ranges::find(lists.at(team), entry) != lists.at(team).end();
}

/// Looks first for the type, then for the distance; anything rather than nothing.
Ref<WeaponEntry> WeaponManager::GetAiEntry(const Entries& entries, const LoadoutPickStrategy& strategy)
{
    if (entries.empty())
        return {};
    // Starts at a random place and wraps around, so each entry is tried at most once: with 5
    // entries and a start at 3, the order is 3, 4, 0, 1, 2. The start must stay below the count,
    // as it also serves as an index in the last line.
    const std::size_t count = entries.size(), first = Random::RangeInt(0, static_cast<int>(count));
    Ref<WeaponEntry> remembered;
    for (std::size_t i = 0; i < count; ++i)
    {
        const Ref<WeaponEntry>& entry = entries[(first + i) % count];
        if (strategy.type != LoadoutType::Normal && entry->type != strategy.type)
            continue;
        if (strategy.distance == WeaponDistance::Any || entry->distance == WeaponDistance::Any ||
            entry->distance == strategy.distance)
            return entry;
        // Right type but wrong distance: kept in case nothing better follows, with a later one
        // replacing it.
        remembered = entry;
    }
    // If no entry has the type either, the one at the random start is taken.
    return remembered ? remembered : entries[first];
}
