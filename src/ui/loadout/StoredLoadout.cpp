/*
 * Keeps the player's loadout in the preferences, with the name hash of one entry under the key of
 * each place. LoadInitialLoadout first stores suggestions for keys that don't exist yet and then
 * looks up each place among the weapons he may use. After a choice, StoreChanges writes back the
 * places that differ.
 */
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "engine/files/Preferences.h"
#include "ui/loadout/LoadoutUi.h"
#include "weapons/WeaponManager.h"

namespace
{
// Stored for a place left empty on purpose; a missing key means that nothing was ever stored for
// it.
constexpr int nothing = -1;
} // namespace

void LoadoutUi::StoreSuggestions()
{
    // If two entries are suggested for one place, the first wins, as its key exists by the time
    // the second is tried.
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->weapons)
        if (entry->isDeafaultWp && !Preferences::Has(GetSlotName(entry->deafaultWpSlot)))
            SaveDefaultSlotEntry(entry->deafaultWpSlot, entry);
}

bool LoadoutUi::IsOffered(const Ref<WeaponEntry>& entry)
{
    const CurrentBattle& game = *CurrentBattle::instance;
    const int team = CurrentBattle::PlayerTeam();
    // The team's own list is asked last, so a spectator never needs one.
    return team == CurrentBattle::SPECTATOR_TEAM || game.gameModeParameters->playerHasAllWeapons ||
           game.teamInfo.team.at(team).IsWeaponEntryAvailable(entry);
}

LoadoutSet LoadoutUi::LoadInitialLoadout()
{
    StoreSuggestions();
    LoadoutSet loadout;
    loadout.primary = LoadSlotEntry(WeaponSlot::Primary, "primary");
    loadout.secondary = LoadSlotEntry(WeaponSlot::Secondary, "secondary");
    loadout.gear1 = LoadSlotEntry(WeaponSlot::Gear, "gear1");
    loadout.gear2 = LoadSlotEntry(WeaponSlot::LargeGear, "gear2");
    // A large piece in gear2 also occupies the third place, just as in PutIn.
    if (!IsLargeEntry(loadout.gear2))
        loadout.gear3 = LoadSlotEntry(WeaponSlot::Gear, "gear3");
    return loadout;
}

/// What is no longer there, or no longer allowed, is replaced by the first of its kind.
Ref<WeaponEntry> LoadoutUi::LoadSlotEntry(WeaponSlot entrySlot, const std::string& keyName)
{
    // GetInt gives the same -1 for a missing key as for an emptied place, so only Has can tell
    // them apart.
    const bool isStored = Preferences::Has(keyName);
    const int hash = Preferences::GetInt(keyName, nothing);
    if (isStored && hash == nothing)
        return {};
    const auto fits = [&](const WeaponEntry& entry) {
        // Small gear is accepted for gear2 only if something was stored there; otherwise the
        // search is for a large piece.
        return entry.slot == entrySlot ||
               (isStored && entrySlot == WeaponSlot::LargeGear && entry.slot == WeaponSlot::Gear);
    };
    Ref<WeaponEntry> first;
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
    {
        if (!fits(*entry) || entry->hidden || !IsOffered(entry) || !entry->IsWon())
            continue;
        // With nothing stored, the first fitting entry will do. Otherwise the search goes on for
        // the right hash and keeps the first as a fallback, which stays empty if nothing fits.
        if (!isStored || entry->nameHash == hash)
            return entry;
        if (!first)
            first = entry;
    }
    return first;
}

void LoadoutUi::SaveDefaultSlotEntry(int slot, const Ref<WeaponEntry>& entry)
{
    Preferences::SetInt(GetSlotName(slot), entry ? entry->nameHash : nothing);
    // Keeps the stored places consistent, and the existing key also stops a later suggestion for
    // gear3.
    if (slot == SLOT_GEAR_2 && IsLargeEntry(entry))
        Preferences::SetInt("gear3", nothing);
    Preferences::Save();
}

/// One choice may move other things.
void LoadoutUi::StoreChanges(LoadoutSet before, LoadoutSet now)
{
    // Places that didn't change aren't written, so a stored weapon that was merely replaced for
    // this battle isn't forgotten.
    for (int slot = SLOT_PRIMARY; slot <= SLOT_GEAR_3; ++slot)
        if (const Ref<WeaponEntry>& entry = PlaceOf(now, slot); entry != PlaceOf(before, slot))
            Preferences::SetInt(GetSlotName(slot), entry ? entry->nameHash : nothing);
    Preferences::Save();
}

std::string LoadoutUi::GetSlotName(int slot)
{
    constexpr const char* names[]{"primary", "secondary", "gear1", "gear2", "gear3"};
    // Slots above 4 share the last name; a negative one must not get here.
    return names[slot < SLOT_GEAR_3 ? slot : SLOT_GEAR_3];
}
