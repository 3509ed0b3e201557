#pragma once

#include "ai/ways/PathfindingBoxType.h"
#include "engine/math/Quaternion.h"
#include "engine/scene/Event.h"
#include "engine/scene/Routine.h"
#include "modes/GameModeBase.h"
#include "modes/specops/SpecOpsNews.h"
#include "soldiers/body/ActorSkin.h"

#include <memory>
#include <unordered_map>

class AiActorController;
class AssassinateScenario;
class ExfilHelicopter;
class RemoteDetonatedProjectile;
class SpecOpsObjective;
class Sprite;

/// A few soldiers are dropped behind the lines, do what they came for, and leave. Nobody comes back from the
/// dead. Each .cpp named here holds one side of it.
class SpecOpsMode : public GameModeBase
{
public:
    static constexpr int SABOTAGE_VEHICLE_C4_TIMER = 30;                                // seconds
    static constexpr float DETECTION_DISTANCE_DAY = 100, DETECTION_DISTANCE_NIGHT = 60, // metres
        ALERT_DETECTION_DISTANCE = 500, PATROL_ALERT_DISTANCE = 140;
    static constexpr float DETECTION_RATE_DAY = 0.4f, DETECTION_RATE_NIGHT = 0.33f; // 1: a second
    static constexpr float DETECTION_DISTANCE_PATROL_MULTIPLIER = 1.2f,
                           DETECTION_RATE_PATROL_MULTIPLIER = 0.7f;

    SpecOpsMode();
    ~SpecOpsMode() override;
    static void Describe(Class<SpecOpsMode>& type);

    // SpecOpsMode.cpp: from the start to the moment when the squad is there
    void Awake() override;
    void StartGame() override;
    void SetupOrders() override;
    bool FitsLevel() const override { return HasPlace(); }
    bool BringsBack() const override { return false; }
    bool SharesOutPlaces() const override { return false; }
    void PlayerAcceptedLoadoutFirstTime() override;
    bool IntroIsDone() const { return gameIsRunning && introAction.TrueDone(); }
    Vector3 GetAttackersPosition() const;

    // SpecOpsScenarios.cpp: what is to be done, and where
    void FindMapType();
    void CreateScenario();
    std::unordered_map<Ref<SpawnPoint>, Ref<SpecOpsScenario>> scenarioAtSpawn;

    // SpecOpsInsertion.cpp: where they are dropped
    static float GetOptimizedDistanceScore(float distance, float minDistance, float maxDistance);

    // SpecOpsMatch.cpp: from there to the end
    void Update() override;
    void OnObjectiveCompleted(SpecOpsObjective& objective);
    void OnExfiltrationLiftOff();
    bool AllAttackersDead() const;
    void KeepPlayerAboard();

    // SpecOpsAlarm.cpp: charges, flares, and who answers them
    bool C4IsReady() const { return c4CooldownAction.TrueDone(); }
    RemoteDetonatedProjectile& SpawnC4(const Vector3& position, const Quaternion& rotation, float damage,
                                       const Ref<Actor>& source);
    bool FlareIsOnCooldown() const { return !flareCooldown.TrueDone(); }
    void FireFlare(const Actor& actor, const Ref<SpawnPoint>& spawn);
    void RegisterPatrol(PathfindingBoxType type, const std::vector<Vector3>& path);
    void OnIncomingPatrol(SpecOpsPatrol& patrol);
    void OnEnemiesStartRoaming(SpecOpsScenario& scenario);
    void OnAssassinationTargetIdentified(Actor& actor);

    Event<SpecOpsReport> onReport; // for the radio
    Event<> onInsertion;           // they are about to arrive
    bool isArrivalShown = false;   // whoever shows it lets them wait

    // From its template
    Ref<ActorSkin> talonSkinDay, talonSkinNight;
    ActorAccessory commOfficerAccessory;
    std::vector<Ref<WeaponEntry>> supplies; // which the last of the squad carry for all
    Ref<GameObject> sabotagePrefab, exfilHelicopterPrefab, c4ProjectilePrefab, flarePrefab;

    int attackingTeam = 0, defendingTeam = 1;
    ActorList attackerActors; // the player is the first, unless he only watches
    Ref<Squad> attackerSquad;
    std::vector<std::unique_ptr<SpecOpsScenario>> activeScenarios;
    std::vector<std::unique_ptr<SpecOpsPatrol>> activePatrols;
    std::unique_ptr<ExfilHelicopter> exfil;              // none: they leave on foot
    std::vector<Ref<SpecOpsObjective>> activeObjectives, // what must be done
        shownObjectives;                                 // what the player's list says
    Vector3 attackerSpawnPosition;
    Quaternion attackerSpawnRotation;
    bool canPlayIntroCutscene = false; // there is room for it
    bool forceUsePatriots = false;     // all carry the player's rifle
    bool attackersHaveDefaultSkin = false, gameIsRunning = false, tinyMap = false;
    bool patrolUseApc = false, patrolUseAttackBoat = false;

private:
    struct BoxCheckValues
    {
        Vector3 offset, halfScale;
    };
    using Points = std::vector<Ref<SpawnPoint>>;

    void SetDifficultyFlags();
    void CreateAttackerTeam();
    Routine PlayerSpawnSequence();
    void SpawnAttackers();
    void SpawnAttacker(std::size_t index, bool isStealthy, const Vector3& position);
    void FormSquad();

    void InitializeSpawnPoints();
    Points SpawnScenarios();
    bool SpawnDestroyScenario(std::unique_ptr<SpecOpsScenario> scenario, Points& pool);
    bool ActivateScenario(std::unique_ptr<SpecOpsScenario> scenario, SpawnPoint& spawn);

    void FindAttackerSpawn(const Points& availableSpawns);
    std::vector<Vector3> GetInsertionCandidates(const Points& availableSpawns) const;
    Vector3 SpreadFromSpawns(const Vector3& candidate) const;
    float GetDistanceToScenario(const Vector3& position) const;
    void InitializeAttackerSpawn(const Vector3& position);
    void FindRoomForArrival();
    std::vector<std::pair<Vector3, Ref<SpawnPoint>>> GetHelicopterLandingZones() const;

    void UpdateAttackers();
    void UpdateAttacker(AiActorController& bot);
    bool StealthVictoryIsAllowed() const;
    void SpawnExfiltration();
    Routine StealthVictory();
    Routine ExfiltrationVictory();
    Routine Defeat();

    // SpecOpsLead.cpp
    void LeadAttackers();
    Ref<SpecOpsObjective> FindNextTask(const Vector3& here) const;
    void SendAttackers(const Vector3& goal);
    void BoardHelicopter();

    Routine AttractPatrols(Vector3 flare, Ref<SpawnPoint> spawn);
    Routine SetUpPatrol(PathfindingBoxType type, std::vector<Vector3> path);

    std::unordered_map<Ref<AiActorController>, double> lastHadTargetTimestamp; // game time
    int nInfantryPatrols = 1, nAttackers = 4;
    bool allowCarPatrol = false, allowBoatPatrol = false, allowHelicopterExfil = false,
         exfiltrationSpawned = false;
    std::vector<PathfindingBoxType> allowedPatrolObjectives; // each serves for one patrol
    Ref<GameObject> activeFlare;
    Ref<SpecOpsObjective> leadTo; // where the squad without a player goes
    TimedAction c4CooldownAction{32}, introAction{20}, flareCooldown{120}, leadAction{2};
};
