/*
 * Starts the whole program with sample mods and one damaged archive installed, and follows them
 * from the main menu into a battle and back. GetOffers sums up what the menu page and the managers
 * have received, so one string comparison shows whether each sample arrived or, after switching
 * them off, whether they have all gone. Loading goes on over several frames, which is why
 * WaitForMods has to run before anything is checked.
 */
#include "support/InstalledMods.h"
#include "support/Program.h"

#include "battle/ActorManager.h"
#include "engine/files/File.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Palette.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Text.h"
#include "menus/InstantActionMaps.h"
#include "menus/MainMenu.h"
#include "modes/GameModeBase.h"
#include "mods/LoadContentDialog.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"
#include "mods/MutatorEntry.h"
#include "soldiers/Actor.h"
#include "weapons/WeaponManager.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
// Gives up after 1000 frames, or 20 simulated seconds. The last tenth of a second lets the menu
// react to the end of loading.
void WaitForMods()
{
    for (int frames = 0; !ModManager::contentHasFinishedLoading && frames < 1000; ++frames)
        Engine::Run(0.02f);
    Engine::Run(0.1f);
}

bool Has(const std::vector<std::string>& options, const std::string& wanted)
{
    return std::ranges::find(options, wanted) != options.end();
}

/// What the samples bring along, as far as the menu offers it.
std::string GetOffers()
{
    // The words come in a fixed order, each followed by a space, so the caller can compare the
    // whole string. It stays empty if nothing is offered.
    const InstantActionMaps& page = *InstantActionMaps::instance;
    const ModManager& mods = *ModManager::instance;
    std::string offers;
    if (WeaponManager::GetWeaponEntryByName("Storm Rifle"))
        offers += "weapon ";
    if (!mods.vehiclePrefabs[static_cast<int>(VehicleSpawnType::Jeep)].empty())
        offers += "vehicle ";
    if (Has(page.skinDropdowns.at(0)->options, "Amber Guard"))
        offers += "skin ";
    // The loaded mutators include the built-in ones, so only a larger number shows that a mod has
    // added some.
    if (mods.loadedMutators.size() > mods.builtInMutators.size())
        offers += "mutator ";
    if (Has(page.gameModeDropdown->options, "King of the Hill"))
        offers += "mode ";
    return offers;
}
} // namespace

TEST(InstalledMods, TakePartFromTheNextStartOnUntilTheyAreSwitchedOff)
{
    // Declared before the program and therefore destroyed after it.
    const InstalledMods installed;
    for (const char* const sample :
         {"sample-weapon", "sample-vehicle", "sample-skin", "sample-mutator", "sample-mode"})
        installed.Add(sample);
    WriteFile(installed.path + "/Broken/broken.cwc", "this is no archive");
    Program program;
    WaitForMods();
    EXPECT_TRUE(MainMenu::instance->mainMenu->IsActive()) << "nobody has to press a key";
    const std::string& told = LoadContentDialog::instance->errorText->text;
    // Exactly one line break means exactly one complaint, so the five samples loaded without any.
    EXPECT_TRUE(told.starts_with("- Broken: ") && std::ranges::count(told, '\n') == 1) << told;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_INSTANT_ACTION);
    Engine::Run(0.1f);
    EXPECT_EQ(GetOffers(), "weapon vehicle skin mutator mode ");

    InstantActionMaps& page = *InstantActionMaps::instance;
    // The value of a dropdown is the option's position in its list, found here as the distance
    // from the beginning.
    const auto choose = [](Dropdown& list, const std::string& option) {
        list.SetValue(static_cast<int>(std::ranges::find(list.options, option) - list.options.begin()));
    };
    choose(*page.skinDropdowns.at(0), "Amber Guard");
    choose(*page.gameModeDropdown, "King of the Hill");
    page.StartOwnBattle();
    Program::WaitForBattle();
    EXPECT_EQ(GameModeBase::instance->gameModeName, "King of the Hill");
    for (const Ref<Actor> soldier : ActorManager::instance->actors)
        EXPECT_EQ(soldier->skinnedRenderer->palette->name, soldier->team == 0 ? "amber" : "red");

    Program::Open("MainMenu");
    for (const Ref<ModInformation>& mod : ModManager::instance->mods)
        mod->SetEnabled(false);
    // Disabling the mods only makes a reload due. Their content goes when ReloadModContent has run
    // to its end.
    EXPECT_TRUE(ModManager::instance->IsReloadDue());
    ModManager::instance->ReloadModContent();
    WaitForMods();
    EXPECT_FALSE(ModManager::instance->IsReloadDue());
    EXPECT_EQ(GetOffers(), "");
    program.log.exceptions.clear();
}
