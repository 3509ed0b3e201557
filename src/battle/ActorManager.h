#pragma once

#include "battle/ActorNameSet.h"
#include "battle/BotTurns.h"
#include "battle/LevelRegistry.h"
#include "core/Side.h"
#include "engine/scene/Behaviour.h"
#include "soldiers/DamageInfo.h"
#include "soldiers/body/ActorSkin.h"
#include "weapons/ArmorRating.h"
#include "weapons/ExplosionConfiguration.h"
#include "weapons/LoadoutSet.h"

#include <functional>
#include <optional>

class ActorSkin;
class InteractionTables;
class LandingZone;
class Material;
class MeshRenderer;
class NavNode;
class Projectile;
class Sprite;
struct MeshSkin;
struct RaycastHit;
enum class Stance;

/// The one registry of everything that acts in the running level. It gives everybody his turn in each frame.
/// Each .cpp named here holds one side of it.
class ActorManager : public Behaviour, public LevelRegistry
{
public:
    ActorManager();
    ~ActorManager() override;
    static void Describe(Class<ActorManager>& type);

    void Awake() override;
    void Update() override;

    // ActorManager.cpp: from level to level
    void StartGame();
    void SetupAllSpawnPointInformation();

    // ActorRegistry.cpp: who is there
    static void Register(Actor& actor);
    static void Drop(Actor& actor); // the places of all others stay as they are
    static void SetAlive(Actor& actor);
    static void SetDead(Actor& actor);
    static void OnSetTeam(Actor& actor);
    static void RegisterVehicle(Vehicle& vehicle);
    static void SetVehicleTaken(Vehicle& vehicle);
    static void DropVehicle(Vehicle& vehicle);
    static void RegisterSquad(Squad& squad);
    static void RemoveSquad(Squad& squad);
    static void RegisterLadder(Ladder& ladder);
    static void RegisterDamageZone(DamageZone& zone);
    static void DropDamageZone(DamageZone& zone);
    static void RegisterSpeedLimitZone(SpeedLimitZone& zone);
    static int RegisterTrigger(const TriggerVolumeRuntimeData& volume); // gives its index

    static const ActorList& ActorsOnTeam(int team) { return instance->actorsOnTeam.at(team); }
    static const ActorList& AliveActorsOnTeam(int team) { return instance->aliveActors.at(team); }
    static bool AllActorsOnTeamAreDead(int team) { return AliveActorsOnTeam(team).empty(); }
    static bool PlayerIsAlive();
    static Ref<AiActorController> FindBot(const Fighter& actor); // none: somebody else decides for him
    static ActorList AliveActors();
    static ActorList AliveActorsInRange(const Vector3& point, float range);
    static ActorList ActorsInRange(const Vector3& point, float range); // dead ones too
    static const std::vector<Ref<Squad>>& GetSquadsOnTeam(int team)
    {
        return instance->squadsOnTeam.at(team);
    }
    static Ref<Ladder> GetLadderWithNode(const NavNode& node);

    // BotCreation.cpp
    void CreateDefaultAiActors(bool ignoreBalance = false);
    std::array<ActorList, 2> InitializeAiActors(int team0Count, int team1Count);
    Actor& CreateAIActor(int team);
    static int GetNumberOfBotsInTeam(int team) { return team ? instance->team1Bots : instance->team0Bots; }
    void LoadActorNameSet(NameSource source);

    // SpawnPointQueries.cpp: none if there is no such point
    static Ref<SpawnPoint> RandomSpawnPoint();
    static Ref<SpawnPoint> GetSpawnPointForTeam(int team);
    static Ref<SpawnPoint> RandomSpawnPointForTeam(int team);
    static Ref<SpawnPoint> RandomFrontlineSpawnPointForTeam(int team);
    static Ref<SpawnPoint> RandomEnemySpawnPoint(int team);
    static bool TeamHasAnySpawnPoint(int team) { return static_cast<bool>(GetSpawnPointForTeam(team)); }
    static Ref<SpawnPoint> ClosestSpawnPoint(const Vector3& position);
    static Ref<SpawnPoint> ClosestSpawnPointOwnedBy(const Vector3& position, int team);
    static Ref<LandingZone> ClosestLandingZone(const Vector3& position);

    // PlayerTakeOver.cpp
    static void PlayerTakeOverBot(Actor& targetActor);
    static LoadoutSet CopyLoadoutOfActor(const Actor& actor);

    // TeamSkins.cpp
    static void SetGlobalTeamSkin(int team, const Ref<ActorSkin>& skin);
    static void ApplyGlobalTeamSkin(Actor& actor);
    static void ApplyGlobalTeamSkin(MeshRenderer& renderer, int team);
    static void ApplyOverrideSkinnedMesh(MeshRenderer& renderer, const MeshSkin& skin, int team);
    static void EnableNightVisionGlow() {} // goggles brighten everything alike
    static void DisableNightVisionGlow() {}

    // InteractionTables.cpp: who sees whom and how far away, as of the last look. Nothing here casts rays.
    static bool ActorsCanSeeEachOther(const Fighter& a, const Fighter& b);
    static float SecondsInSight(const Fighter& actor, const Fighter& enemy); // but for short breaks
    static float ActorsDistance(const Fighter& a, const Fighter& b); // of different teams; throws otherwise
    static bool ActorCanSeePlayer(const Fighter& actor);
    static float ActorDistanceToPlayer(const Fighter& actor);
    static Ref<Actor> GetNextTargetOfActor(const Fighter& actor);
    static bool ActorCanHearEnemy(const Actor& actor);
    void InitializeLookupTables();

    // Sight.cpp
    static Vector3 GetEyeOrigin(const Vector3& rootPosition, Stance stance, float& verticalJitter);
    static bool CanSeeRayTest(const Actor& a, const Actor& b, const Vector3& aOrigin, const Vector3& bOrigin);
    static bool ShouldTarget(Actor& actor, Actor& target, float distance, float& modifiedDistance);

    // Scheduler.cpp: what each frame does
    static bool AITickIsThrottled();
    static std::string GetAITickStatusString();

    // Explosions.cpp
    static bool Explode(Ref<Actor> source, const Vector3& point, const ExplosionConfiguration& configuration,
                        ArmorRating damageRating, bool reduceFriendlyDamage, bool isGrenade = false);
    static DamageInfo EvaluateLastExplosionDamage(const Vector3& point, bool ignoreLevelGeometry);
    static void CreateBloodExplosion(const RaycastHit& hit);

    struct Explosion
    {
        Ref<Actor> source;
        Vector3 point;
        ExplosionConfiguration configuration;
        ArmorRating damageRating = ArmorRating::SmallArms;
        bool isGrenade = false; // thrown by hand
    };
    /// The listener goes with its owner, and with the level.
    static void OnExplosion(Component& owner, std::function<void(const Explosion&)> listener);

    // Warnings.cpp: what bots notice of shots and grenades, and where they want smoke
    static void RegisterProjectile(Projectile& projectile);
    static void MakeActorsFleeFrom(const Vector3& position, float range, float diveTime, float diveRange,
                                   bool requirePointInFov);
    static bool RegisterSmokeTarget(const Vector3& position, int team, float lifetime);
    static bool GetSmokeTargetInRange(int team, const Vector3& position, float range, int& index,
                                      Vector3& targetPosition);
    static SmokeTarget& CompleteSmokeTarget(int team, int index);
    static void SpawnAmmoReserveOnActor(Actor& actor);
    Routine SpawnTape(Vector3 position, float delay);

    static inline Ref<ActorManager> instance;

    // From the managers' template
    Ref<Actor> actorPrefabBlue, actorPrefabRed, actorPrefabZombie, actorPrefabZombieBoos; // "Boos": the boss
    Ref<Actor> actorPrefabPanxie, actorPrefabZombieZhizhu;                                // crab, spider
    Ref<ActorSkin> defaultActorSkin, defaultActorSkinRed, defaultActorSkinZombie,
        defaultActorSkinZombieDifficult;
    std::vector<Ref<Material>> teamActorMaterial; // blue, red, and two for monsters
    ActorNameSet defaultActorNameSet, defaultEnglishActorNameSet;
    std::vector<Ref<GameObject>> defaultVehiclePrefabs, defaultTurretPrefabs; // by spawn type
    Ref<Mesh> boxManMesh;                                                     // for whoever likes it simple
    static inline bool prefersBoxMen = false;                                 // whether the player does
    ActorAccessory walkmanAccessory;
    Ref<GameObject> createAfterDeathPrefab, ammoReservePrefab, tapePrefab, genericExplosionPrefab;
    ExplosionConfiguration bloodExplosion;

    // Kills make the player rise
    int playerLevel = 1, levelExp = 60, killNumber = 60;
    std::vector<std::string> militaryRank; // titles by level, as keys of the text table
    std::vector<Ref<Sprite>> militaryRankSprites;

    ActorNameSet actorNameSet; // those that are still free
    std::array<Ref<ActorSkin>, 2> actorSkin;
    std::array<bool, 2> hasDefaultSkin{};
    bool debug = false; // bots show what they think

private:
    struct ExplosionListener
    {
        Ref<Component> owner;
        std::function<void(const Explosion&)> hear;
    };
    /// Whose turn it is next.
    struct Turns
    {
        std::size_t capturePoint = 0, vehicle = 0;
        std::array<std::size_t, 2> squad{}, smokeTarget{};
    };

    void ForgetLevel();
    void SetupTeamSkin(int team);
    std::string TakeName();

    void TickBots();
    void UpdateCapturePoint();
    void CountSoldiers(CapturePoint& point);
    void UpdateTriggers();
    void UpdateVehicles();
    void UpdateSquads();
    void ChooseFootsteps();
    void UpdateSmokeTargets();
    void ApplyDamageZones();

    Routine MarkTakingFire(Ref<AiActorController> bot, Vector3 direction, float delay);
    Routine SpawnAmmoReserve(Vector3 position, float delay);

    Side<InteractionTables> interactions;
    BotTurns botTurns;
    Turns next;
    std::optional<Explosion> lastExplosion;
    std::vector<ExplosionListener> explosionListeners;
};
