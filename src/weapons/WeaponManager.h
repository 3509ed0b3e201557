/*
 * Holds the weapon entries and the lists from which players' and bots' weapons are chosen. Static
 * getters such as GetAiWeaponPrimary go through the instance, so a manager must have been through
 * Awake before they are called. LoadCatalogue needs no instance, since it fills only static lists.
 * The bots' getters also depend on SetupAiWeaponEntries, and find empty lists until it has run.
 */
#pragma once

#include "engine/scene/Behaviour.h"
#include "weapons/WeaponEntry.h"

#include <array>
#include <map>

class ModInformation;

/// Every weapon that soldiers can carry.
class WeaponManager : public Behaviour
{
public:
    using Entries = std::vector<Ref<WeaponEntry>>;
    using TeamEntries = std::array<Entries, 2>;

    static void LoadCatalogue(); // once, before templates that name its entries

    void Awake() override;

    void PrepareWeapons() const; // those that nobody has unlocked as well
    static void ClearContentModWeapons();
    // Goes through allWeapons alone, so it has to run again after an entry is added there.
    void CalculateWeaponNameHashes();
    static int HashName(const std::string& name); // the same on every machine
    static void UnlockSecretWeapon();
    static void UnlockSecretHalloweenWeapon();

    static Entries GetWeaponEntriesOfSlot(WeaponSlot slot);
    static Ref<WeaponEntry> GetWeaponEntryByName(const std::string& name,
                                                 const Ref<ModInformation>& prioritizedMod = {});
    static std::map<std::string, Entries> GetWeaponTagDictionary(WeaponSlot slot,
                                                                 const std::vector<std::string>& officialTags,
                                                                 std::vector<std::string>& sortedTags,
                                                                 bool allSlots);
    static void AssignAutomaticTag(WeaponEntry& entry);

    void SetupAiWeaponEntries(const Entries& entries); // what bots of either team may carry
    static bool CanBeUsedByAi(const Ref<WeaponEntry>& entry, int team);
    static Ref<WeaponEntry> GetAiEntry(const Entries& entries, const LoadoutPickStrategy& strategy);
    // Returns an empty reference if the team has no such weapon, and throws for a team other than
    // 0 or 1. The four getters below behave the same way.
    static Ref<WeaponEntry> GetAiWeaponPrimary(const LoadoutPickStrategy& strategy, int team)
    {
        return GetAiEntry(instance->aiPrimary.at(team), strategy);
    }
    static Ref<WeaponEntry> GetAiWeaponSecondary(const LoadoutPickStrategy& strategy, int team)
    {
        return GetAiEntry(instance->aiSecondary.at(team), strategy);
    }
    static Ref<WeaponEntry> GetAiWeaponAllGear(const LoadoutPickStrategy& strategy, int team)
    {
        return GetAiEntry(instance->aiAllGear.at(team), strategy);
    }
    static Ref<WeaponEntry> GetAiWeaponSmallGear(const LoadoutPickStrategy& strategy, int team)
    {
        return GetAiEntry(instance->aiSmallGear.at(team), strategy);
    }
    // Draws on gear from slots other than Primary, Secondary and Gear.
    static Ref<WeaponEntry> GetAiWeaponLargeGear(const LoadoutPickStrategy& strategy, int team)
    {
        return GetAiEntry(instance->aiLargeGear.at(team), strategy);
    }

    static inline Ref<WeaponManager> instance;

    Entries weapons;    // the built-in ones; bots know some of them by their places
    Entries allWeapons; // with unlocked ones and those of mods
    // Kept apart from weapons, and added to allWeapons only by Unlock.
    Ref<WeaponEntry> secretWeapon, secretMemeWeapon, secretHalloweenWeapon;
    // The index is the team. An entry that both teams may use stands in the lists of both.
    TeamEntries aiPrimary, aiSecondary, aiAllGear, aiSmallGear, aiLargeGear;

private:
    // Shared by all managers, so a new one starts from the same entries without reading the file
    // again.
    static inline Entries catalogue, secrets;

    // Stores the key if it is new and adds the entry to allWeapons if it is not there yet, so
    // repeated calls change nothing further.
    static void Unlock(const char* key, const Ref<WeaponEntry>& entry);
};
