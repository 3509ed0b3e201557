#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Routine.h"
#include "modes/FlagSet.h"
#include "modes/GameModeBase.h"

class Image;
class RectTransform;
class Sprite;
class Text;

/// Rounds for three neighbouring places each. Whoever holds most of them fills his bar; a full one costs the
/// enemy a battalion.
class DominationMode : public GameModeBase
{
public:
    static void Describe(Class<DominationMode>& type);

    void Awake() override;
    void StartGame() override;
    void LateUpdate() override;
    void OnSurrender() override;
    void PlayerAcceptedLoadoutFirstTime() override;
    int ModifyOrderPriority(Order& order, int currentPriority) override;
    void Win(int winningTeam) override;

    void InitializeFlagSets();
    void GenerateNewRound(int favorTeam); // -1: nobody
    void SetActiveFlagSet(const FlagSet& set);
    void EndDominationRound(int winner);

    Ref<GameObject> flagUIEntry; // a template
    Ref<RectTransform> flagUIContainer;
    std::vector<Ref<RectTransform>> dominationBar;
    std::vector<Ref<GameObject>> arrow, battalionIndicatorsBlue, battalionIndicatorsRed;
    Ref<Text> infoText;
    Ref<Sprite> minimapIndicatorBlipTexture; // around the round's places on the map
    Color blipColor;

    std::vector<FlagSet> allFlagSets;
    FlagSet activeFlagSet;
    std::array<int, 2> remainingBattalions{3, 3};
    std::array<float, 2> dominationRatio{};

private:
    void UpdateBattalionsUI();
    void ResetFlagUI();
    void UpdateDomination();
    void UpdateBarUI();
    void UpdateFlagUI();
    void MarkOnMinimap();
    Routine StartDominationRoundRoutine();

    std::vector<Ref<Image>> indicatorBlips;
    bool runDomination = false, barsHaveMet = false;
    double dominationStartTime = 0; // game time
    TimedAction animateFlagContainerAction{0.5f}, startDominationAction{90};
};
