#pragma once

#include "campaign/CampaignBase.h"
#include "campaign/ConquestTurnPhase.h"

class Canvas;
class CommandRoomCamera;
class ConquestAi;
class ConquestMove;
class SoldierMiniature;
class Text;
struct BattleResult;

/// The rules by which two teams conquer the map, turn by turn. Each .cpp named here holds one side of them.
class ConquestCampaign : public CampaignBase
{
public:
    using Soldiers = std::vector<Ref<SoldierMiniature>>;

    static constexpr int MAX_SOLDIERS_PER_MOVE = 3;
    static constexpr int AUTO_BATTLE_ATTACKER_BASE_HEALTH = 16, AUTO_BATTLE_DEFENDER_BASE_HEALTH = 20,
                         AUTO_BATTLE_AI_BONUS_HEALTH = 3;

    static void Describe(Class<ConquestCampaign>& type);
    static ConquestCampaign& Get() { return static_cast<ConquestCampaign&>(*instance); }

    void Awake() override;
    void Start() override;
    void Update() override;

    // ConquestTurns.cpp
    static bool IsPlayerTurn() { return cachedState.value().isPlayerTurn; }
    int GetCurrentTeamIndex() const { return IsPlayerTurn() ? playerTeam : aiTeam; } // who attacks
    void EndPlayerTurn();
    void EndAiTurn();
    void Leave(); // the campaign can be continued from the main menu

    // ConquestBoard.cpp: how it begins and goes on, and what levels bring
    void OnNewGame() override;
    void OnStateWasLoaded(const CampaignState& state) override;
    int GetBattalionCountOfTeam(int team) const;
    int FindMaster() const; // the team that holds all headquarters; -1: nobody does
    Ref<SoldierMiniature> InstantiateSoldierMiniature(LevelClickable& level, int team, bool playAnimation);
    bool TryRecruit(LevelClickable& level);
    static std::string GetResourceSpriteTag(ResourceType type); // its icon, for texts
    static std::string GetRecruitText(const LevelClickable& level, int count);

    // ConquestSelection.cpp: the player puts his move together
    void OnLevelClicked(LevelClickable& level) override;
    void OnLevelRightClicked(LevelClickable& level) override;
    void OnLevelStartHover(LevelClickable& level) override;
    void OnLevelEndHover(LevelClickable& level) override;
    void OnLevelHoverStay(LevelClickable& level) override;
    bool OnNothingRightClicked() override;
    void CommitPlayerMove();
    void CancelMove();
    bool HasSelectedAnyLevel() const { return !selectedLevels.empty(); }
    const Ref<LevelClickable>& GetDestination() const { return destinationLevel; }

    // ConquestBattle.cpp
    void CarryOutAiMove(const ConquestMove& move);
    void MoveSoldiers(const Soldiers& soldiers, LevelClickable& destination); // or attack with them
    void StartBattle(LevelClickable& level);
    const Ref<LevelClickable>& GetAttackDestination() const { return attackDestination; }
    std::array<int, 2> CountBattalions() const; // of both teams in the battle that is to begin
    void SetGameParameters(GameModeParameters& parameters) override;
    BattleResult AutoBattle() const;
    void ResolveBattleResult(const BattleResult& result);

    Ref<GameObject> soldierMiniaturePrefab, arrowPrefab, levelHighlightPanelPrefab;
    Ref<Canvas> worldMapCanvas;
    int maxBattalions = 15; // of a team that still recruits

private:
    /// A level from which battalions are to go.
    struct Source
    {
        Ref<LevelClickable> level;
        Ref<GameObject> arrow; // none before there is a destination
    };

    void SetupPanels();
    std::string GetProductionText(const LevelClickable& level) const;
    Ref<LevelClickable> FindLevel(const std::string& name) const;
    void LoadBattle(const CampaignState& state);
    void UpdateAllResourcesAndGains();
    void ReceiveResources(int team);

    void BeginFirstTurn();
    void NewPlayerTurn();
    void NewAiTurn();
    void SetPlayerTurn();
    void SetAiTurn();
    void OnEndTurn();
    void OnNewTurn(int team);
    void UpdateTurnText();
    void UpdateOutcome();
    const ConquestTurnPhase* FindTurnPhase() const;

    bool LevelIsSelected(const LevelClickable& level) const;
    bool ReadyToSetDestination() const { return selectedLevels.size() == 1 && !destinationLevel; }
    bool CanSetDestination(const LevelClickable& level) const;
    bool CanBecomeSource(const LevelClickable& level) const;
    int GetSelectionLimit() const;
    bool HasRoomFor(const LevelClickable& source) const;
    void SelectLevel(LevelClickable& level);
    void DeselectLevel(const LevelClickable& level);
    void AddArrow(Source& source) const;
    void SetDestinationLevel(LevelClickable& level);
    bool SetDownSoldierForLevel(LevelClickable& level);
    void SetDownSoldierOnOtherLevel(const LevelClickable& level);
    void SetDownSurplus();
    void PointGhostArrow();
    void PaintGhostArrow(const Color& color);

    void SetupBattle(const Soldiers& attackers, LevelClickable& destination);
    void BuryFallen(const BattleResult& result);
    void Capture(LevelClickable& level, int team);

    Ref<GameObject> endTurnButton, cancelMoveButton, enemyTurnLabel;
    Ref<Text> phaseText, outcomeText; // the latter is seen when one side has won
    Ref<CommandRoomCamera> mapViewpoint;
    std::string phaseCycleName = "DAY";
    std::vector<ConquestTurnPhase> turnPhases;

    Ref<ConquestAi> ai;
    Ref<GameObject> ghostArrow; // follows the pointer while a destination is looked for
    bool ghostArrowHoveringOverSelected = false, ghostArrowHoveringOverLevel = false;
    std::vector<Source> selectedLevels;
    Soldiers selectedSoldiers; // that are picked up
    Ref<LevelClickable> destinationLevel;

    Soldiers attackingSoldiers;
    Ref<LevelClickable> attackDestination;
};
