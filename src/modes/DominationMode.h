#pragma once

#include "engine/scene/Routine.h"
#include "modes/FlagSet.h"
#include "modes/GameModeBase.h"

/// Rounds for three neighbouring places each. Whoever holds most of them fills his bar; a full one costs the
/// enemy a battalion.
class DominationMode : public GameModeBase
{
public:
    static void Describe(Class<DominationMode>&) {}

    void Awake() override;
    void StartGame() override;
    bool HasLength() const override { return false; }
    void LateUpdate() override;
    void OnSurrender() override;
    void PlayerAcceptedLoadoutFirstTime() override;
    int ModifyOrderPriority(Order& order, int currentPriority) override;
    void StoreResult(int winningTeam) const override;

    void InitializeFlagSets();
    void GenerateNewRound(int favorTeam); // -1: nobody
    void EndDominationRound(int winner);

    std::vector<FlagSet> allFlagSets;
    FlagSet activeFlagSet;
    std::array<int, 2> remainingBattalions{3, 3};
    std::array<float, 2> dominationRatio{};
    std::array<bool, 2> advances{}; // whose bar grows
    TimedAction startDominationAction{90};

private:
    void ChooseFirstPlaces();
    void UpdateDomination();
    Routine StartDominationRoundRoutine();

    bool runDomination = false, barsHaveMet = false;
    double dominationStartTime = 0; // game time
};
