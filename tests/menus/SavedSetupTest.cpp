/*
 * Sets up an instant action battle in the menus, saves it on the save page under a name and
 * expects to get it back by choosing that name in the configuration dropdown. Two tests call
 * Program::Restart between saving and choosing, so what comes back has to come from the file. The
 * third goes on in the same run and feeds the page bad names and the dropdown damaged files. All
 * of them share the folder of saved setups and the static instances of the game, hence the tidying
 * at the end of each.
 */
#include "support/Hands.h"
#include "support/Program.h"

#include "engine/Engine.h"
#include "engine/files/File.h"
#include "engine/scene/World.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "menus/InstantActionMaps.h"
#include "menus/MainMenu.h"
#include "menus/SaveConfigurationPage.h"
#include "menus/VehicleSwitch.h"
#include "mods/ModManager.h"
#include "mods/MutatorEntry.h"
#include "weapons/WeaponManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

TEST(SavedSetup, KeepsTheRulesThatWereChanged)
{
    const Program program;
    KeyHands mouse;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_INSTANT_ACTION);
    Engine::Run(0.1f);
    mouse.Press("Setup page/Safe/Places/Mutators");
    mouse.Press("低重力/On");
    mouse.Press("低重力/Configure");
    mouse.Press("Range/Slider"); // its middle
    mouse.Press("Mutator page/Safe/Done");
    // Goes through ModManager at each call instead of keeping a reference, so it can also be asked
    // after the restart.
    const auto getGravity = [] {
        return ModManager::instance->loadedMutators.at(0)->configuration.ranges.at(0).value;
    };
    // The press on the middle of the slider has set 0.55, a value that the later 1 can't be
    // mistaken for.
    EXPECT_EQ(getGravity(), 0.55f);
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_SAVE_GAME_CONFIG);
    Engine::Run(0.3f); // a double click would end here
    World::Find<SaveConfigurationPage>()->nameField->SetText("月球");
    mouse.Press("Save page/Safe/Save");

    // Spoils the value and switches the mutator off before the restart. If either survived in
    // memory or in other settings, the checks below would fail, so 0.55 has to come from the saved
    // setup.
    ModManager::instance->loadedMutators.at(0)->configuration.ranges.at(0).value = 1;
    ModManager::DisableAllMutators();
    Program::Restart();
    Dropdown& setups = *InstantActionMaps::instance->gameConfigDropdown;
    // The dropdown is set by index, so the name is turned into its distance from the first option.
    setups.SetValue(static_cast<int>(std::ranges::find(setups.options, "月球") - setups.options.begin()));
    EXPECT_EQ(getGravity(), 0.55f);
    // Loading has to switch the mutator on again, not just restore its number.
    EXPECT_EQ(ModManager::GetAllEnabledMutators().size(), 1u);
    ModManager::DisableAllMutators();
    std::filesystem::remove(SaveConfigurationPage::GetFolderPath() + "月球.cwg");
}

TEST(SavedSetup, IsFoundAgainAfterARestartAndPlayed)
{
    const Program program;
    KeyHands mouse;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_VEHICLE_SWITCH);
    Engine::Run(0.1f);
    VehicleSwitch::instance->ToggleAll();
    // Taken from team 1 only, so that the checks below can tell the two teams apart.
    const Ref<WeaponEntry> rifle = WeaponManager::instance->allWeapons.at(0);
    GameManager::instance->teamInfo.team[1].RemoveWeaponEntry(rifle);
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_SAVE_GAME_CONFIG);
    Engine::Run(0.1f);
    SaveConfigurationPage& page = *World::Find<SaveConfigurationPage>();
    page.nameField->SetText("小分队 1");
    mouse.Press("Save page/Safe/Save");
    EXPECT_TRUE(page.okFeedbackObject->IsActive());

    Program::Restart();
    // After the restart the jeep is back by default. Without this check the missing jeep further
    // down could be a leftover instead of a loaded rule.
    EXPECT_TRUE(GameManager::instance->teamInfo.team[0].GetVehicle(VehicleSpawnType::Jeep));
    InstantActionMaps& setup = *InstantActionMaps::instance;
    const auto& options = setup.gameConfigDropdown->options;
    const auto found = std::ranges::find(options, "小分队 1");
    // An unfound name would give an index one past the last option, so the test stops here.
    ASSERT_NE(found, options.end());
    setup.gameConfigDropdown->SetValue(static_cast<int>(found - options.begin()));
    const auto& teams = GameManager::instance->teamInfo.team;
    EXPECT_FALSE(teams[0].GetVehicle(VehicleSpawnType::Jeep));
    EXPECT_TRUE(teams[0].IsWeaponEntryAvailable(WeaponManager::instance->allWeapons.at(0)));
    EXPECT_FALSE(teams[1].IsWeaponEntryAvailable(WeaponManager::instance->allWeapons.at(0)));
    setup.StartOwnBattle();
    Program::WaitForBattle();
    std::filesystem::remove_all(SaveConfigurationPage::GetFolderPath());
}

TEST(SavedSetup, BadNamesAndDamagedFilesAreExplainedAndChangeNothing)
{
    Program program;
    const std::string folder = SaveConfigurationPage::GetFolderPath();
    // Counts from the parent folder downwards, because a name such as "../x" would put its file
    // beside the folder and not in it.
    const auto countFiles = [&] {
        const std::filesystem::recursive_directory_iterator all(folder + "..");
        return std::ranges::count_if(all,
                                     [](const auto& entry) { return entry.path().extension() == ".cwg"; });
    };
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_SAVE_GAME_CONFIG);
    Engine::Run(0.1f);
    SaveConfigurationPage& page = *World::Find<SaveConfigurationPage>();
    const auto before = countFiles();
    // Separators of both kinds, the parent folder, a line break and 500 characters: each has to be
    // refused with a text and without the sign of success.
    for (const std::string& name : {std::string("../x"), std::string("a/b"), std::string("a\\b"),
                                    std::string(".."), std::string("a\nb"), std::string(500, 'x')})
    {
        page.nameField->SetTextWithoutNotify(name);
        page.Save();
        EXPECT_FALSE(page.failureText->text.empty()) << name;
        EXPECT_FALSE(page.okFeedbackObject->IsActiveSelf()) << name;
    }
    EXPECT_EQ(countFiles(), before);
    // An empty name is no mistake: the setup is saved as MyNewConfig and chosen at once.
    page.nameField->SetText("");
    page.Save();
    EXPECT_TRUE(std::filesystem::exists(folder + "MyNewConfig.cwg"));
    EXPECT_EQ(InstantActionMaps::instance->GetGameConfiguration(), "MyNewConfig");

    WriteFile(folder + "Damaged.cwg", R"({"teamInfo": [)");
    WriteFile(folder + "Huge.cwg", "");
    // Sets the size to 2^33 bytes, 8 GiB, without writing them. The ull matters, since an int
    // can't be shifted that far.
    std::filesystem::resize_file(folder + "Huge.cwg", 1ull << 33);
    WriteFile(folder + "Notes.txt", "no setup");
    InstantActionMaps& setup = *InstantActionMaps::instance;
    setup.SetupGameConfigurationPaths();
    // Two entries stand before the files, and three .cwg files follow: Damaged at 2, Huge at 3 and
    // MyNewConfig at 4. Notes.txt doesn't count.
    EXPECT_EQ(setup.gameConfigDropdown->options.size(), 5u);
    const auto weapons = GameManager::instance->teamInfo.team[0].availableWeapons;
    for (const int damaged : {2, 3})
    {
        setup.gameConfigDropdown->SetValue(damaged);
        EXPECT_FALSE(setup.configurationFailure->text.empty());
        // A setup that can't be read sends the choice back to the first entry and leaves the
        // team's weapons as they were.
        EXPECT_EQ(setup.gameConfigDropdown->GetValue(), 0);
        EXPECT_EQ(GameManager::instance->teamInfo.team[0].availableWeapons, weapons);
    }
    std::filesystem::remove_all(folder);
    // Drops what was logged on the way, for which program isn't const here as it is in the other
    // tests.
    program.log.exceptions.clear();
}
