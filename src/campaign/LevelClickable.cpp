/*
 * Passes pointer events on a level to the campaign and keeps the level's state for the turn:
 * owner, remaining recruits and the chance to move again. OnNewTurn resets that state whichever
 * team is next, Recruit uses it up, and the highlight panel made in Awake shows it. Outside of
 * focus, the panel is seen only where the player can still recruit. The Describe functions bind
 * fields to names.
 */
#include "campaign/LevelClickable.h"

#include "campaign/ConquestCampaign.h"
#include "campaign/SoldierMiniature.h"
#include "campaign/screens/LevelHighlightPanel.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/drawing/Texture.h"

#include <algorithm>

void LevelClickableConnection::Describe(Class<LevelClickableConnection>& type)
{
    // Only the two ends are described; indicator and isEnabled are not.
    type.Field("a", &LevelClickableConnection::a);
    type.Field("b", &LevelClickableConnection::b);
}

void LevelClickable::Describe(Class<LevelClickable>& type)
{
    // Covers what comes from the board's template. State that changes in play, such as owner,
    // remainingRecruits and soldiers, is left out.
    type.Field("displayImage", &LevelClickable::displayImage);
    type.Field("displayName", &LevelClickable::displayName);
    type.Field("description", &LevelClickable::description);
    type.Field("sceneName", &LevelClickable::sceneName);
    type.Field("defaultGameMode", &LevelClickable::defaultGameMode);
    type.Field("soldierRootTransforms", &LevelClickable::soldierRootTransforms);
    type.Field("blueOwnerIndicator", &LevelClickable::blueOwnerIndicator);
    type.Field("redOwnerIndicator", &LevelClickable::redOwnerIndicator);
    type.Field("showOwnerIndicator", &LevelClickable::showOwnerIndicator);
    type.Field("defaultOwner", &LevelClickable::defaultOwner);
    type.Field("startBattalionCount", &LevelClickable::startBattalionCount);
    type.Field("highlightHoverRoot", &LevelClickable::highlightHoverRoot);
    type.Field("isMoveAgainTile", &LevelClickable::isMoveAgainTile);
    type.Field("isHq", &LevelClickable::isHq);
    type.Field("recruitsPerTurn", &LevelClickable::recruitsPerTurn);
    type.Field("recruitCostType", &LevelClickable::recruitCostType);
    type.Field("recruitCost", &LevelClickable::recruitCost);
    type.Field("production", &LevelClickable::production);
    type.Field("moveAgainIndicatorActive", &LevelClickable::moveAgainIndicatorActive);
    type.Field("moveAgainIndicatorInactive", &LevelClickable::moveAgainIndicatorInactive);
}

void LevelClickable::Awake()
{
    CommandRoomClickable::Awake();
    const ConquestCampaign& campaign = ConquestCampaign::Get();
    // The campaign, its canvas and the panel's prefab have to be in place before a level awakes.
    highlightPanel =
        Instantiate(*campaign.levelHighlightPanelPrefab, {.parent = &campaign.worldMapCanvas->GetTransform()})
            .FindComponent<LevelHighlightPanel>();
    highlightPanel->Setup(*this);
    // Needs the panel made above, as does everything else that shows or hides the card.
    HideInfo();
    // Also sets the indicators: a tile that allows a further move starts with the inactive one.
    SetMoveAgainEnabled(false);
}

void LevelClickable::OnStartHover()
{
    CommandRoomClickable::OnStartHover();
    CampaignBase::instance->OnLevelStartHover(*this);
}

void LevelClickable::OnEndHover()
{
    CommandRoomClickable::OnEndHover();
    CampaignBase::instance->OnLevelEndHover(*this);
}

void LevelClickable::OnHoverStay()
{
    CampaignBase::instance->OnLevelHoverStay(*this);
}

void LevelClickable::OnClick()
{
    // What a click means depends on the move in progress, so the level decides nothing itself.
    CampaignBase::instance->OnLevelClicked(*this);
}

void LevelClickable::OnRightClick()
{
    CampaignBase::instance->OnLevelRightClicked(*this);
}

bool LevelClickable::HasConnectionTo(const LevelClickable& other) const
{
    // Looks only at this level's own list. AddConnection fills one side, so a way back exists only
    // if it was called on the other level too.
    return std::ranges::any_of(connectedLevels,
                               [&](const Ref<LevelClickable>& level) { return &*level == &other; });
}

void LevelClickable::SetOwner(int team)
{
    owner = team;
    // The team number is the index: 0 is blue, 1 is red. Any other owner, such as the initial -1,
    // matches neither and turns both off.
    const std::array indicators{blueOwnerIndicator, redOwnerIndicator};
    for (const int side : {0, 1})
        if (indicators.at(side))
            indicators.at(side)->SetActive(showOwnerIndicator && team == side);
}

void LevelClickable::OnNewTurn(int team)
{
    for (const Ref<SoldierMiniature>& soldier : soldiers)
        if (soldier->team == team)
            soldier->PlayWakeUpAnimation();
    const bool isOwn = owner == team;
    // Recruits do not pile up: a level with 2 per turn and 1 left over starts its owner's next
    // turn with 2, not 3.
    remainingRecruits = isOwn ? recruitsPerTurn : 0;
    // This only arms the tile; ConquestCampaign::OnEndTurn disarms it.
    if (isOwn && isMoveAgainTile)
        SetMoveAgainEnabled(true);
    highlightPanel->UpdateRecruitCount();
    // ShowIdleInfo reads remainingRecruits, so it has to come after the reset above. In the AI's
    // turn all cards are hidden.
    if (team == CampaignBase::instance->playerTeam)
        ShowIdleInfo();
    else
        HideInfo();
}

void LevelClickable::SetMoveAgainEnabled(bool isArmed)
{
    moveAgain = isArmed;
    // Both indicators are optional. An ordinary level that is not armed shows neither, since the
    // inactive one needs isMoveAgainTile.
    if (moveAgainIndicatorActive)
        moveAgainIndicatorActive->SetActive(isArmed);
    if (moveAgainIndicatorInactive)
        moveAgainIndicatorInactive->SetActive(isMoveAgainTile && !isArmed);
}

bool LevelClickable::CanRecruit() const
{
    const ConquestCampaign& campaign = ConquestCampaign::Get();
    // Three limits have to leave room: the level's recruits for this turn, its places to stand,
    // and the battalions of the whole team. The price is not looked at here.
    return remainingRecruits >= 1 && HasEmptySoldierSlot() &&
           campaign.GetBattalionCountOfTeam(owner) < campaign.maxBattalions;
}

void LevelClickable::Recruit()
{
    // Expects CanRecruit() to hold, as nothing is checked again here.
    --remainingRecruits;
    ConquestCampaign::Get().InstantiateSoldierMiniature(*this, owner, true);
    highlightPanel->UpdateRecruitCount();
    // With its recruits used up, the level has nothing left to offer on its idle card.
    if (remainingRecruits == 0)
        HideInfo();
}

void LevelClickable::OnPlayerWantsToRecruit()
{
    // Cards open over other teams' levels too while the pointer stays there, so requests from
    // those are dropped.
    if (owner == CampaignBase::instance->playerTeam)
        ConquestCampaign::Get().TryRecruit(*this);
}

int LevelClickable::GetProductionAmount(ResourceType type) const
{
    int sum = 0;
    // Several entries of one type add up: Gold 2 and Gold 1 give 3. A type without an entry gives
    // 0.
    for (const ResourceProduction& each : production)
        sum += each.type == type ? each.amount : 0;
    return sum;
}

void LevelClickable::ShowIdleInfo()
{
    // Ownership is asked again because recruits may also remain on a level of the AI.
    if (owner == CampaignBase::instance->playerTeam && remainingRecruits > 0)
        highlightPanel->ShowRecruit();
    else
        HideInfo();
}

void LevelClickable::ShowFocusInfo()
{
    highlightPanel->ShowFull();
}

void LevelClickable::HideInfo()
{
    highlightPanel->Hide();
}
