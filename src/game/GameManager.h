#pragma once

#include "battle/CurrentBattle.h"
#include "core/TimedAction.h"
#include "engine/math/Color.h"
#include "engine/scene/Event.h"
#include "engine/ui/EscapeHandler.h"
#include "level/TimeOfDay.h"
#include "localisation/Texts.h"
#include "maps/MapEntry.h"

#include <optional>

class AudioMixer;
class AudioMixerSnapshot;
class Camera;
class CommandLine;
class Light;
class SpriteActorDatabase;
class ToggleableItem;
class Texture;

/// The one object that is there from the first scene to the last: it knows what is being played, and leads
/// from menu to battle and back. Each .cpp named here holds one side of it.
class GameManager : public CurrentBattle, public EscapeHandler
{
public:
    static constexpr float SCREEN_DEFAULT_HEIGHT = 1080; // pixels

    static void Describe(Class<GameManager>& type);

    void Awake() override;
    void Start() override;
    void Update() override;

    // GameFlow.cpp: what is going on, and what comes next
    static bool IsInMainMenu();
    static bool IsInLoadingScreen();
    static bool IsInMapEditor();
    static bool IsTestingContentMod() { return instance->testContentModMode; }
    static Ref<GameObject> GetGameModePrefab(GameModeType type);
    static void SetTeamColors(const Color& c1, const Color& c2);
    static void SetupLanguage(const std::string& type) { Texts::SetupLanguage(type); }

    static void ReturnToMenu();
    static void ReturnToCampaignLobby();
    static void OnGameEnded();
    static void RestartLevel();
    static void PauseGame();
    static void UnpauseGame();
    static void UpdateUIScale();
    static int GetClampedScreenRefreshRate();
    static void UpdateIngameTargetFrameRate();
    static void OnOptionsApplied();
    void SetupDefaultGameParameters();

    static void EnableNightVision();
    static void DisableNightVision();
    static void ToggleNightVision();
    void CoastlineHqCall();
    void UfoAttack();

    // CommandLineOptions.cpp
    static void ListArguments(CommandLine& line);
    void HandleArgument(const std::string& argument, const std::string& parameter);
    void TestContentMod(const std::string& bundle);

    // LevelStart.cpp: from the choice of a map to a running battle
    static void StartLevel(const MapEntry& entry, const GameModeParameters& parameters);
    std::string OpenLevelBundle(const std::string& file); // gives its scene, and closes the last one
    void LendTeams(const GameInfoContainer& teams);       // for the next battle alone
    void OnAllContentLoaded();
    void StartSpectatorMode();

    // SceneLight.cpp
    void UpdateSceneLight();
    static bool IsInSunlight(const Vector3& position);

    static inline Ref<GameManager> instance;
    static inline Event<> onTestSession; // somebody writes scripts and wants to see them at work
    static inline float UI_SCALE = 1;
    static inline bool triggeredUfo = false;
    static inline std::string& gameLanguage = Texts::language;
    static inline Event<std::string>& onLanguageChanged = Texts::onLanguageChanged;

    int buildNumber = 20;
    bool isBeta = false;
    bool hudEnabled = true, testContentModMode = false;
    GameModeType currentGameMode = GameModeType::Battalion;
    bool hasNonDefaultGameModeParameters = false;
    std::shared_ptr<const GameModeParameters> ownBattle; // by the player's own rules
    Ref<GameObject> editorTestGameModePrefab;            // somebody tries a mode out: it is the usual one
    MapEntry lastMapEntry;
    std::string levelBundle; // the file from which the level came, if it did
    Ref<Texture> loadingBg;  // behind the loading screen
    std::string refusal;     // why the battle can't begin, for the loading screen

    // From the managers' template
    Ref<GameObject> ingameUiPrefab, playerPrefab, playerPrefabRed, spectatorCameraPrefab,
        defaultGameModePrefab, halloweenPrefab, ufoPrefab, hqCallPrefab;
    std::vector<Ref<GameObject>> officialGameModePrefabs; // by GameModeType
    Atmosphere halloweenAtmosphere;
    std::vector<Ref<SpriteActorDatabase>> defaultSpriteActorDatabases;
    Ref<ToggleableItem> defaultNightVisionGoggles;

    Ref<AudioMixer> sfxMixer;
    Ref<AudioMixerSnapshot> defaultSnapshot;

    Color sceneAmbientColor, sceneSunlightColor;
    Ref<Light> sceneSunlight;

    std::string navCacheWritebackPath;
    bool showFps = false;
    float framerate = 0, minFramerate = 0;

protected:
    // A mod's script may have taken away whoever opens the menu, or the menu itself.
    EscapeOrder GetEscapeOrder() const override { return EscapeOrder::Game; }
    bool CanEscape() const override { return ingame; }
    void Escape() override { ReturnToMenu(); }

private:
    Ref<Camera> FindMainCamera() const override;
    void End(int winner, bool mayGoOn) override; // MatchEnd.cpp
    void SetupExternalFiles();
    void ShowFramerate();

    void OnLevelLoaded();
    void OnLevelConstructed();
    void LeaveLevel();
    void CloseLevelBundle();
    Routine StartIngameLevel();
    void GenerateNavCache();
    GameObject& GetMode() const;
    void StartGame();
    void PrepareLevel();
    void ApplyHalloweenTheme();
    void PlaceEverybody();
    void InstantiatePlayerActor();
    void SpawnAllTurrets();
    void SpawnAllVehicles();
    Routine StartSpectatorModeCoroutine();

    TimedAction minFramerateStayAction{2};
    std::optional<GameInfoContainer> ownTeams; // that come back after the battle
};
