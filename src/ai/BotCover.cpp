/*
 * Finds cover for a bot and claims it. Each search asks CoverManager for a point and hands it to
 * EnterCover, which marks the point taken and sends him there, while LeaveCover gives the claim
 * back. The point's taken flag and his own cover reference change together, so two bots don't
 * share a place.
 */
#include "ai/AiActorController.h"
#include "ai/CoverManager.h"
#include "ai/CoverPoint.h"

bool AiActorController::FindCover()
{
    return FindCoverAtPoint(actor->Position());
}

bool AiActorController::FindCoverAtPoint(const Vector3& point)
{
    const Ref<CoverPoint> found = CoverManager::ClosestVacant(point);
    return found && EnterCover(*found);
}

/// From wherever he stands himself.
bool AiActorController::FindCoverAwayFrom(const Vector3&)
{
    const Ref<CoverPoint> found = CoverManager::ClosestVacantCoveringAwayFrom(actor->Position());
    return found && EnterCover(*found);
}

bool AiActorController::FindCoverTowards(const Vector3& direction)
{
    if (cover && cover->CoversDirection(direction))
    {
        getInTemporaryCoverAction.Start();
        return true;
    }
    const Ref<CoverPoint> found =
        CoverManager::GetCoverPositionAgainstDirection(actor->Position(), direction);
    if (!found || !EnterCover(*found))
        return false;
    // Started only after EnterCover, whose call to LeaveCover stops this very action.
    getInTemporaryCoverAction.Start();
    return true;
}

bool AiActorController::EnterCover(CoverPoint& coverPoint)
{
    if (coverPoint.taken && cover != Ref<CoverPoint>(coverPoint))
        return false;
    // Gives up the old claim before the new one; if he already holds this point, taken is cleared
    // here and set again below.
    LeaveCover();
    cover = coverPoint;
    coverPoint.taken = true;
    if (!HasSpottedTarget())
        sprintAction.StartLifetime(5);
    Goto(coverPoint.GetTransform().GetPosition());
    return true;
}

void AiActorController::LeaveCover()
{
    if (cover)
        cover->taken = false;
    cover = {};
    inCover = false;
    getInTemporaryCoverAction.Stop();
}
