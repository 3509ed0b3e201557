#pragma once

#include "engine/scene/Routine.h"
#include "modes/GameModeBase.h"

class AirdropAnimation;

/// Everybody fights from the start, and the dead come back in a few waves only, by parachute. Whoever holds
/// more places pushes the bar to his end.
class SkirmishMode : public GameModeBase
{
public:
    static void Describe(Class<SkirmishMode>& type);

    void Awake() override;
    void StartGame() override;
    void SetupOrders() override;
    int ModifyOrderPriority(Order& order, int currentPriority) override;
    void Update() override;
    void ActorDied(Actor& actor, const Vector3& position, bool wasSilentKill) override;
    void CapturePointChangedOwner(CapturePoint& capturePoint, int oldOwner, bool initialOwner) override;
    void PlayerAcceptedLoadoutFirstTime() override;
    void StoreResult(int winningTeam) const override;
    std::string GetWayBack() const override;

    void SpawnEveryone();
    void SetupFlags(); // one place for each team, as far apart as can be
    bool AllowDomination() const { return gameStarted && lockDominationAction.TrueDone(); }
    float GetNormalizedDominationForTeam(int team) const { return team == 0 ? domination : 1 - domination; }
    void SpawnReinforcementWave(int team) { StartRoutine(SpawnReinforcementsCoroutine(team)); }

    Ref<GameObject> airdropPrefab;

    Ref<SpawnPoint> blueStart, redStart;
    int dominatingTeam = -1;
    float domination = 0.5f; // 1: blue has won, 0: red
    bool fastDomination = false, fullDomination = false, gameStarted = false;
    std::array<int, 2> ownedFlags{}, reinforcementWavesRemaining{};
    std::array<bool, 2> spawningReinforcements{};
    std::array<Ref<AirdropAnimation>, 2> airdrops; // that bring them
    TimedAction lockDominationAction{180};

private:
    void CheckSurvivors();
    bool UpdateLeader(); // whether nobody else than before is in the lead
    void MoveBar();

    // SkirmishReinforcements.cpp
    bool NeedsReinforcements(int team) const;
    static Ref<SpawnPoint> FindAirfield(int team);
    Routine SpawnReinforcementsCoroutine(int team);
    void Drop(int team, const Ref<SpawnPoint>& airfield, const Vector3& direction);

    std::array<bool, 2> speedupDomination{}; // the enemy is nearly beaten
};
