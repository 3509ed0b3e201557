/*
 * Wakes the one GameManager, gives the battle its default rules, and does the work of each frame.
 * Awake publishes the instance and listens for loaded scenes; Start then applies the game's own
 * content, the command line and the stored language, in that order. Update reads the keys, decides
 * whether the mode's canvas shows, and draws the frame rate. The flags it reads, such as ingame,
 * gameOver and hudEnabled, are shared with the code that starts and ends a battle.
 */
#include "game/GameManager.h"

#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "engine/Engine.h"
#include "engine/audio/AudioSource.h"
#include "engine/files/Folders.h"
#include "engine/input/Input.h"
#include "engine/platform/CommandLine.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Overlay.h"
#include "localisation/ChangeLangButtons.h"
#include "modes/GameModeBase.h"
#include "player/FpsActorController.h"
#include "player/keys/TamberInput.h"
#include "player/touch/InputCancasRoot.h"
#include "ui/hud/IngameUi.h"
#include "weapons/ToggleableItem.h"

#include <fmt/format.h>

#include <cmath>
#include <filesystem>

// Ties names to members, so that the managers' template can fill the fields and the two methods
// can be found by name. Renaming a string here breaks whatever content uses it.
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
    type.Field("halloweenAtmosphere", &GameManager::halloweenAtmosphere);
    type.Field("ufoPrefab", &GameManager::ufoPrefab);
    type.Field("hqCallPrefab", &GameManager::hqCallPrefab);
    type.Field("secretTapeSound", &GameManager::secretTapeSound);
    type.Field("defaultNightVisionGoggles", &GameManager::defaultNightVisionGoggles);
    type.Field("defaultSpriteActorDatabases", &GameManager::defaultSpriteActorDatabases);
    type.Field("sfxMixer", &GameManager::sfxMixer);
    type.Field("defaultSnapshot", &GameManager::defaultSnapshot);
    type.Method("CoastlineHqCall", &GameManager::CoastlineHqCall);
    type.Method("UfoAttack", &GameManager::UfoAttack);
}

void GameManager::Awake()
{
    // The same object is published under both types, so code that knows only CurrentBattle reaches
    // it too.
    instance = *this;
    CurrentBattle::instance = *this;
    // Without this the object would go with the scene it was made in, and the battle's state with
    // it.
    Scene::Keep(GetGameObject());
    SetupDefaultGameParameters();
    SetupExternalFiles();
    Scene::OnLoaded().AddListener(*this, [this](const Ref<Scene>&) { OnLevelLoaded(); });
}

void GameManager::SetupExternalFiles()
{
    // With an error code the call reports failure instead of throwing, and a folder that already
    // exists is no error. A failure is logged and the game goes on.
    std::error_code error;
    std::filesystem::create_directories(Folders::GetPersistent() + "/GameConfigurations", error);
    if (error)
        Log(LogKind::Exception, "the folder of saved configurations can't be made: " + error.message());
}

// Writes into the existing parameters and leaves fields not named here as they were. A mode that
// is being tried out replaces the default one, and testing a mod starts without soldiers.
void GameManager::SetupDefaultGameParameters()
{
    GameModeParameters& game = *gameModeParameters;
    game.playerHasAllWeapons = true;
    game.noVehicles = game.noTurrets = game.nightMode = game.reverseMode = game.configFlags =
        game.bloodExplosions = false;
    game.playerTeam = 0;
    game.balance = 0.5f;
    game.gameLength = 2;
    game.respawnTime = 5;
    game.gameModePrefab = editorTestGameModePrefab ? editorTestGameModePrefab : defaultGameModePrefab;
    game.actorCount = testContentModMode ? 0 : 50;
}

void GameManager::Start()
{
    UpdateUIScale();
    OnAllContentLoaded(); // the game's own
    for (const std::string& argument : CommandLine::arguments)
    {
        // Splits at the first space only: "-map big island" gives "-map" and "big island". An
        // argument without a space gets an empty parameter.
        const std::size_t space = argument.find(' ');
        HandleArgument(argument.substr(0, space),
                       space == std::string::npos ? std::string() : argument.substr(space + 1));
    }
    SetupLanguage(ChangeLangButtons::GetStored());
}

void GameManager::Update()
{
    if (TamberInput::IsInitialized())
    {
        TamberInput::Update();
        InputCancasRoot::FollowKeys();
        // The wheel is taken from the game while the scope modifier is held or the cursor is free.
        TamberInput::SetScrollEnabled(!TamberInput::GetButton(KeyBinds::ScopeModifier) &&
                                      !FpsActorController::IsCursorFree());
    }
    if (!gameOver && Input::GetKeyDown(KeyCode::Home))
        hudEnabled = !hudEnabled;
    if (Input::GetKeyDown(KeyCode::F11))
        showFps = !showFps;
    // While ways are being generated, Escape ends the whole program instead of just the battle.
    if (generateNavCache && IsIngame() && Input::GetKeyDown(KeyCode::Escape))
        Engine::Quit();
    // Set anew each frame, so a change in any of the three conditions shows without anybody having
    // to announce it.
    if (GameModeBase::instance && GameModeBase::instance->canvas)
        GameModeBase::instance->canvas->SetEnabled(hudEnabled && !gameOver && !IngameUi::IsCovered());
    if (showFps)
        ShowFramerate();
}

void GameManager::ShowFramerate()
{
    // While time stands still there is nothing to divide by sensibly, so the last figures stay on
    // screen.
    if (Time::scale > 0)
    {
        // Rounds to one decimal: at normal speed a delta of 0.016 s gives 625, then 62.5.
        framerate = std::round(Time::scale * 10 / Time::smoothDelta) * 0.1f;
        // A new low restarts the hold and is shown at once; a higher rate replaces it only when
        // the hold is over. After a drop from 60 to 40, the 40 stays readable for a while before
        // 60 returns.
        if (minFramerate > framerate)
            minFramerateStayAction.Start();
        if (minFramerate > framerate || minFramerateStayAction.TrueDone())
            minFramerate = framerate;
    }
    // The black copy is drawn first and one step aside, so it lies under the text as a shadow.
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
