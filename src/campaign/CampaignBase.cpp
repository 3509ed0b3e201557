/*
 * Runs the part of a campaign that doesn't depend on its rules: it wakes with the scene, resumes
 * the cached state or begins a new game, and handles payments, technology and the start of
 * battles. Resources live in the static cachedState, which outlasts the scene and so carries the
 * campaign across a battle. Payments go through one check and one subtraction, whoever buys.
 * Changes reach the disk through AutoSave, which refreshes the cached state before it writes it.
 */
#include "campaign/CampaignBase.h"

#include "battle/BattleResult.h"
#include "battle/GameModeParameters.h"
#include "campaign/LevelClickable.h"
#include "campaign/screens/BattalionLabel.h"
#include "campaign/screens/ResourceLabel.h"
#include "campaign/screens/TechTreeUi.h"
#include "campaign/tech/CampaignTeamPrefabs.h"
#include "campaign/tech/TechManager.h"
#include "campaign/tech/TechTree.h"
#include "engine/content/Content.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/drawing/Texture.h"
#include "game/GameManager.h"

#include <algorithm>

namespace
{
void SetArrow(Transform& arrow, const Vector3& start, const Vector3& end)
{
    constexpr float aboveLand = 0.02f;
    const float length = Length(end - start);
    // The small lift keeps the arrow off the ground it is drawn on. It affects the position alone,
    // so direction and length are those between the given points.
    arrow.SetPosition(start + Vector3{0, aboveLand, 0});
    arrow.SetRotation(Quaternion::LookRotation(end - start));
    // The model is stretched along two axes: an arrow 3 long gets the scale 1, 3, 3 and keeps its
    // width.
    arrow.SetLocalScale({1, length, length});
}

Vector3 GetRim(const LevelClickable& level, const Vector3& towards)
{
    const Vector3 middle = level.GetTransform().GetPosition();
    // The point on the circle around the level that faces the other place. With the middle at x =
    // 0 and the other place at x = 10, it lies at x = RADIUS.
    return middle + Normalize(towards - middle) * LevelClickable::RADIUS;
}
} // namespace

void CampaignBase::Describe(Class<CampaignBase>& type)
{
    type.Order(-50); // levels and screens ask for it when they wake and start
    type.Field("playerTeam", &CampaignBase::playerTeam);
    type.Field("levelConnections", &CampaignBase::levelConnections);
    type.Field("levelConnectionPrefab", &CampaignBase::levelConnectionPrefab);
    type.Field("playerTeamPrefabs", &CampaignBase::playerTeamPrefabs);
    type.Field("aiTeamPrefabs", &CampaignBase::aiTeamPrefabs);
    type.Field("aiTeamTechTrees", &CampaignBase::aiTeamTechTrees);
    type.Field("aiTeamAvailableTech", &CampaignBase::aiTeamAvailableTech);
    type.Field("playerTeamStartingResources", &CampaignBase::playerTeamStartingResources);
    type.Field("aiTeamStartingResources", &CampaignBase::aiTeamStartingResources);
}

void CampaignBase::Awake()
{
    instance = *this;
    // The other team is computed as 1 - playerTeam, which gives a valid index only for 0 and 1. A
    // value of 3 from the scene becomes 1, and the AI gets 0.
    playerTeam = std::clamp(playerTeam, 0, 1);
    aiTeam = 1 - playerTeam;
    GameManager::instance->isPlayingCampaign = true; // so that battles lead back here
    // Has to exist before the first AutoSave, which writes through it.
    savedGame = std::make_unique<LazyFile>(CampaignState::GetAutoSavePath());
    levels = GetGameObject().FindAllInChildren<LevelClickable>();
    SetupLevelConnections();
}

void CampaignBase::Start()
{
    // A state is there when the scene is entered again, for example after a battle. Then no
    // starting amounts are given out, which would overwrite what was earned.
    if (cachedState)
        return OnStateWasLoaded(*cachedState);
    // The empty state must come first, because OnNewGame writes into it through GetResources.
    cachedState.emplace();
    OnNewGame();
    CacheState(false);
}

void CampaignBase::OnNewGame()
{
    SetDefaultResourceAmounts();
    for (const std::string& id : aiTeamAvailableTech)
        TechManager::UnlockTechId(aiTeam, id);
}

ConquestTeamResources& CampaignBase::GetResources(int team)
{
    // Throws if there is no state yet or the team is neither of the two.
    return cachedState.value().resources.at(team);
}

bool CampaignBase::CanAffordTransaction(int team, ResourceType type, int amount) const
{
    // An amount below 1 costs nothing or is a gain, so it passes even if the balance is negative.
    return amount < 1 || GetResources(team).GetAvailable(type) >= amount;
}

bool CampaignBase::TryTransaction(int team, ResourceType type, int amount)
{
    Amounts amounts{};
    // The other types stay 0, which is always affordable and changes nothing.
    amounts.at(static_cast<int>(type)) = amount;
    return TryMultiTransaction(team, amounts);
}

bool CampaignBase::CanAffordMultiTransaction(int team, const Amounts& amounts) const
{
    for (int type = 0; type < std::ssize(amounts); ++type)
        if (!CanAffordTransaction(team, static_cast<ResourceType>(type), amounts[type]))
            return false;
    return true;
}

bool CampaignBase::TryMultiTransaction(int team, const Amounts& amounts)
{
    // All types are checked before any is touched, so a refusal leaves the balance as it was.
    if (!CanAffordMultiTransaction(team, amounts))
        return false;
    // Amounts are prices: 100 less 30 leaves 70, and a negative price of -20 makes it 120.
    std::ranges::transform(GetResources(team).availableResources, amounts,
                           GetResources(team).availableResources.begin(), std::minus());
    if (team == playerTeam)
        UpdateResourceLabels();
    return true;
}

void CampaignBase::SetDefaultResourceAmounts()
{
    for (const auto& [team, amounts] :
         {std::pair{playerTeam, playerTeamStartingResources}, {aiTeam, aiTeamStartingResources}})
    {
        // Cleared first, because the list need not name every type. If it names one twice, the
        // later amount holds.
        GetResources(team).Clear();
        for (const ResourceAmount& amount : amounts)
            GetResources(team).availableResources.at(static_cast<int>(amount.type)) = amount.amount;
    }
}

void CampaignBase::UpdateResourceLabels() const
{
    for (const Ref<ResourceLabel>& label : World::FindAll<ResourceLabel>())
        label->UpdateLabel();
    for (const Ref<BattalionLabel>& label : World::FindAll<BattalionLabel>())
        label->UpdateLabel();
    for (const Ref<TechTreeUi>& screen : World::FindAll<TechTreeUi>())
        screen->UpdateState();
}

bool CampaignBase::TryUnlockTechTreeEntry(int team, const TechTree& tree, int entry)
{
    const TechTreeEntry& wanted = tree.entries.at(entry);
    // Owned technology is a success without a payment, so asking twice doesn't charge twice.
    if (TechManager::IsTechIdUnlocked(team, wanted.techId))
        return true;
    if (!TryMultiTransaction(team, wanted.GetResourceTransactionAmount(tree.defaultPriceResource)))
        return false;
    // Unlocked only once the price is paid, and saved after both, so that the file never has one
    // without the other.
    TechManager::UnlockTechId(team, wanted.techId);
    AutoSave();
    // The payment has refreshed the labels already, but before the technology was unlocked; this
    // time they show it as owned.
    if (team == playerTeam)
        UpdateResourceLabels();
    return true;
}

/// What he can't afford stays his target.
bool CampaignBase::TryBuyNextAiTech()
{
    if (aiTeamTechTrees.empty())
        return false;
    const auto getEntry = [&](const AiState::TechTreeTarget& target) -> const TechTreeEntry& {
        return aiTeamTechTrees.at(target.techTreeIndex)->entries.at(target.entryIndex);
    };
    AiState& ai = cachedState.value().ai;
    std::optional<AiState::TechTreeTarget> target = ai.GetTargetTech();
    // A target is replaced once it is unlocked, by whatever means. The new one goes into the state
    // as well, so it is still his aim at the next attempt; if there is none, the old one is
    // cleared.
    if (!target || TechManager::IsTechIdUnlocked(aiTeam, getEntry(*target).techId))
        target = ai.techTarget = GetNewAiTargetTech();
    if (!target)
        return false;
    const bool hasBought =
        TryUnlockTechTreeEntry(aiTeam, *aiTeamTechTrees[target->techTreeIndex], target->entryIndex);
    Log((hasBought ? "AI bought tech " : "AI could not buy tech ") + getEntry(*target).name);
    return hasBought;
}

/// From the first of his trees that isn't complete, beginning with any.
std::optional<AiState::TechTreeTarget> CampaignBase::GetNewAiTargetTech() const
{
    // The caller has made sure that there is at least one tree. With 3 trees and start 2 the order
    // is 2, 0, 1.
    const int count = static_cast<int>(aiTeamTechTrees.size()), start = Random::RangeInt(0, count);
    for (int i = 0; i < count; ++i)
    {
        const int tree = (start + i) % count;
        if (TechManager::IsTechTreeCompleted(aiTeam, *aiTeamTechTrees[tree]))
            continue;
        const int entry = aiTeamTechTrees[tree]->FindRandomAvailableEntry(aiTeam);
        // A negative entry means that nothing in this tree is available now. The answer is then
        // none, without a look at the remaining trees.
        return entry < 0 ? std::nullopt : std::optional(AiState::TechTreeTarget{tree, entry});
    }
    return {};
}

GameModeParameters CampaignBase::DefaultParameters() const
{
    GameModeParameters parameters;
    parameters.gameModePrefab = GameManager::instance->defaultGameModePrefab;
    parameters.playerHasAllWeapons = false;
    parameters.playerTeam = playerTeam;
    return parameters;
}

void CampaignBase::StartLevelClickable(LevelClickable& level)
{
    GameModeParameters parameters = DefaultParameters();
    parameters.gameModePrefab = GameManager::GetGameModePrefab(level.defaultGameMode);
    // Called after the defaults and the level's mode are set, so that a derived campaign can
    // change either.
    SetGameParameters(parameters);
    cachedState->SaveStartLevelClickable(level);
    // The old result has to go before the save. A file without a result is read back as not being
    // in a battle, so a game that ends during the fight resumes in front of it.
    cachedState->battleResult.reset();
    AutoSave(true);
    BattleResult::PopResult(); // an earlier battle's would count for this one
    GameManager::instance->loadingBg = ObjectCast<Texture>(Content::Find("pictures/" + level.sceneName));
    // The position in this list is the team's number, whichever side the player is on.
    GameManager::instance->LendTeams({{GetTeamInfo(0), GetTeamInfo(1)}});
    GameManager::StartLevel({.name = level.displayName, .sceneName = level.sceneName}, parameters);
}

TeamInfo CampaignBase::GetTeamInfo(int team) const
{
    return TechManager::GenerateTeamInfo(team, team == playerTeam ? *playerTeamPrefabs : *aiTeamPrefabs);
}

void CampaignBase::AutoSave(bool startBattle)
{
    // Must come first: what is printed below is the cached state, not the live campaign.
    CacheState(startBattle);
    savedGame->Write(cachedState->Print());
}

void CampaignBase::SetupLevelConnections()
{
    // Connections that lack an end are dropped here, since the loop below and later updates use
    // both ends unchecked.
    std::erase_if(levelConnections,
                  [](const LevelClickableConnection& connection) { return !connection.a || !connection.b; });
    for (LevelClickableConnection& connection : levelConnections)
    {
        // Entered on both sides, so the way can be found from either level.
        connection.a->AddConnection(*connection.b);
        connection.b->AddConnection(*connection.a);
        connection.indicator = Instantiate(*levelConnectionPrefab, {.parent = &GetTransform()});
        SetArrowTransform(connection.indicator->GetTransform(), *connection.a, *connection.b);
    }
}

void CampaignBase::UpdateLevelConnections()
{
    // Needs the indicators that SetupLevelConnections creates in Awake.
    for (const LevelClickableConnection& connection : levelConnections)
        connection.indicator->SetActive(connection.isEnabled);
}

void CampaignBase::SetArrowTransform(Transform& arrow, const LevelClickable& from, const LevelClickable& to)
{
    // Runs from rim to rim: with levels 10 apart and a radius of 1, the arrow is 8 long.
    SetArrow(arrow, GetRim(from, to.GetTransform().GetPosition()),
             GetRim(to, from.GetTransform().GetPosition()));
}

void CampaignBase::SetArrowTransform(Transform& arrow, const LevelClickable& from, const Vector3& end)
{
    // Only the start is moved to a rim; the arrow ends exactly at the given point.
    SetArrow(arrow, GetRim(from, end), end);
}
