/*
 * Takes the game from a chosen map to a running battle and back. StartLevel records the choice and
 * loads the loading screen; once a scene is in, OnLevelLoaded resets global state and
 * OnLevelConstructed either starts StartIngameLevel or calls LeaveLevel. The level bundle, the
 * lent teams and generateNavCache last through the loading screen into the battle, and LeaveLevel
 * drops them in the first scene that is neither.
 */
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "battle/GlobalCache.h"
#include "engine/audio/AudioMixer.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/Screen.h"
#include "game/GameManager.h"
#include "level/LevelMarkers.h"
#include "localisation/Texts.h"
#include "maps/MapDescriptor.h"
#include "maps/construction/SceneConstructor.h"
#include "modes/GameModeBase.h"
#include "mods/ContentBundles.h"
#include "mods/ModManager.h"
#include "player/keys/TamberInput.h"
#include "ui/hud/EffectUi.h"
#include "ui/options/Options.h"
#include "vehicles/TemplatePreparation.h"
#include "weapons/DecalManager.h"
#include "weapons/WeaponManager.h"

#include <ctime>

namespace
{
constexpr int loadingScreen = 3;
constexpr Color black{0, 0, 0, 1}, blue{0, 0, 1, 1}, red{1, 0, 0, 1};

/// Three minutes of every hour.
bool IsHauntedMinute()
{
    const std::time_t now = std::time(nullptr);
    std::tm local;
    // Minutes 7, 27 and 47 leave 7 when divided by 20.
    return localtime_r(&now, &local)->tm_min % 20 == 7;
}
} // namespace

void GameManager::StartLevel(const MapEntry& entry, const GameModeParameters& parameters)
{
    GameManager& game = *instance;
    if (game.testContentModMode)
        ModManager::FinalizeLoadedModContent();
    *game.gameModeParameters = parameters;
    // Halloween needs a night battle outside the campaign; then either the option or the minute
    // brings it. A night battle started at 14:27 without the option is haunted, one at 14:28 is
    // not.
    game.gameModeParameters->halloweenMode =
        !game.isPlayingCampaign && parameters.nightMode && (parameters.halloweenMode || IsHauntedMinute());
    game.hasNonDefaultGameModeParameters = true;
    game.lastMapEntry = entry;
    game.levelName = entry.sceneName;
    game.isZombieMode = entry.isZombieMode;
    game.isDifficultZombieMode = entry.isDifficultZombieMode;
    game.isChongziMode = entry.isChongziMode;
    game.isDifficultChongziMode = entry.isDifficultChongziMode;
    // Must follow the copy of entry above, which would otherwise overwrite the chosen time of day.
    game.lastMapEntry.nightVersion = parameters.nightMode;
    MapDescriptor::ReadAhead(entry);
    Scene::Load(loadingScreen);
}

std::string GameManager::OpenLevelBundle(const std::string& file)
{
    CloseLevelBundle();
    levelBundle = file;
    return ContentBundles::OpenMap(file);
}

void GameManager::CloseLevelBundle()
{
    if (levelBundle.empty())
        return;
    Log("Unloading level bundle");
    // The name is emptied as it is handed over, so a second call finds nothing to close.
    ContentBundles::Close(std::exchange(levelBundle, {}));
}

void GameManager::LendTeams(const GameInfoContainer& teams)
{
    // Only the first loan saves the own teams; saving again would keep lent teams in their place,
    // and LeaveLevel would restore those.
    if (!ownTeams)
        ownTeams = teamInfo;
    teamInfo = teams;
}

void GameManager::OnAllContentLoaded()
{
    WeaponManager::instance->PrepareWeapons();
    const ActorManager& defaults = *ActorManager::instance;
    for (const auto* const prefabs : {&defaults.defaultVehiclePrefabs, &defaults.defaultTurretPrefabs})
        for (const Ref<GameObject>& vehicle : *prefabs)
            if (vehicle)
                TemplatePreparation::SetupVehiclePrefab(*vehicle);
    if (!testContentModMode)
        teamInfo = GameInfoContainer::Default();
}

void GameManager::OnLevelLoaded()
{
    // Delayed calls from the last level, such as the one End sets for seven seconds later, must
    // not go off in this one.
    CancelInvoke();
    UnpauseGame();
    Cursor::isLocked = false;
    Cursor::isVisible = true;
    TamberInput::ignoreNumberRowBinds = false;
    EffectUi::Clear();
    GlobalCache::CleanWhenLevelChanged();
    if (defaultNightVisionGoggles)
        DisableNightVision();
    Physics::gravity = {0, -9.81f, 0};
    defaultSnapshot->TransitionTo(0);
    isInNoGameplayScene = static_cast<bool>(World::Find<NoGameplayScene>());
    // A constructor gets the rest of the start as a callback, to run once the scene is built;
    // scenes without one go straight on.
    if (const Ref<SceneConstructor> constructor = World::Find<SceneConstructor>())
        constructor->OnSceneConstructed(*this, [this] { OnLevelConstructed(); });
    else
        OnLevelConstructed();
}

void GameManager::OnLevelConstructed()
{
    DecalManager::instance->ResetDecals();
    UpdateSceneLight();
    if (IsIngame())
    {
        Log("isIngame == true");
        UpdateIngameTargetFrameRate();
        StartRoutine(StartIngameLevel());
    }
    else
        LeaveLevel();
    // The loading screen is left out here, so a campaign survives it on the way to its next
    // battle.
    if (IsInMainMenu() || IsInMapEditor())
        isPlayingCampaign = false;
    Options::instance->ApplyAtEndOfFrame();
}

void GameManager::LeaveLevel()
{
    Screen::frameRate = GetClampedScreenRefreshRate();
    ingame = false;
    // This screen lies between StartLevel and the battle, which still needs the lent teams and the
    // bundle.
    if (IsInLoadingScreen())
        return;
    if (ownTeams)
        teamInfo = *std::exchange(ownTeams, {});
    loadout = {}; // the next battle may not allow it
    generateNavCache = false;
    CloseLevelBundle();
}

Routine GameManager::StartIngameLevel()
{
    Log("enter  startingamelevel");
    SetTeamColors(blue, red);
    EffectUi::FadeOut(FadeType::FullScreen, 0, black);
    co_await NextFrame();
    if (!levelBundle.empty() && !PathfindingManager::instance)
        GameObject::Create("Ways").AddComponent<PathfindingManager>(); // battlefields of mods seldom have one
    if (generateNavCache || (PathfindingManager::instance && PathfindingManager::instance->NeedsScan()))
    {
        Overlay::Write(10, 10, "SCANNING PATHFINDING & GENERATING NAVMESH. THIS MAY TAKE A WHILE!");
        co_await NextFrame(); // the picture stands still until it is done
    }
    if (generateNavCache)
    {
        // This path ends without StartGame, so the black is cleared here.
        EffectUi::Clear();
        GenerateNavCache();
        co_return;
    }
    if (PathfindingManager::instance)
        PathfindingManager::instance->SetupCustomLevelPathfinding();
    // A mode that cannot be played here sends the player back to the loading screen, with the
    // reason left in refusal.
    if (!GetMode().GetComponent<GameModeBase>().FitsLevel())
    {
        refusal = Texts::GetValue("这张地图的据点不够，无法使用这个模式");
        Scene::Load(loadingScreen);
        co_return;
    }
    Log("enter startGame");
    StartGame();
}
