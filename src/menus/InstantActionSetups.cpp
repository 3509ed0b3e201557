/*
 * Offers the saved setups of both teams in a list and loads the chosen one into the GameManager's
 * teamInfo. The list begins with two fixed options, and the files follow in the order of
 * gameConfigurationPaths, so an index less FirstFile leads to the path. Whatever changes the teams
 * or the mods ends with the skin lists and the preview being brought up to date. Most values are
 * set silently here, since the listeners would otherwise load or draw again.
 */
#include "engine/platform/Log.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/GameManager.h"
#include "menus/GamePreview.h"
#include "menus/InstantActionMaps.h"
#include "menus/SaveConfigurationPage.h"
#include "mods/ModManager.h"
#include "mods/SerializedGameInfo.h"

#include <algorithm>
#include <filesystem>

namespace
{
// Places in the list of setups: option 2 is the first file, option 3 the second.
enum Choice
{
    Prompt,
    Official,
    FirstFile
};
} // namespace

void InstantActionMaps::SetupGameConfigurationPaths()
{
    // Remembered by name, because places shift when files are added or removed. It must be read
    // before the options are replaced.
    const std::string chosen = GetGameConfiguration();
    gameConfigurationPaths.clear();
    gameConfigDropdown->options = {"载入设置", "默认武器和载具"};
    gameConfigDropdown->typedFrom = FirstFile;
    std::error_code error;
    std::filesystem::directory_iterator files(SaveConfigurationPage::GetFolderPath(), error);
    // A folder that can't be opened gives an error and no files, so the two fixed options remain
    // and the menu goes on.
    for (; !error && files != std::filesystem::directory_iterator(); files.increment(error))
        if (files->path().extension() == SaveConfigurationPage::FILE_EXTENSION &&
            files->is_regular_file(error))
            gameConfigurationPaths.push_back(files->path());
    if (error)
        Log(LogKind::Exception,
            "Could not get files from the configuration save directory, exception follows: " +
                error.message());
    // A directory is read in no particular order. The options are added from the sorted paths, so
    // both keep the same order.
    std::ranges::sort(gameConfigurationPaths);
    for (const std::string& path : gameConfigurationPaths)
        gameConfigDropdown->options.push_back(std::filesystem::path(path).stem());
    // If the file is gone, SelectGameConfiguration changes nothing, and without this the old index
    // might point to another file.
    if (!chosen.empty())
        gameConfigDropdown->SetValueWithoutNotify(Prompt);
    SelectGameConfiguration(chosen);
}

void InstantActionMaps::SelectGameConfiguration(const std::string& name)
{
    const std::vector<std::string>& options = gameConfigDropdown->options;
    // The search skips the fixed options, so a file that bears the name of one is still found.
    // They must be in the list already, or the start would lie beyond its end.
    if (const auto found = std::find(options.begin() + FirstFile, options.end(), name);
        found != options.end())
        gameConfigDropdown->SetValueWithoutNotify(static_cast<int>(found - options.begin()));
}

std::string InstantActionMaps::GetGameConfiguration() const
{
    const int chosen = gameConfigDropdown->GetValue();
    return chosen < FirstFile ? "" : gameConfigDropdown->options.at(chosen);
}

/// What can't be read changes nothing, and the player is told why.
void InstantActionMaps::LoadGameConfiguration(int dropdownIndex)
try
{
    configurationFailure->text = "";
    GameInfoContainer& teams = GameManager::instance->teamInfo;
    if (dropdownIndex == Official)
        teams.LoadOfficial();
    else if (dropdownIndex >= FirstFile)
        playerHasAllWeaponsToggle->SetOn(
            SerializedGameInfo::DeserializeFile(gameConfigurationPaths.at(dropdownIndex - FirstFile), teams)
                .playerHasAllWeapons);
    UpdateSkinDropdowns();
    GamePreview::UpdatePreview();
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, error.what());
    configurationFailure->text = "这个设置已损坏，没有载入";
    // Silently, or the listener would call LoadGameConfiguration again and wipe out the message
    // just shown.
    gameConfigDropdown->SetValueWithoutNotify(Prompt);
}

/// Both teams have their usual things again.
void InstantActionMaps::ForgetGameConfiguration()
{
    gameConfigDropdown->SetValueWithoutNotify(Prompt);
}

/// Mods may come while the menu is open.
void InstantActionMaps::Update()
{
    // While mods are still loading the version isn't noted, so the change is noticed in the first
    // frame after that. The exchange stores the new version and compares the old one, thus each
    // version is handled once.
    if (!ModManager::contentHasFinishedLoading ||
        std::exchange(loadedModContentVersion, ModManager::instance->contentVersion) ==
            ModManager::instance->contentVersion)
        return;
    SetupModes();
    UpdateSkinDropdowns();
    GamePreview::UpdatePreview();
}

void InstantActionMaps::SetupSkins()
{
    // Each listener keeps its own copy of team, as the loop goes on counting.
    for (std::size_t team = 0; team < skinDropdowns.size(); ++team)
        skinDropdowns[team]->onValueChanged.AddListener(*this, [team](int index) {
            // Option 0 stands for no skin, so option 3 is actorSkins[2].
            GameManager::instance->teamInfo.team.at(team).skin =
                index == 0 ? Ref<ActorSkin>() : ModManager::instance->actorSkins.at(index - 1);
            GamePreview::UpdatePreview();
        });
}

void InstantActionMaps::UpdateSkinDropdowns() const
{
    const auto& skins = ModManager::instance->actorSkins;
    for (std::size_t team = 0; team < skinDropdowns.size(); ++team)
    {
        Dropdown& list = *skinDropdowns[team];
        list.options = {"默认"};
        for (const Ref<ActorSkin>& skin : skins)
            list.options.push_back(skin->name);
        list.interactable = !skins.empty();
        const auto found = std::ranges::find(skins, GameManager::instance->teamInfo.team.at(team).skin);
        // A skin that no longer exists shows as the default. The value is set silently, or the
        // listener would write it back to the team and draw the preview again.
        list.SetValueWithoutNotify(found == skins.end() ? 0 : static_cast<int>(found - skins.begin()) + 1);
    }
}
