/*
 * Writes battle set-ups to a configuration file, loads them into a fresh container and expects
 * each team's weapons, vehicle and skin to be the same entries as before. It also feeds the loader
 * text that is malformed, incomplete or unknown to it. The entries are first registered with the
 * managers, where loading can find them again. All tests use one path in the temporary directory
 * and write the file before they read it, so they must not run side by side.
 */
#include "support/TestLevel.h"

#include "battle/ActorManager.h"
#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"
#include "mods/SerializedGameInfo.h"
#include "soldiers/body/ActorSkin.h"
#include "weapons/WeaponManager.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace
{
std::string GetFile()
{
    return std::filesystem::temp_directory_path() / "team.cwg";
}

// A file refers to weapons by name, so an entry has to be in WeaponManager's list to be found
// again when the file is loaded.
Ref<WeaponEntry> AddWeapon(const std::string& name)
{
    auto& entry = *new WeaponEntry;
    entry.name = name;
    return WeaponManager::instance->allWeapons.emplace_back(entry);
}
} // namespace

TEST(SerializedGameInfo, ATeamComesBackAsItWasSaved)
{
    const TestLevel level;
    const Ref<WeaponEntry> rifle = AddWeapon("Rifle"), knife = AddWeapon("Knife");
    Ref<GameObject> tank = GameObject::Create("Tank");
    // Index 3 has to exist before the tank can be put there.
    ActorManager::instance->defaultVehiclePrefabs.resize(4);
    ActorManager::instance->defaultVehiclePrefabs[3] = tank;

    GameInfoContainer saved;
    saved.team[0].AddWeaponEntry(knife);
    saved.team[1].AddWeaponEntry(rifle);
    saved.team[1].SetVehicle(VehicleSpawnType::Tank, tank);
    SerializedGameInfo(saved).WriteToFile(GetFile());

    GameInfoContainer loaded;
    EXPECT_TRUE(SerializedGameInfo::DeserializeFile(GetFile(), loaded).playerHasAllWeapons);
    // The teams were given different weapons and only the second has a tank, so mixed up teams
    // would show here.
    for (const int team : {0, 1})
    {
        EXPECT_EQ(loaded.team[team].availableWeapons, saved.team[team].availableWeapons);
        EXPECT_EQ(loaded.team[team].vehiclePrefab, saved.team[team].vehiclePrefab);
    }
}

/// They all have the same id.
TEST(SerializedGameInfo, ModsFromThisMachineAreToldApart)
{
    const TestLevel level;
    ModManager& mods = *ModManager::instance;
    for (const char* const folder : {"first", "second"})
    {
        auto& mod = *new ModInformation;
        mod.directoryName = folder;
        auto& skin = *new ActorSkin;
        skin.name = "Guard";
        mods.actorSkins.emplace_back(skin);
        // Both skins are called "Guard", which leaves the folder of the mod as the only difference
        // between them.
        mods.skinSourceMod.emplace(skin, mod);
    }
    // Each skin gets its turn, because a loader that simply took the first "Guard" would still be
    // right for one of the two.
    for (const Ref<ActorSkin>& chosen : mods.actorSkins)
    {
        GameInfoContainer saved, loaded;
        saved.team[0].skin = chosen;
        SerializedGameInfo(saved).WriteToFile(GetFile());
        SerializedGameInfo::DeserializeFile(GetFile(), loaded);
        EXPECT_EQ(loaded.team[0].skin, chosen);
    }
    ModManager::ClearContentModData();
}

// A file's text and what becomes of it. The weapons are those left after loading, out of the seven
// that the team has before, also when the file is refused.
struct BadFile
{
    const char* text;
    bool isRefused;
    std::size_t weapons; // of the first team
};

TEST(SerializedGameInfo, FilesFromElsewhereChangeOnlyWhatTheyKnow)
{
    const TestLevel level;
    AddWeapon("Rifle");
    // In the fifth row only "Rifle" is registered, so "Gone" is dropped and 1 remains. Neither its
    // key "new" nor the vehicle types 99 and -1 in the last row may get a file refused.
    for (
        const BadFile& row :
        {BadFile{"nonsense", true, 7}, BadFile{"[]", true, 7}, BadFile{"{}", false, 7},
         BadFile{R"({"teamInfo": [{}]})", false, 0},
         BadFile{
             R"({"teamInfo": [{"availableWeapons": [{"name": "Rifle"}, {"name": "Gone"}]}, {}, {}], "new": 1})",
             false, 1},
         BadFile{R"({"teamInfo": [{"vehicleConfiguration": [{"type": 99}, {"type": -1}]}]})", false, 0}})
    {
        WriteFile(GetFile(), row.text);
        GameInfoContainer game;
        // With seven to start from, 7 means that the team was left alone and 0 that it was
        // emptied: "{}" names no teams and keeps them, while an empty team entry clears the list.
        for (int i = 0; i < 7; ++i)
            game.team[0].AddWeaponEntry(*new WeaponEntry);
        if (row.isRefused)
            EXPECT_THROW(SerializedGameInfo::DeserializeFile(GetFile(), game), ContentError) << row.text;
        else
            SerializedGameInfo::DeserializeFile(GetFile(), game);
        EXPECT_EQ(game.team[0].availableWeapons.size(), row.weapons) << row.text;
    }
    std::filesystem::remove(GetFile());
}
