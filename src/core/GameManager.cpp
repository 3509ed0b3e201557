/*
 * Holds what outlasts a single level: the match parameters, language, interface scale, and the
 * prefabs and mixers that others reach through the one instance. Awake publishes that instance and
 * sets defaults, Start then applies command line arguments and the language, and Update handles
 * two keys and the framerate display. Static functions tell by build index or name which kind of
 * scene is active, find the camera in use, pause the game and change scenes. Several of them go
 * through the instance, so they work only after Awake.
 */
#include "core/GameManager.h"

#include "core/ActorManager.h"
#include "core/ColorScheme.h"
#include "core/SpriteActorDatabase.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/files/Folders.h"
#include "engine/input/Input.h"
#include "engine/platform/CommandLine.h"
#include "engine/platform/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/Screen.h"
#include "localisation/multiLangConst.h"
#include "modes/GameModeBase.h"
#include "player/FpsActorController.h"
#include "player/SpectatorCamera.h"
#include "ui/Options.h"

#include <fmt/format.h>

#include <cmath>
#include <filesystem>

namespace
{
// The scene tests and ReturnToMenu rely on these numbers, so they must match the order of the
// built scenes.
enum BuildIndex
{
    MainMenu = 2,
    LoadingScreen = 3 // whatever follows is a level
};
}

// The strings are the names by which the members are found from outside, so renaming a member
// should leave its string alone.
void GameManager::Describe(Class<GameManager>& type)
{
    type.Field("buildNumber", &GameManager::buildNumber);
    type.Field("isBeta", &GameManager::isBeta);
    type.Field("ingameUiPrefab", &GameManager::ingameUiPrefab);
    type.Field("playerPrefab", &GameManager::playerPrefab);
    type.Field("playerPrefabRed", &GameManager::playerPrefabRed);
    type.Field("spectatorCameraPrefab", &GameManager::spectatorCameraPrefab);
    type.Field("configureFlagPrefab", &GameManager::configureFlagPrefab);
    type.Field("defaultGameModePrefab", &GameManager::defaultGameModePrefab);
    type.Field("officialGameModePrefabs", &GameManager::officialGameModePrefabs);
    type.Field("halloweenPrefab", &GameManager::halloweenPrefab);
    type.Field("ufoPrefab", &GameManager::ufoPrefab);
    type.Field("hqCallPrefab", &GameManager::hqCallPrefab);
    type.Field("bulletSplashPrefab", &GameManager::bulletSplashPrefab);
    type.Field("pathfindingPrefab", &GameManager::pathfindingPrefab);
    type.Field("defaultSpriteActorDatabases", &GameManager::defaultSpriteActorDatabases);
    type.Field("sfxMixer", &GameManager::sfxMixer);
    type.Field("fpMixerGroup", &GameManager::fpMixerGroup);
    type.Field("playerVehicleMixerGroup", &GameManager::playerVehicleMixerGroup);
    type.Field("playerVehicleInteriorMixerGroup", &GameManager::playerVehicleInteriorMixerGroup);
    type.Field("reflectionMixerGroup", &GameManager::reflectionMixerGroup);
    type.Field("masterMixerGroup", &GameManager::masterMixerGroup);
    type.Field("ingameMixerGroup", &GameManager::ingameMixerGroup);
    type.Field("importantMixerGroup", &GameManager::importantMixerGroup);
    type.Field("worldMixerGroup", &GameManager::worldMixerGroup);
    type.Field("combatMixerGroup", &GameManager::combatMixerGroup);
    type.Field("combatFarMixerGroup", &GameManager::combatFarMixerGroup);
    type.Field("combatMuffledMixerGroup", &GameManager::combatMuffledMixerGroup);
    type.Field("combatMuffledFarMixerGroup", &GameManager::combatMuffledFarMixerGroup);
    type.Field("vehiclesMixerGroup", &GameManager::vehiclesMixerGroup);
    type.Field("vehiclesFarMixerGroup", &GameManager::vehiclesFarMixerGroup);
    type.Field("musicMixerGroup", &GameManager::musicMixerGroup);
    type.Field("defaultSnapshot", &GameManager::defaultSnapshot);
    type.Field("reflectionsOpen", &GameManager::reflectionsOpen);
    type.Field("reflectionsClose", &GameManager::reflectionsClose);
    type.Field("reflectionAudioSourceParent", &GameManager::reflectionAudioSourceParent);
    type.Method("CoastlineHqCall", &GameManager::CoastlineHqCall);
    type.Method("UfoAttack", &GameManager::UfoAttack);
}

void GameManager::Awake()
{
    instance = *this;
    // Without this the object would go with its scene, and the instance with it.
    Scene::Keep(GetGameObject());
    SetupDefaultGameParameters();
    if (reflectionAudioSourceParent)
        reflectionAudioSources =
            reflectionAudioSourceParent->GetGameObject().FindAllInChildren<AudioSource>(true);
    // One priority for each source, at the same index.
    reflectionAudioPriority.resize(reflectionAudioSources.size());
    SetupExternalFiles();
    Scene::OnLoaded().AddListener(*this, [this](const Ref<Scene>&) { OnLevelLoaded(); });
}

void GameManager::SetupExternalFiles()
{
    // The error code keeps a failure from throwing, so the game goes on with a log entry. A folder
    // that is already there is no failure.
    std::error_code error;
    std::filesystem::create_directories(Folders::GetPersistent() + "/GameConfigurations", error);
    if (error)
        Log(LogKind::Exception, "the folder of saved configurations can't be made: " + error.message());
}

// Awake calls this before Start handles the arguments, so the defaults can't overwrite what those
// set.
void GameManager::SetupDefaultGameParameters()
{
    GameModeParameters& game = gameModeParameters;
    game.playerHasAllWeapons = true;
    game.noVehicles = game.noTurrets = game.nightMode = game.reverseMode = game.configFlags =
        game.bloodExplosions = false;
    game.playerTeam = 0;
    game.balance = 0.5f;
    game.gameLength = 2;
    game.respawnTime = 5;
    game.gameModePrefab = defaultGameModePrefab;
    game.actorCount = testContentModMode ? 0 : 50;
}

void GameManager::Start()
{
    UpdateUIScale();
    teamInfo = GameInfoContainer::Default();
    for (const std::string& argument : CommandLine::arguments)
    {
        // Splits at the first space only: "a b c" becomes "a" and "b c". Without a space the value
        // is empty.
        const std::size_t space = argument.find(' ');
        HandleArgument(argument.substr(0, space),
                       space == std::string::npos ? std::string() : argument.substr(space + 1));
    }
    SetupLanguage("cn");
}

void GameManager::Update()
{
    if (!gameOver && Input::GetKeyDown(KeyCode::Home))
        hudEnabled = !hudEnabled;
    if (Input::GetKeyDown(KeyCode::F11))
        showFps = !showFps;
    // Set again in each frame, so hudEnabled overrules whatever else switches this canvas.
    if (GameModeBase::instance && GameModeBase::instance->canvas)
        GameModeBase::instance->canvas->SetEnabled(hudEnabled);
    if (showFps)
        ShowFramerate();
}

void GameManager::ShowFramerate()
{
    // A pause sets the scale to 0, which gives no usable reading and would spoil the minimum, so
    // the last values stay.
    if (Time::scale > 0)
    {
        // Rounds to one decimal: a scale of 1 and a smoothDelta of 0.016 give 625, shown as 62.5.
        framerate = std::round(Time::scale * 10 / Time::smoothDelta) * 0.1f;
        // A new low restarts the hold. From a minimum of 60, readings of 45 and 58 leave it at 45
        // until the action is done; then it follows the framerate until the next drop.
        if (minFramerate > framerate)
            minFramerateStayAction.Start();
        if (minFramerate > framerate || minFramerateStayAction.TrueDone())
            minFramerate = framerate;
    }
    // The black copy goes first and one unit aside, so that the coloured text lies over it and
    // stands out from a bright scene.
    const auto write = [](float x, float y, const std::string& text, const Color& color) {
        Overlay::Write(x + 1, y + 1, text, {0, 0, 0, 1});
        Overlay::Write(x, y, text, color);
    };
    constexpr Color white{1, 1, 1, 1}, red{1, 0, 0, 1};
    write(3, 0, fmt::format("{:.1f}", framerate), white);
    write(3, 18, fmt::format("{:.1f}", minFramerate), red);
    if (ActorManager::instance && ingame)
        write(3, 40, ActorManager::GetAITickStatusString(), ActorManager::AITickIsThrottled() ? red : white);
}

bool GameManager::IsInCustomLevel()
{
    return Scene::GetActive().GetBuildIndex() == -1;
}

// isInNoGameplayScene overrules the index. Otherwise a custom level's -1 counts as ingame and so
// does 4, while 2 and 3 don't.
bool GameManager::IsIngame()
{
    return !instance->isInNoGameplayScene &&
           (IsInCustomLevel() || Scene::GetActive().GetBuildIndex() > LoadingScreen);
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

// Tries cameras by precedence. While spectating it is the spectator's, even if that is disabled or
// missing; otherwise the player's if enabled, then the spectator's if enabled, and last the one
// tagged MainCamera. The result may be none.
Ref<Camera> GameManager::GetMainCamera()
{
    const Ref<Camera> spectator =
        SpectatorCamera::instance ? SpectatorCamera::instance->camera : Ref<Camera>();
    if (IsSpectating())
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

Vector3 GameManager::GetPlayerCameraPosition()
{
    return GetMainCamera()->GetTransform().GetPosition();
}

// The list must follow the order of GameModeType; at() throws for a type beyond its end.
Ref<GameObject> GameManager::GetGameModePrefab(GameModeType type)
{
    return instance->officialGameModePrefabs.at(static_cast<std::size_t>(type));
}

// The names also serve as keys: GetRichTextColorTeamName hands them to multiLangConst, so a change
// here must be matched there.
std::string GameManager::GetTeamName(int team)
{
    return team == 0 ? "蓝队" : team == 1 ? "红队" : "未知队伍";
}

std::string GameManager::GetRichTextColorTeamName(int team)
{
    return ColorScheme::RichTextColorTagOfTeam(team) + multiLangConst::GetValue(GetTeamName(team)) +
           "</color>";
}

// Replaces the whole list, so teams from 2 upwards still get the default colour.
void GameManager::SetTeamColors(const Color& c1, const Color& c2)
{
    ColorScheme::teamColors = {c1, c2};
}

// Listeners should use the argument, as gameLanguage still holds the former language while they
// run.
void GameManager::SetupLanguage(const std::string& type)
{
    onLanguageChanged.Raise(type);
    gameLanguage = type;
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

// Goes by way of the main menu; the armed flag survives the change of scene because the manager is
// kept. Outside a level nothing happens.
void GameManager::RestartLevel()
{
    if (!IsIngame())
        return;
    instance->restartArmed = true;
    ReturnToMenu();
}

// Stops time and the pitch of the effects together, so UnpauseGame has to restore both.
void GameManager::PauseGame()
{
    Time::scale = 0;
    instance->sfxMixer->SetFloat("pitch", 0);
}

// The scale becomes 1 whatever it was before the pause, and the step 1/60.
void GameManager::UnpauseGame()
{
    Time::scale = 1;
    Time::step = Time::scale / 60;
    instance->sfxMixer->SetFloat("pitch", 1);
}

// Never below 1: a screen of twice the default height gives 2, one of half that height still 1.
void GameManager::UpdateUIScale()
{
    UI_SCALE = std::max(1.0f, Screen::size.y / SCREEN_DEFAULT_HEIGHT);
}

// A 59 Hz screen counts as 60, a 240 Hz one as 200.
int GameManager::GetClampedScreenRefreshRate()
{
    return std::clamp(Screen::desktop.rate, 60, 200);
}

void GameManager::UpdateIngameTargetFrameRate()
{
    Screen::frameRate = Options::GetToggle(OptionToggle::LimitFramerate) ? GetClampedScreenRefreshRate() : 0;
}

// The framerate limit is touched only in a level, the interface scale everywhere.
void GameManager::OnOptionsApplied()
{
    if (instance->ingame)
        UpdateIngameTargetFrameRate();
    UpdateUIScale();
}

void GameManager::CreateBulletSplashEffect(const Vector3& position)
{
    Destroy(Instantiate(*instance->bulletSplashPrefab, {.position = position, .rotation = Quaternion()}), 10);
}

void GameManager::ShowConfigFlagsScreen()
{
    Instantiate(*instance->configureFlagPrefab);
}

void GameManager::CoastlineHqCall()
{
    Instantiate(*hqCallPrefab);
}

void GameManager::UfoAttack()
{
    Instantiate(*ufoPrefab);
}
