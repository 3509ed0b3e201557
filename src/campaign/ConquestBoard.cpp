/*
 * Fills the map when a campaign begins or goes on, and keeps count of battalions, recruits and
 * resources. A new game goes by the default owners of the levels, a loaded one by the saved
 * entries, and both then derive the gains from who owns what. If the save was made for a battle,
 * LoadBattle picks the attackers out of the restored soldiers and has ResolveBattleResult settle
 * it. Hence the levels must be restored first. Recruiting and the texts of the level panels draw
 * on the same production and cost values of the levels.
 */
#include "battle/BattleResult.h"
#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/SoldierMiniature.h"
#include "campaign/room/CommandRoomCamera.h"
#include "campaign/room/CommandRoomMainCamera.h"
#include "campaign/screens/LevelHighlightPanel.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"

#include <fmt/format.h>

#include <algorithm>

namespace
{
std::string GetResourceName(ResourceType type)
{
    return Texts::GetValue(type == ResourceType::Gold ? "黄金" : "研究");
}
} // namespace

void ConquestCampaign::OnNewGame()
{
    CampaignBase::OnNewGame();
    for (const Ref<LevelClickable>& level : levels)
        if (level->defaultOwner != Team::Neutral)
        {
            level->SetOwner(static_cast<int>(level->defaultOwner));
            // A level gets no more than it has room for, even if its start count is higher.
            for (int i = 0; i < std::min(level->startBattalionCount, LevelClickable::MAX_SOLDIERS); ++i)
                InstantiateSoldierMiniature(*level, level->owner, false);
        }
    cachedState->isPlayerTurn = true;
    // Comes after the owners are set, as the gains depend on them.
    UpdateAllResourcesAndGains();
}

Ref<LevelClickable> ConquestCampaign::FindLevel(const std::string& name) const
{
    // The first match wins, so levels need names of their own. A name that isn't found gives an
    // empty reference, which callers have to check.
    const auto found = std::ranges::find_if(
        levels, [&](const Ref<LevelClickable>& level) { return level->GetGameObject().name == name; });
    if (found != levels.end())
        return *found;
    Log(LogKind::Warning, "the campaign's save names a level that isn't on the map: " + name);
    return {};
}

void ConquestCampaign::OnStateWasLoaded(const CampaignState& state)
{
    // Entries without an owner are passed over before the search, and so are names that the map no
    // longer has.
    for (const CampaignState::LevelState& saved : state.levels)
        if (const Ref<LevelClickable> level = saved.owner >= 0 ? FindLevel(saved.objectName) : nullptr)
        {
            level->SetOwner(saved.owner);
            for (int i = 0; i < saved.battalions; ++i)
                if (const Ref<SoldierMiniature> soldier =
                        InstantiateSoldierMiniature(*level, saved.owner, false))
                    soldier->SetTapped(i < saved.tappedBattalions);
            level->remainingRecruits = saved.remainingRecruits;
            level->SetMoveAgainEnabled(saved.moveAgain);
            level->highlightPanel->UpdateRecruitCount();
            level->ShowIdleInfo();
        }
    UpdateAllResourcesAndGains();
    if (state.isInBattle)
    {
        // Needs the soldiers from the loop above, with their tapped state, to find the attackers
        // among them.
        LoadBattle(state);
        AutoSave(); // whoever quits now has fought it for good
    }
}

void ConquestCampaign::LoadBattle(const CampaignState& state)
{
    attackDestination = FindLevel(state.battleDestinationLevelClickable);
    // Names are skipped if their level is gone, is the destination itself or has no untapped
    // soldier left.
    for (const std::string& name : state.conquestBattleSourceLevelClickables)
        if (const Ref<LevelClickable> source = FindLevel(name);
            source && source != attackDestination && source->HasAnyUntappedSoldiers())
        {
            attackingSoldiers.push_back(source->GetUntappedSoldiers(1)[0]);
            // Tapping him at once keeps him from being picked again when the same level is named
            // twice.
            attackingSoldiers.back()->SetTapped(true);
        }
    const BattleResult fled{aiTeam}; // whoever left the battle has lost it
    // The saved result comes first, then the latest one in memory, and only without both does the
    // battle count as fled. If the destination or all attackers are missing, nothing is resolved
    // and the map stays as loaded.
    if (attackDestination && !attackingSoldiers.empty())
        ResolveBattleResult(state.battleResult.value_or(BattleResult::latest.value_or(fled)));
    BattleResult::PopResult();
    CommandRoomMainCamera::instance->defaultTarget = mapViewpoint; // where he left from
}

int ConquestCampaign::GetBattalionCountOfTeam(int team) const
{
    int count = 0;
    for (const Ref<LevelClickable>& level : levels)
        count += level->owner == team ? level->CountSoldiers() : 0;
    return count;
}

int ConquestCampaign::FindMaster() const
{
    int owners[2]{};
    int headquarters = 0;
    for (const Ref<LevelClickable>& level : levels)
        if (level->isHq)
        {
            // Neutral headquarters count here but for no team, so a single one of them keeps both
            // from being master.
            ++headquarters;
            if (level->owner >= 0)
                ++owners[level->owner];
        }
    // The test for 0 comes first, or a map without headquarters would go to team 0, since 0 equals
    // 0. Of 3 headquarters, 3 to 0 gives team 0, and 2 to 1 gives -1.
    return headquarters == 0 ? -1 : owners[0] == headquarters ? 0 : owners[1] == headquarters ? 1 : -1;
}

Ref<SoldierMiniature> ConquestCampaign::InstantiateSoldierMiniature(LevelClickable& level, int team,
                                                                    bool playAnimation)
{
    // Callers get an empty reference when the level is full.
    if (!level.HasEmptySoldierSlot())
        return {};
    SoldierMiniature& soldier =
        Instantiate(*soldierMiniaturePrefab, {.parent = &GetTransform()}).GetComponent<SoldierMiniature>();
    soldier.SetTeam(team);
    soldier.SetLevel(level);
    soldier.ResetTransform();
    if (playAnimation)
        soldier.PlayDropAnimation(Random::Range(0.6f, 0.8f));
    return soldier;
}

bool ConquestCampaign::TryRecruit(LevelClickable& level)
{
    // The payment is tried last, so that nothing is charged for a level that can't recruit.
    if (!level.CanRecruit() || !TryTransaction(level.owner, level.recruitCostType, level.recruitCost))
        return false;
    level.Recruit();
    SetDownSurplus(); // somebody may have been about to move there
    UpdateResourceLabels();
    AutoSave();
    return true;
}

void ConquestCampaign::UpdateAllResourcesAndGains()
{
    for (const int team : {0, 1})
    {
        Amounts& gains = GetResources(team).resourceGain;
        // Starts from zero, so this can be called at any time without adding gains twice. Levels
        // of neither team are left out.
        gains = {};
        for (const Ref<LevelClickable>& level : levels)
            if (level->owner == team)
                for (const ResourceProduction& each : level->production)
                    gains.at(static_cast<int>(each.type)) += each.amount;
    }
}

void ConquestCampaign::ReceiveResources(int team)
{
    // Gains are brought up to date first, so that the team is paid for the levels it holds now.
    UpdateAllResourcesAndGains();
    ConquestTeamResources& resources = GetResources(team);
    for (const ResourceType type : resourceTypes)
        resources.availableResources.at(static_cast<int>(type)) += resources.GetGain(type);
}

void ConquestCampaign::SetupPanels()
{
    for (const Ref<LevelClickable>& level : levels)
    {
        level->highlightPanel->AddButton([this] { CommitPlayerMove(); });
        const std::string production = GetProductionText(*level);
        level->highlightPanel->descriptionText->text =
            Texts::GetValue(level->description) + (production.empty() ? "" : "\n\n" + production);
    }
}

std::string ConquestCampaign::GetResourceSpriteTag(ResourceType type)
{
    // Shifted by one because sprite 0 is the one shown beside battalion counts in GetRecruitText.
    // A type of value 0 thus gets sprite 1.
    return fmt::format(" <sprite index={}>", static_cast<int>(type) + 1);
}

std::string ConquestCampaign::GetRecruitText(const LevelClickable& level, int count)
{
    return fmt::format("{}<sprite index=0> {} {}{}", count, Texts::GetValue("每营"), level.recruitCost,
                       GetResourceSpriteTag(level.recruitCostType));
}

std::string ConquestCampaign::GetProductionText(const LevelClickable& level) const
{
    std::string text;
    if (level.recruitsPerTurn > 0)
        text = Texts::GetValue("每回合征召：") + "\n" + GetRecruitText(level, level.recruitsPerTurn);
    // The blank line is put in only if recruits were listed above. A level with neither recruits
    // nor production yields an empty text, and SetupPanels then adds nothing to the description.
    if (!level.production.empty())
        text += (text.empty() ? "" : "\n\n") + Texts::GetValue("每回合产出：");
    for (const ResourceProduction& each : level.production)
        text += fmt::format("\n{} {} {}", each.amount, GetResourceName(each.type),
                            GetResourceSpriteTag(each.type));
    return text;
}
