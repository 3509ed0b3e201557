#include "engine/platform/Log.h"
#include "game/GameManager.h"
#include "maps/construction/SceneConstructor.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"

#include <algorithm>
#include <utility>

/// An option and its parameter are one argument of the program: "-map outpost" in quotation marks.
void GameManager::HandleArgument(const std::string& argument, const std::string& parameter)
{
    std::string option = argument;
    std::ranges::transform(option, option.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    ModManager& mods = *ModManager::instance;

    const auto play = [&](const char* what, const MapEntry& entry) {
        Log(what + parameter);
        SetupDefaultGameParameters();
        StartLevel(entry, gameModeParameters);
    };
    if (option == "-generatenavcache")
    {
        Log("Generate cache mode enabled");
        navCacheWritebackPath = parameter;
        generateNavCache = mods.noContentMods = true;
    }
    else if (option == "-custommap")
        play("Load custom map: ", {.sceneName = parameter, .isCustomMap = true});
    else if (option == "-editmap")
        play("Load custom map: ", SceneConstructor::InstantActionMapsEntry(parameter, MapEditorMode::Edit));
    else if (option == "-map")
        play("Load map: ", {.sceneName = parameter});
    else if (option == "-nocontentmods")
        mods.noContentMods = true;
    else if (option == "-noworkshopmods")
        mods.noWorkshopMods = true;
    else if (option == "-testcontentmod")
        TestContentMod(parameter);
    else if (option == "-modstagingpath")
        mods.modStagingPathOverride = parameter;
}

void GameManager::TestContentMod(const std::string& bundle)
{
    if (!std::exchange(testContentModMode, true))
    {
        ModManager::instance->noContentMods = true;
        ModManager::ClearContentModData();
        teamInfo.LoadOfficial();
    }
    if (const Ref<ModInformation> mod = ModManager::LoadSingleModContentBundle(bundle))
        teamInfo.AdditiveLoadSingleMod(*mod);
}
