#pragma once

#include "battle/TeamInfo.h"
#include "campaign/CampaignState.h"
#include "campaign/LevelClickableConnection.h"
#include "engine/files/LazyFile.h"
#include "engine/scene/Behaviour.h"

#include <memory>

class CampaignTeamPrefabs;
class TechTree;
struct GameModeParameters;

/// What campaigns of any rules share: levels with ways between them, what both teams own and have learnt, and
/// the way into a battle and back.
class CampaignBase : public Behaviour
{
public:
    using Amounts = ConquestTeamResources::Amounts;

    static void Describe(Class<CampaignBase>& type);

    void Awake() override;
    void Start() override;

    virtual void OnStateWasLoaded(const CampaignState& /*state*/) {}
    virtual void OnNewGame();
    virtual void OnLevelClicked(LevelClickable&) {}
    virtual void OnLevelRightClicked(LevelClickable&) {}
    virtual void OnLevelStartHover(LevelClickable&) {}
    virtual void OnLevelEndHover(LevelClickable&) {}
    virtual void OnLevelHoverStay(LevelClickable&) {}
    virtual bool OnNothingRightClicked() { return false; } // whether it meant something
    virtual void SetGameParameters(GameModeParameters&) {}

    static ConquestTeamResources& GetResources(int team);
    bool CanAffordTransaction(int team, ResourceType type, int amount) const;
    bool TryTransaction(int team, ResourceType type, int amount);
    bool CanAffordMultiTransaction(int team, const Amounts& amounts) const;
    bool TryMultiTransaction(int team, const Amounts& amounts); // all or nothing
    void SetDefaultResourceAmounts();
    void UpdateResourceLabels() const;

    bool TryUnlockTechTreeEntry(int team, const TechTree& tree, int entry); // true as well if he owns it
    bool TryBuyNextAiTech();

    void StartLevelClickable(LevelClickable& level);
    TeamInfo GetTeamInfo(int team) const;
    void CacheState(bool startBattle) { cachedState->CacheState(*this, startBattle); }
    void AutoSave(bool startBattle = false); // after whatever has changed the campaign

    void UpdateLevelConnections();
    static void SetArrowTransform(Transform& arrow, const LevelClickable& from, const LevelClickable& to);
    static void SetArrowTransform(Transform& arrow, const LevelClickable& from, const Vector3& end);

    static inline Ref<CampaignBase> instance;
    static inline std::optional<CampaignState> cachedState; // none: nothing was played since the game started

    int playerTeam = 0, aiTeam = 1;
    std::vector<Ref<LevelClickable>> levels; // as they come in the scene
    std::vector<Ref<TechTree>> aiTeamTechTrees;

private:
    std::optional<AiState::TechTreeTarget> GetNewAiTargetTech() const;
    GameModeParameters DefaultParameters() const;
    void SetupLevelConnections();

    std::unique_ptr<LazyFile> savedGame;
    std::vector<LevelClickableConnection> levelConnections;
    Ref<GameObject> levelConnectionPrefab;
    Ref<CampaignTeamPrefabs> playerTeamPrefabs, aiTeamPrefabs;
    std::vector<std::string> aiTeamAvailableTech; // from the beginning
    std::vector<ResourceAmount> playerTeamStartingResources{{ResourceType::Gold, 100},
                                                            {ResourceType::Research, 5}},
        aiTeamStartingResources = playerTeamStartingResources;
};
