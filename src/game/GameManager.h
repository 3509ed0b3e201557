#pragma once

#include "battle/GameInfoContainer.h"
#include "core/TimedAction.h"
#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Event.h"
#include "level/TimeOfDay.h"
#include "localisation/multiLangConst.h"
#include "maps/MapEntry.h"
#include "modes/GameModeParameters.h"
#include "modes/GameModeType.h"
#include "weapons/LoadoutSet.h"

class AudioClip;
class AudioMixer;
class AudioMixerGroup;
class AudioMixerSnapshot;
class AudioSource;
class Camera;
class Light;
class Scene;
class SpriteActorDatabase;
class ToggleableItem;
class Transform;
class Weapon;
enum class ReflectionSound;

enum class AudioMixerType
{
    Master,
    Ingame,
    Important,
    FirstPerson,
    PlayerVehicle,
    PlayerVehicleInterior,
    World,
    Music,
    MusicSting
};

/// The one object that is there from the first scene to the last: it knows what is being played, and leads
/// from menu to battle and back. Each .cpp named here holds one side of it.
class GameManager : public Behaviour
{
public:
    static constexpr int SPECTATOR_TEAM = -1;
    static constexpr int SUNLIGHT_RAY_MASK = static_cast<int>(0xFF3A70FB);
    static constexpr float SCREEN_DEFAULT_HEIGHT = 1080, USE_FARAWAY_MIX_DISTANCE = 80; // pixels, metres

    static void Describe(Class<GameManager>& type);

    void Awake() override;
    void Start() override;
    void Update() override;

    // GameFlow.cpp: what is going on, and what comes next
    static bool IsInCustomLevel();
    static bool IsIngame();
    static bool IsInMainMenu();
    static bool IsInLoadingScreen();
    static bool IsInMapEditor();
    static bool IsPlayingCampaign() { return instance->isPlayingCampaign; }
    static bool IsTestingContentMod() { return instance->testContentModMode; }
    static GameModeParameters& GameParameters() { return instance->gameModeParameters; }
    static int PlayerTeam() { return GameParameters().playerTeam; }
    static bool IsSpectating() { return PlayerTeam() == SPECTATOR_TEAM; }
    static bool IsPaused() { return Time::scale == 0; }
    static bool IsConnectedToSteam() { return false; }
    static Ref<Camera> GetMainCamera();
    static Vector3 GetPlayerCameraPosition();
    static Ref<GameObject> GetGameModePrefab(GameModeType type);
    static float ElapsedGameTime() { return static_cast<float>(Time::now - instance->gameStartTime); }
    static std::string GetTeamName(int team); // a key of the text table
    static std::string GetRichTextColorTeamName(int team);
    static void SetTeamColors(const Color& c1, const Color& c2);
    static void SetupLanguage(const std::string& type);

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
    static void CreateBulletSplashEffect(const Vector3& position);
    static void CreateSplashEffect(bool large, const Vector3& position); // of a fall, or of a step
    static void ShowConfigFlagsScreen();
    void CoastlineHqCall();
    void UfoAttack();

    // CommandLineOptions.cpp
    void HandleArgument(const std::string& argument, const std::string& parameter);

    // LevelStart.cpp: from the choice of a map to a running battle
    static void StartLevel(const MapEntry& entry, const GameModeParameters& parameters);
    static bool OnWin(int winner, bool continueNeverendingBattle); // false: a script wants to go on
    void OnAllContentLoaded();
    void StartSpectatorMode();

    // SceneLight.cpp
    void UpdateSceneLight();
    static bool IsInSunlight(const Vector3& position);

    // SoundRouting.cpp
    static void SetOutputAudioMixer(AudioSource& audio, AudioMixerType mixer);
    static void UpdateSoundOutputGroupCombat(AudioSource& audioSource, float distance, bool canSee);
    static Ref<AudioMixerGroup> GetSoundOutputGroupVehicle(float distance, bool playerIsInside, bool canSee);
    static void SetWorldSoundMixForObject(GameObject& parentObject);
    static void PlayReflectionSound(bool playerWeapon, bool isAuto, ReflectionSound reflectionType,
                                    float volume, const Vector3& position);

    // TemplatePreparation.cpp: what every weapon and vehicle goes through before its first use
    static void SetupRecursiveLayer(Transform& transform, int layer);
    static void SetupWeaponPrefab(Weapon& weapon);
    static void SetupVehiclePrefab(GameObject& parentObject);

    static inline Ref<GameManager> instance;
    static inline float UI_SCALE = 1;
    static inline bool gameOver = false, triggeredUfo = false;
    static inline std::string& gameLanguage = multiLangConst::language;
    static inline Event<std::string> onLanguageChanged; // hears the new one; gameLanguage follows afterwards

    int buildNumber = 20;
    bool isBeta = false;
    bool ingame = false, hudEnabled = true, restartArmed = false, isPlayingCampaign = false,
         isInNoGameplayScene = false, testContentModMode = false;
    double gameStartTime = 0; // game time
    GameModeType currentGameMode = GameModeType::Battalion;
    GameModeParameters gameModeParameters;
    bool hasNonDefaultGameModeParameters = false;
    MapEntry lastMapEntry;
    LoadoutSet loadout; // what the player has chosen
    GameInfoContainer teamInfo;
    bool isZombieMode = false, isDifficultZombieMode = false, isChongziMode = false,
         isDifficultChongziMode = false;

    // From the managers' template
    Ref<GameObject> ingameUiPrefab, playerPrefab, playerPrefabRed, spectatorCameraPrefab, configureFlagPrefab,
        defaultGameModePrefab, halloweenPrefab, ufoPrefab, hqCallPrefab, bulletSplashPrefab;
    std::vector<Ref<GameObject>> officialGameModePrefabs; // by GameModeType
    Atmosphere halloweenAtmosphere;
    std::vector<Ref<SpriteActorDatabase>> defaultSpriteActorDatabases;
    Ref<ToggleableItem> defaultNightVisionGoggles;

    Ref<AudioMixer> sfxMixer;
    Ref<AudioMixerGroup> fpMixerGroup, playerVehicleMixerGroup, playerVehicleInteriorMixerGroup,
        reflectionMixerGroup, masterMixerGroup, ingameMixerGroup, importantMixerGroup, worldMixerGroup,
        combatMixerGroup, combatFarMixerGroup, combatMuffledMixerGroup, combatMuffledFarMixerGroup,
        vehiclesMixerGroup, vehiclesFarMixerGroup, musicMixerGroup;
    Ref<AudioMixerSnapshot> defaultSnapshot;
    std::vector<Ref<AudioClip>> reflectionsOpen, reflectionsClose;
    Ref<Transform> reflectionAudioSourceParent;

    Color sceneAmbientColor, sceneSunlightColor;
    Ref<Light> sceneSunlight;

    bool generateNavCache = false;
    std::string navCacheWritebackPath;
    bool showFps = false;
    float framerate = 0, minFramerate = 0;

private:
    void SetupExternalFiles();
    void TestContentMod(const std::string& bundle);
    void ShowFramerate();

    void OnLevelLoaded();
    void OnLevelConstructed();
    void LeaveLevel();
    Routine StartIngameLevel();
    void GenerateNavCache();
    void StartGame();
    void PrepareLevel();
    void ApplyHalloweenTheme();
    void PlaceEverybody();
    void InstantiatePlayerActor();
    void SpawnAllTurrets();
    void SpawnAllVehicles();
    Routine StartSpectatorModeCoroutine();

    std::vector<Ref<AudioSource>> reflectionAudioSources;
    std::vector<int> reflectionAudioPriority;
    TimedAction minFramerateStayAction{2};
};
