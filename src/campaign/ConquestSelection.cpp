/*
 * Turns clicks and hovers on levels into one pending player move, kept in selectedLevels,
 * selectedSoldiers and destinationLevel. A first click takes a source and lifts a soldier there, a
 * click on a connected level makes it the destination, and more sources may then join if they
 * connect to it. CommitPlayerMove hands the lifted soldiers to MoveSoldiers; CancelMove puts
 * everything back. The click handlers and the commit do nothing outside the player's turn.
 */
#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/SoldierMiniature.h"
#include "campaign/room/CommandRoomMainCamera.h"
#include "campaign/screens/LevelHighlightPanel.h"
#include "engine/input/Input.h"
#include "engine/math/EndlessPlane.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "localisation/Texts.h"

#include <algorithm>
#include <utility>

bool ConquestCampaign::LevelIsSelected(const LevelClickable& level) const
{
    return std::ranges::any_of(selectedLevels,
                               [&](const Source& source) { return &*source.level == &level; });
}

bool ConquestCampaign::CanSetDestination(const LevelClickable& level) const
{
    // The index needs at least one source, so the readiness test has to come first. Only the first
    // source is checked, since others can join only once a destination is set.
    return ReadyToSetDestination() && selectedLevels[0].level->HasConnectionTo(level);
}

bool ConquestCampaign::CanBecomeSource(const LevelClickable& level) const
{
    // Any own level with somebody untapped can start a move. While there is a source but no
    // destination, no second source is accepted, so a click on a connected own level makes it the
    // destination instead.
    return level.owner == playerTeam && level.HasAnyUntappedSoldiers() &&
           (selectedLevels.empty() || (destinationLevel && destinationLevel->HasConnectionTo(level)));
}

int ConquestCampaign::GetSelectionLimit() const
{
    // Soldiers already standing in an own destination keep their places there: with 2 of them the
    // limit drops by 2. Against any other owner the limit stays whole.
    const bool isReinforcement = destinationLevel && destinationLevel->owner == playerTeam;
    return MAX_SOLDIERS_PER_MOVE - (isReinforcement ? destinationLevel->CountSoldiers() : 0);
}

/// At once, or after somebody from elsewhere has been put down.
bool ConquestCampaign::HasRoomFor(const LevelClickable& source) const
{
    return static_cast<int>(selectedSoldiers.size()) < GetSelectionLimit() ||
           std::ranges::any_of(selectedSoldiers, [&](const Ref<SoldierMiniature>& soldier) {
               return &*soldier->level != &source;
           });
}

void ConquestCampaign::OnLevelClicked(LevelClickable& level)
{
    if (!IsPlayerTurn())
        return;
    if (!LevelIsSelected(level) && (!destinationLevel || &*destinationLevel != &level))
    {
        // The source test comes first, so an own level that connects to the destination joins the
        // move.
        if (CanBecomeSource(level) && HasRoomFor(level))
            SelectLevel(level);
        else if (CanSetDestination(level))
            SetDestinationLevel(level);
    }
    // A level selected just above goes on from here, so the same click also lifts its first
    // soldier. One that has just become the destination stops here, as it is not among the
    // sources.
    if (!LevelIsSelected(level) || !HasRoomFor(level))
        return;
    // Lifted before anybody is put down: if nobody here can go, the soldiers chosen elsewhere keep
    // their places.
    const Ref<SoldierMiniature> soldier = level.PickUpSoldier();
    if (!soldier)
        return;
    // The new soldier is not in the list yet. With a limit of 3 and 3 chosen, one from another
    // level goes down first, and the count is 3 again after the push.
    if (static_cast<int>(selectedSoldiers.size()) >= GetSelectionLimit())
        SetDownSoldierOnOtherLevel(level);
    selectedSoldiers.push_back(soldier);
}

void ConquestCampaign::OnLevelRightClicked(LevelClickable& level)
{
    // One right click takes back one soldier; the level leaves the move with its last one.
    if (IsPlayerTurn() && LevelIsSelected(level))
        SetDownSoldierForLevel(level);
}

bool ConquestCampaign::OnNothingRightClicked()
{
    // The result tells the caller whether there was a move to cancel.
    if (!IsPlayerTurn() || !HasSelectedAnyLevel())
        return false;
    CancelMove();
    return true;
}

void ConquestCampaign::SelectLevel(LevelClickable& level)
{
    selectedLevels.push_back({level, {}});
    AddArrow(selectedLevels.back());
    // The pointer is already on this level when it becomes a source, so no new hover will set the
    // flag.
    if (ReadyToSetDestination())
        ghostArrowHoveringOverSelected = true;
}

void ConquestCampaign::AddArrow(Source& source) const
{
    // Sources chosen before the destination get their arrows later, from SetDestinationLevel.
    if (!destinationLevel)
        return;
    source.arrow = Instantiate(*arrowPrefab, {.parent = &GetTransform()});
    SetArrowTransform(source.arrow->GetTransform(), *source.level, *destinationLevel);
}

void ConquestCampaign::DeselectLevel(const LevelClickable& level)
{
    // The predicate also destroys the arrow, which works because erase_if asks it exactly once for
    // each element.
    std::erase_if(selectedLevels, [&](const Source& source) {
        if (&*source.level != &level)
            return false;
        if (source.arrow)
            Destroy(*source.arrow);
        return true;
    });
    // A destination means nothing without a source, so it and its button go with the last one.
    if (selectedLevels.empty())
        CancelMove();
}

bool ConquestCampaign::SetDownSoldierForLevel(LevelClickable& level)
{
    // The level chooses who goes down. An empty result matches nobody in the list, but the level
    // is still deselected if none of its soldiers is lifted.
    const Ref<SoldierMiniature> soldier = level.SetDownSoldier();
    std::erase(selectedSoldiers, soldier);
    if (!level.HasAnyPickedUpSoldiers())
        DeselectLevel(level);
    return static_cast<bool>(soldier);
}

void ConquestCampaign::SetDownSoldierOnOtherLevel(const LevelClickable& level)
{
    // Walks over a copy, because SetDownSoldierForLevel erases from selectedSoldiers.
    for (const Ref<SoldierMiniature>& soldier : Soldiers(selectedSoldiers))
        if (&*soldier->level != &level && SetDownSoldierForLevel(*soldier->level))
            return;
}

void ConquestCampaign::SetDestinationLevel(LevelClickable& level)
{
    destinationLevel = level;
    // An own level is moved to and an AI level with soldiers is attacked; everything else, an
    // undefended AI level included, is occupied.
    const char* const deed = level.owner == playerTeam                         ? "移动"
                             : level.owner == aiTeam && level.HasAnySoldiers() ? "攻击"
                                                                               : "占领";
    level.highlightPanel->ShowButton(Texts::GetValue(deed));
    level.ShowIdleInfo(); // its card would hide others that could join
    for (Source& source : selectedLevels)
        AddArrow(source);
    // Has to follow the assignment of destinationLevel, since the selection limit depends on it.
    SetDownSurplus();
}

/// There may be less room where they are to go than elsewhere.
void ConquestCampaign::SetDownSurplus()
{
    // 3 chosen soldiers and a limit of 1 give a surplus of 2; zero or less skips the loop.
    const int surplus = static_cast<int>(selectedSoldiers.size()) - GetSelectionLimit();
    // A copy, as the loop shrinks the original. Each entry only names a level, and the level
    // decides which of its lifted soldiers goes down. If the last source empties this way, the
    // whole move is cancelled, destination included.
    const Soldiers picked = selectedSoldiers;
    for (int i = 0; i < surplus; ++i)
        SetDownSoldierForLevel(*picked[i]->level);
}

void ConquestCampaign::CommitPlayerMove()
{
    if (!IsPlayerTurn() || !destinationLevel)
        return;
    // Both have to be taken before CancelMove, which empties the members. It also puts the
    // soldiers down and removes arrows and button, so the move itself starts from a clear board.
    const Soldiers soldiers = selectedSoldiers;
    LevelClickable& destination = *destinationLevel;
    CancelMove();
    MoveSoldiers(soldiers, destination);
}

void ConquestCampaign::CancelMove()
{
    // Each member is emptied before its old content is worked through, so calling this again, or
    // with nothing selected, does nothing.
    for (const Source& source : std::exchange(selectedLevels, {}))
        if (source.arrow)
            Destroy(*source.arrow);
    for (const Ref<SoldierMiniature>& soldier : std::exchange(selectedSoldiers, {}))
        soldier->SetDown();
    if (const Ref<LevelClickable> destination = std::exchange(destinationLevel, {}))
        destination->highlightPanel->HideButton();
}

void ConquestCampaign::OnLevelStartHover(LevelClickable& level)
{
    if (!IsPlayerTurn() || !ReadyToSetDestination())
        return;
    if (LevelIsSelected(level))
    {
        ghostArrowHoveringOverSelected = true;
        return;
    }
    constexpr Color possible{1, 1, 1, 1}, impossible{1, 0.5f, 0.5f, 0.5f};
    // The arrow snaps to the level even if it cannot be reached; then only the colour says so, by
    // turning reddish and half transparent.
    SetArrowTransform(ghostArrow->GetTransform(), *selectedLevels[0].level, level);
    PaintGhostArrow(CanSetDestination(level) ? possible : impossible);
    ghostArrowHoveringOverLevel = true;
}

void ConquestCampaign::OnLevelEndHover(LevelClickable& level)
{
    // Comes before the turn check, so that a card opened by hovering closes in the AI's turn too.
    level.ShowIdleInfo();
    if (!IsPlayerTurn())
        return;
    PaintGhostArrow({1, 1, 1, 0.5f});
    ghostArrowHoveringOverSelected = ghostArrowHoveringOverLevel = false;
}

/// The card of a source or destination would lie over levels that still take part in the move.
void ConquestCampaign::OnLevelHoverStay(LevelClickable& level)
{
    if (!LevelIsSelected(level) && (!destinationLevel || &*destinationLevel != &level))
        level.ShowFocusInfo();
}

void ConquestCampaign::PaintGhostArrow(const Color& color)
{
    for (const Ref<MeshRenderer>& renderer : ghostArrow->FindAllInChildren<MeshRenderer>(true))
    {
        renderer->color = color;
        renderer->Refresh();
    }
}

/// From its source to wherever the pointer is, at the height of the source.
void ConquestCampaign::PointGhostArrow()
{
    const LevelClickable& source = *selectedLevels[0].level;
    const Ray ray = CommandRoomMainCamera::instance->camera->ScreenPointToRay(Input::mousePosition);
    // If the ray misses the plane, the arrow stays as it was.
    if (float away;
        EndlessPlane::Through(source.GetTransform().GetPosition(), Vector3::up).Raycast(ray, away))
        SetArrowTransform(ghostArrow->GetTransform(), source, ray.GetPoint(away));
}
