/*
 * Answers which scene the game is in and through which camera it is seen, and carries out the
 * simple changes of state: leaving, restarting, pausing, and applying screen options. Scenes are
 * told apart by build index or by name, and leaving a battle means loading another scene. Most of
 * the functions are static and reach the one GameManager through its instance, so they need it to
 * have woken up first.
 */
#include "core/ColorScheme.h"
#include "engine/audio/AudioMixer.h"
#include "engine/content/Content.h"
#include "engine/render/Camera.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "engine/ui/Screen.h"
#include "game/GameManager.h"
#include "localisation/Texts.h"
#include "player/FpsActorController.h"
#include "player/MouseLook.h"
#include "player/cameras/SpectatorCamera.h"
#include "ui/options/Options.h"
#include "weapons/ToggleableItem.h"

#include <algorithm>

namespace
{
enum BuildIndex
{
    // These numbers are used both to recognise the active scene and to load one, so they must
    // match the order of the scenes in the build.
    MainMenu = 2,
    LoadingScreen = 3 // whatever follows is a level
};
}

bool GameManager::IsInMainMenu()
{
    return Scene::GetActive().GetBuildIndex() == MainMenu;
}

bool GameManager::IsInLoadingScreen()
{
    return Scene::GetActive().GetBuildIndex() == LoadingScreen;
}

bool GameManager::IsInMapEditor()
{
    return Scene::GetActive().GetName() == "MapEditor";
}

Ref<Camera> GameManager::FindMainCamera() const
{
    // A spectator gets his own camera even if it is switched off. Otherwise the player's active
    // camera comes first, then the spectator's, and both count only while enabled. The tagged
    // camera of the scene is the last resort, and the result may be empty.
    const Ref<Camera> spectator =
        SpectatorCamera::instance ? SpectatorCamera::instance->camera : Ref<Camera>();
    if (IsSpectating() && spectator)
        return spectator;
    const Ref<Camera> active =
        FpsActorController::instance ? FpsActorController::instance->GetActiveCamera() : Ref<Camera>();
    if (active && active->IsEnabled())
        return active;
    if (spectator && spectator->IsEnabled())
        return spectator;
    const Ref<GameObject> main = GameObject::FindWithTag("MainCamera");
    return main ? main->FindComponent<Camera>() : Ref<Camera>();
}

Ref<GameObject> GameManager::GetGameModePrefab(GameModeType type)
{
    // The type is the index into the list, so the template must keep the order of GameModeType. A
    // type beyond the list makes at() throw.
    return instance->officialGameModePrefabs.at(static_cast<std::size_t>(type));
}

void GameManager::SetTeamColors(const Color& c1, const Color& c2)
{
    ColorScheme::teamColors = {c1, c2};
}

void GameManager::ReturnToMenu()
{
    Scene::Load(MainMenu);
}

void GameManager::ReturnToCampaignLobby()
{
    Scene::Load("CommandRoom");
}

void GameManager::OnGameEnded()
{
    if (IsPlayingCampaign())
        ReturnToCampaignLobby();
    else
        ReturnToMenu();
}

void GameManager::RestartLevel()
{
    // Uses the entry and parameters of the last start. Outside a battle nothing happens.
    if (IsIngame())
        StartLevel(instance->lastMapEntry, *instance->gameModeParameters);
}

void GameManager::PauseGame()
{
    // Looking around, time and the pitch of the effects are stopped separately; UnpauseGame has to
    // set back all three.
    MouseLook::paused = true;
    Time::scale = 0;
    instance->sfxMixer->SetFloat("pitch", 0);
}

void GameManager::UnpauseGame()
{
    MouseLook::paused = false;
    Time::SetScale(1);
    instance->sfxMixer->SetFloat("pitch", 1);
}

void GameManager::UpdateUIScale()
{
    // Grows with the height of the screen but never falls below 1: 2160 pixels give 2, while 720
    // would give 0.67 and are held at 1.
    UI_SCALE = std::max(1.0f, Screen::size.y / SCREEN_DEFAULT_HEIGHT);
}

int GameManager::GetClampedScreenRefreshRate()
{
    // A desktop at 240 Hz gives 200, and one that reports 0 gives 60.
    return std::clamp(Screen::desktop.rate, 60, 200);
}

void GameManager::UpdateIngameTargetFrameRate()
{
    Screen::frameRate = Options::GetToggle(OptionToggle::LimitFramerate) ? GetClampedScreenRefreshRate() : 0;
}

void GameManager::OnOptionsApplied()
{
    // The frame limit is applied only during a battle, the scale of the UI in the menus as well.
    if (instance->ingame)
        UpdateIngameTargetFrameRate();
    UpdateUIScale();
}

void GameManager::EnableNightVision()
{
    instance->defaultNightVisionGoggles->ToggleEnable();
}

void GameManager::DisableNightVision()
{
    instance->defaultNightVisionGoggles->ToggleDisable();
}

void GameManager::ToggleNightVision()
{
    instance->defaultNightVisionGoggles->Toggle(false);
}

void GameManager::CoastlineHqCall()
{
    Instantiate(*hqCallPrefab);
}

void GameManager::UfoAttack()
{
    Instantiate(*ufoPrefab);
}
