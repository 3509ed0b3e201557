#pragma once

#include "battle/GameModeType.h"
#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "weapons/LoadoutSet.h"
#include "weapons/WeaponEntry.h"

#include <array>

class Actor;
class Canvas;
class CapturePoint;
class GameModeLevelLayout;
class Order;
class SpawnPoint;
class Squad;
class Vehicle;

using ActorList = std::vector<Ref<Actor>>;

/// The rules of one battle: who owns what at the start, how the dead come back, who has won. Every mode
/// derives from it.
class GameModeBase : public Behaviour
{
public:
    static void Describe(Class<GameModeBase>& type);

    void Awake() override;

    virtual void StartGame();   // the level is ready, and the player's soldier exists
    virtual void SetupOrders(); // the orders can be given out
    virtual void OnSurrender();
    virtual void ActorDied(Actor&, const Vector3& /*position*/, bool /*wasSilentKill*/) {}
    virtual void CapturePointChangedOwner(CapturePoint& capturePoint, int oldOwner, bool initialOwner);
    virtual void PlayerAcceptedLoadoutFirstTime();
    virtual int ModifyOrderPriority(Order&, int currentPriority) { return currentPriority; }
    virtual LoadoutSet GetLoadout(Actor& actor);          // for whoever spawns without a forced one
    void Win(int winningTeam);                            // only the first one counts
    bool HasEnded() const { return winner >= 0; }         // though they may fight on
    virtual void StoreResult(int winningTeam) const;      // for whatever comes after the battle
    virtual bool HasLength() const { return true; }       // which the player can choose
    virtual bool SharesOutPlaces() const { return true; } // before it begins, if the player wants to
    virtual bool FitsLevel() const;                       // asked of the template, before anything begins
    virtual bool BringsBack() const { return true; }      // whoever dies
    virtual std::string GetWayBack() const { return {}; } // told to the player unless he chooses the place

    // GameModeSpawning.cpp: the dead come back in waves
    float TimeToPlayerRespawn(); // seconds
    bool ShowRemainingTimeToPlayerSpawn() { return !respawnWaveAction.TrueDone(); }
    void SpawnDeadActorsOfTeam(int team, bool ignoreDeadTime);
    virtual void SpawnActorList(ActorList actorsToSpawn, int team);
    void StartRecurringSpawnWave();
    void SpawnDeadActors();
    void ForceSpawnDeadActors();
    static Ref<Vehicle> GetAvailableVehicleForAttack(int team, const Order& order,
                                                     Ref<SpawnPoint>& squadSpawnPoint); // where it stands
    static void SpawnBotActor(Actor& actor, const Vector3& position,
                              const LoadoutPickStrategy& loadoutStrategy);
    static std::vector<Ref<Squad>> CreateAiSquads(const ActorList& actors, int squadSize,
                                                  const Ref<SpawnPoint>& spawnPoint);

    // GameModeOwners.cpp: who owns what at the start
    void SetupDefaultLevelLayout();
    static Ref<GameModeLevelLayout> FindLevelLayout(GameModeType gameMode);
    static bool HasPlace();                                               // anywhere, for anybody
    static void ApplyLevelLayout(const Ref<GameModeLevelLayout>& layout); // none: the level's usual owners
    void SetupOwnersDefault(bool allowConfiguration);
    static void SetupOwnersAttackDefend(int attackingTeam, int defendingTeam, int defenderBases);
    void OpenLoadoutWhileDeadAfterDelay(float seconds);
    void OpenLoadoutWhileDead();
    float ElapsedTime() const; // seconds

    static inline Ref<GameModeBase> instance;

    Ref<Canvas> canvas;         // the mode's own part of the display
    bool issuesWeapons = false; // everybody carries what GetLoadout says, whatever he would choose
    bool allowDefaultRespawn = true, canContinuePlayingAfterGameEnd = true;
    GameModeType gameModeType = GameModeType::Test;
    std::string gameModeName = "NEW GAME MODE";
    double startTime = 0; // game time
    int winner = -1;
    TimedAction respawnWaveAction{1};
    bool respawnsInWaves = false;                                        // else each as soon as he may
    std::array<int, 2> maxActiveSoldiersAllowed{0x7fffffff, 0x7fffffff}; // alive at once, by team
};
