#pragma once

#include "ai/bots/AiActorController.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "level/TimeOfDay.h"
#include "modes/GameModeBase.h"
#include "soldiers/body/ActorSkin.h"

#include <deque>

class AudioSource;
class Material;
class MeshRenderer;
class Path;
class Seeker;
class SoundBank;

/// A night at one place: the player and three comrades hold it against seven waves of skeletons. Each .cpp
/// named here holds one side of it.
class SpookOpsMode : public GameModeBase
{
public:
    static constexpr int PLAYER_TEAM = 0, SPOOKY_TEAM = 1, WAVES = 7;
    static constexpr float TRIGGER_PHASE_START_DISTANCE = 35; // metres around the anomaly that are safe

    /// What a wave brings.
    struct Strength
    {
        int skeletons, kills; // sent at once, and needed
    };
    static float GetShare(int difficulty); // of the hardest nights
    static Strength GetStrength(int wave, int difficulty);

    static void Describe(Class<SpookOpsMode>& type);

    // SpookOpsMode.cpp: from the first step to the last
    void Awake() override;
    void StartGame() override;
    bool FitsLevel() const override { return HasPlace(); }
    bool HasLength() const override { return false; }
    bool BringsBack() const override { return false; }
    bool SharesOutPlaces() const override { return false; }
    void Update() override;
    void LateUpdate() override { FollowSkeletons(); }
    void ActorDied(Actor& actor, const Vector3& position, bool wasSilentKill) override;
    void PlayerAcceptedLoadoutFirstTime() override {}
    void SpawnActorList(ActorList actorsToSpawn, int team) override;
    LoadoutSet GetLoadout(Actor& actor) override;
    bool IsPlayingPhase() const { return !awaitingNextPhase && !phaseEnded; }
    bool IsDraining() const { return IsPlayingPhase() && prepareWaveAction.TrueDone(); } // who stays outside
    bool IsPlayerOutside() const;
    int GetWavesCleared() const { return gameWon ? WAVES : currentPhase; }

    // HauntedSkeletons.cpp
    void SpawnAmbush(const Vector3& center);

    // From the mode's template
    LoadoutSet skeletonLoadout, skeletonSpecialLoadout, allyLoadout, playerLoadout;
    std::vector<Ref<WeaponEntry>> secondaryPickups, earlyPrimaryPickups, latePrimaryPickups;
    AiActorController::Modifier skeletonModifier;
    ActorAccessory specialSkeletonAccessory;
    float skeletonBlow = 60; // what a blow of theirs takes, of health and balance
    Atmosphere atmosphere;   // of these nights
    Ref<Transform> pointHighlighter, forcefieldTransform;
    Ref<GameObject> orb, pickupPrefab, coffinPrefab, altarPrefab, jeepPrefab;
    Curve explosionCurve; // the field's size while it bursts
    Ref<AudioSource> explosionAudio;
    std::vector<Ref<AudioSource>> skeletonWalkSounds;
    Ref<SoundBank> skeletonApproachSoundBank;

    int favors = 0; // the next altars are sure to help
    int difficulty = 1, currentPhase = -1, killCount = 0, targetKillCount = 0;
    int skeletonKills = 0, altarsSpawned = 0;
    bool phaseEnded = false, awaitingNextPhase = true, isWaveInSight = false, gameOver = false,
         gameWon = false;
    Ref<SpawnPoint> currentSpawnPoint; // the anomaly
    TimedAction introAction{12}, prepareWaveAction{15};

private:
    enum class PickupType
    {
        None,
        Secondary,
        PrimaryEarly,
        PrimaryLate
    };
    struct Wave
    {
        int skeletons, tickets;
        PickupType pickup;
        float ammo; // the share of spare magazines that comes with it
    };
    static const std::array<Wave, WAVES> waves;

    void CreateSoldiers();
    void FindAvailableSpawnPoints();
    void ChoosePlayerSpawn();
    void ParkJeep();
    void Darken() const;
    void PlaceSpectator();
    void StartText();
    void SpawnPlayer();
    void MapHint();
    void EndGame(bool hasWon);

    // HauntedWaves.cpp: from one wave to the next
    void PrepareNextPhase();
    void StartWave();
    Routine FightWave();
    void EndWave();
    void Explode();
    void WaveCompleteMessage();
    void CleanupWaveActorsList();
    void AutoDamage();
    void UpdateField();
    void ShakePlayer(float strength, int times) const;

    // HauntedGifts.cpp: what helps
    void SpawnPickup(const Wave& wave);
    Ref<SpawnPoint> ChooseAltarNeighbor() const;
    void RequestAltar(const SpawnPoint& neighbor);
    void PlaceAltar(const Path& path);

    // HauntedSkeletons.cpp: what rises
    void DressSkeletons(const ActorList& skeletons);
    void ReplaceMissing();
    void FindRisingPlaces();
    bool RaiseSkeleton(const Vector3& place, bool belongsToWave);
    Routine Rise(Ref<Actor> skeleton, Vector3 place);
    void SeekTheLiving() const;
    void FollowSkeletons();

    std::deque<Ref<Actor>> spawnableSkeletonActors;
    ActorList skeletonActors, skeletonsPendingSpawn, waveSkeletons, specialSkeletons;
    std::vector<Ref<GameObject>> activePickups, objectsToCleanupOnStart;
    std::vector<Ref<SpawnPoint>> availableSpawnPoints;
    std::vector<Vector3> risingPlaces;
    Ref<SpawnPoint> playerSpawn;
    int skeletonCount = 0;
    bool shouldSpawnJeep = false;
    Ref<Seeker> seeker;
    Ref<MeshRenderer> forcefieldRenderer;
    Color forcefieldColor;
    TimedAction explosionAction{3}, skeletonApproachAction{1.5f};
};

/// Where a thing at this place would lie: on what is right above or below it.
Vector3 FindSurface(const Vector3& position);
