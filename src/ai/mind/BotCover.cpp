/*
 * Claims cover for a bot and sends him there. The searches pass what they find to EnterCover,
 * which marks the point as taken and starts the walk; ReachedCover starts his stay, and LeaveCover
 * gives the point back. The bot's cover and the point's taken flag must change together, or the
 * point would stay barred to others.
 */
#include "ai/mind/BotCover.h"

#include "ai/bots/AiActorController.h"
#include "ai/ways/CoverManager.h"
#include "ai/ways/CoverPoint.h"
#include "soldiers/Actor.h"

bool AiActorController::FindCover()
{
    return FindCoverAtPoint(actor->Position());
}

bool AiActorController::FindCoverAtPoint(const Vector3& point)
{
    LeaveCover();
    const Ref<CoverPoint> found = CoverManager::ClosestVacant(point);
    if (found && EnterCover(*found))
        return true;
    // Without cover he still goes to the point itself, so false doesn't mean that he stays where
    // he is.
    CancelPath();
    Goto(point);
    return false;
}

/// From wherever he stands himself.
bool AiActorController::FindCoverAwayFrom(const Vector3&)
{
    LeaveCover();
    const Ref<CoverPoint> found = CoverManager::ClosestVacantCoveringAwayFrom(actor->Position());
    return found && EnterCover(*found);
}

bool AiActorController::FindCoverTowards(const Vector3& direction)
{
    LeaveCover();
    const Ref<CoverPoint> found =
        CoverManager::GetCoverPositionAgainstDirection(actor->Position(), direction);
    return found && EnterCover(*found);
}

/// Unless he'd lose his squad by it.
void AiActorController::FindTemporaryCoverTowardsPosition(const Vector3& enemy)
{
    constexpr float FOLLOWING_FIND_TEMPORARY_COVER_MAX_DISTANCE_TO_LEADER = 30; // metres
    if (!isSquadLeader && squad && squad->shouldFollow &&
        Distance(actor->Position(), squad->leader->actor->Position()) >
            FOLLOWING_FIND_TEMPORARY_COVER_MAX_DISTANCE_TO_LEADER)
        return;
    // If his present cover already shields him from the enemy, he keeps it and only the timer
    // starts again.
    const bool isCovered = cover && cover->CoversPoint(enemy);
    const Ref<CoverPoint> found =
        isCovered ? Ref<CoverPoint>() : CoverManager::GetCoverPositionAgainstTarget(actor->Position(), enemy);
    if (isCovered || (found && EnterCover(*found)))
        hiding->getInTemporaryCoverAction.Start();
}

void AiActorController::FindTemporaryCoverTowardsDirection(const Vector3& direction)
{
    const bool isCovered = cover && cover->CoversDirection(direction);
    if (isCovered || FindCoverTowards(direction))
        hiding->getInTemporaryCoverAction.Start();
}

bool AiActorController::IsInTemporaryCover() const
{
    return cover && !hiding->getInTemporaryCoverAction.TrueDone();
}

bool AiActorController::EnterCover(CoverPoint& coverPoint)
{
    if (coverPoint.taken && cover != Ref<CoverPoint>(coverPoint))
        return false;
    // This must come before the claim. If he enters the point he holds already, LeaveCover clears
    // its flag, and the line below sets it again.
    LeaveCover();
    cover = coverPoint;
    coverPoint.taken = true;
    if (!HasSpottedTarget())
        SprintFor(Random::Range(3, 9));
    Goto(coverPoint.GetTransform().GetPosition());
    return true;
}

void AiActorController::ReachedCover()
{
    LookDirection(cover->GetTransform().GetForward());
    inCover = true;
    hiding->stayInCoverAction.Start();
    // Ends the sprint of 3 to 9 seconds that EnterCover may have begun.
    SprintFor(0);
}

bool AiActorController::IsStayingInCover() const
{
    // His stay counts only from his arrival, for inCover is still false on the way.
    return inCover && !hiding->stayInCoverAction.TrueDone();
}

void AiActorController::LeaveCover()
{
    if (cover)
        cover->taken = false;
    cover = {};
    inCover = false;
    hiding->getInTemporaryCoverAction.Stop();
}
