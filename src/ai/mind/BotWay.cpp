/*
 * Takes a bot's wish to go somewhere and turns it into a search for a path, a straight line or a
 * flight target. The Goto overloads end in one that refuses needless requests, then searches the
 * map of the right kind, or calls GotoDirect where there is none. The seeker holds what the
 * traveller may cross and reports back through OnPath. Orders of ordinary movement are barred
 * while another behaviour has overridden it, unless they carry the override flag themselves.
 */
#include "ai/mind/BotWay.h"

#include "ai/ways/PathfindingManager.h"
#include "core/Extensions.h"
#include "engine/navigation/Seeker.h"
#include "vehicles/boats/Boat.h"

#include <utility>

// This has to run before Start, which already uses the seeker. The callback keeps a bare pointer
// to this object, so it must live as long as the seeker can report.
void BotWay::Awake()
{
    seeker = bot.FindComponent<Seeker>();
    if (!seeker)
        seeker = bot.GetGameObject().AddComponent<Seeker>();
    seeker->onPath = [this](const Path& path) { OnPath(path); };
}

void BotWay::Start()
{
    swimmingToShore = false;
    cachedTargetNode = {};
    ResetTraveller();
}

void BotWay::Die()
{
    if (!isDefaultMovementOverridden)
        Drop();
    // Drop does this too, but an overridden path skips Drop: he keeps that path, while its search
    // still ends.
    seeker->Cancel();
    calculatingPath = false;
}

/// Where the vehicle may go, and how far it keeps from corners. Large boats keep to deep water, but get out
/// of a shallow harbour.
void BotWay::SetTraveller(const Vehicle& vehicle)
{
    constexpr std::uint32_t notUnderwater = ~(1u << PathfindingManager::UNDERWATER_TAG),
                            shallowPenalty = 30000;
    Traveller& traveller = seeker->traveller;
    traveller.radius = vehicle.pathingRadius;
    traveller.tags = vehicle.IsAmphibious() || vehicle.IsWatercraft() ? ~0u : notUnderwater;
    // The penalty makes shallow water dear but not forbidden. Nothing here takes it back for the
    // next vehicle; ResetTraveller does.
    if (const auto* const boat = dynamic_cast<const Boat*>(&vehicle); boat && boat->requireDeepWater)
        traveller.tagPenalties[PathfindingManager::SHALLOW_WATER_TAG] = shallowPenalty;
    traveller.exactEnd = vehicle.IsWatercraft() && vehicle.aiType != AiType::Roam;
}

void BotWay::ResetTraveller()
{
    seeker->traveller = {};
}

void BotWay::Drop()
{
    seeker->Cancel(); // what was still searched for
    verifyPathCallback = {};
    // The last goal, its appended nodes and the old points stay, so hasPath has to be asked before
    // the points are used. RecalculatePath relies on the goal and nodes being left.
    hasPath = calculatingPath = false;
    flightTarget = {};
}

void BotWay::ReachShore()
{
    // In a vehicle exactEnd belongs to SetTraveller's settings, so it is left alone there.
    if (std::exchange(swimmingToShore, false) && !bot.isSeated)
        seeker->traveller.exactEnd = false;
}

void AiActorController::Goto(const Vector3& destination, bool isMovementOverride)
{
    Goto(destination, {}, GetPathfindingGraphType(), isMovementOverride);
}

void AiActorController::Goto(const MovePathSegment& leg, bool isMovementOverride)
{
    Goto(leg.destination, leg.appendedNodes, leg.graphType.value_or(GetPathfindingGraphType()),
         isMovementOverride);
}

void AiActorController::Goto(const Vector3& destination, const std::vector<Vector3>& appendedNodes,
                             PathfindingBoxType graphType, bool isMovementOverride)
{
    constexpr float MIN_GOTO_DELTA = 2; // metres
    combatMovementHasOverriddenLeaderPath = false;
    if (IsBarred(isMovementOverride))
        return;
    way->reachedWaypoint = false;
    if (flying)
    {
        way->flightTarget = way->lastGotoPoint = destination;
        return;
    }
    // A request during a search is dropped, not queued. So is one from a passenger, or one whose
    // goal is less than 2 m from the end of the present path.
    if (way->calculatingPath || (isSeated && !isDriver) ||
        (way->hasPath && Length(way->vectorPath.back() - destination) < MIN_GOTO_DELTA))
        return;
    way->lastGotoPoint = destination;
    way->pathAppendedNodes = appendedNodes;
    way->pathGraphType = graphType;
    if (const std::uint32_t graphs = PathfindingManager::GetGraphMask(graphType))
        way->Search(destination, graphs);
    else
        GotoDirect(destination, isMovementOverride); // open ground without a map
}

void AiActorController::GotoDirect(const Vector3& targetPoint, bool isMovementOverride)
{
    if (IsBarred(isMovementOverride))
        return;
    way->vectorPath = {targetPoint};
    way->laddersInPath.clear();
    way->waypoint = 0;
    way->hasPath = true;
    way->calculatingPath = way->hasFutureWaypoint = false;
    way->lastWaypoint = actor->Position();
    way->currentWaypoint = targetPoint;
}

/// For a goal that moves a little all the time: on the ground that he is heading for, he needn't wait for a
/// new way.
void AiActorController::GotoCheckCachedTargetNode(const Vector3& targetPoint, bool isMovementOverride)
{
    LeaveCover();
    Goto(targetPoint, isMovementOverride);
    // A search is under way, but the new goal lies on the same node where the last path ended, so
    // he can already move towards it.
    if (!way->calculatingPath || IsBarred(isMovementOverride) || !way->cachedTargetNode ||
        !way->cachedTargetNode.Contains(targetPoint))
        return;
    if (!way->hasPath)
    {
        GotoDirect(targetPoint, isMovementOverride);
        // GotoDirect has cleared this flag, but the search still runs and its answer is to come.
        way->calculatingPath = true;
        return;
    }
    // The old path is kept and its end moved. On the last leg currentWaypoint is a copy, so it has
    // to follow.
    way->vectorPath.back() = targetPoint;
    if (way->IsLastWaypoint())
        way->currentWaypoint = targetPoint;
}

void AiActorController::GotoTargetVehicle(bool isMovementOverride)
{
    const Vector3 place = targetVehicle->GetTransform().GetPosition();
    Goto(place, {place}, GetPathfindingGraphType(), isMovementOverride);
}

void AiActorController::FleeFrom(const Vector3& fleePoint)
{
    way->lastWaypoint = actor->Position();
    if (const std::uint32_t graphs = PathfindingManager::GetGraphMask(PathfindingBoxType::Infantry))
        way->Flee(fleePoint, graphs);
    else
        GotoDirect(actor->Position() + Normalize(ToGround(actor->Position() - fleePoint)) * 10);
}

void AiActorController::SetGotoVerifyPathDelegate(VerifyPath callback)
{
    // Drop clears the callback, so it has to be set after a CancelPath, not before.
    way->verifyPathCallback = std::move(callback);
}

PathfindingBoxType AiActorController::GetPathfindingGraphType() const
{
    using enum PathfindingBoxType;
    if (isDriver)
        return aquatic ? Boat : Car;
    // A swimmer uses the boats' map to reach the shore or a vehicle in the water, if there is such
    // a map; otherwise he stays on the infantry's.
    const bool swimsToVehicle = actor->IsSwimming() && IsEnteringVehicle() &&
                                (targetVehicle->IsWatercraft() || targetVehicle->IsInWater());
    const bool swims = way->swimmingToShore || swimsToVehicle;
    return swims && PathfindingManager::HasAnyBoatGraphs() ? Boat : Infantry;
}

void AiActorController::CancelPath(bool isMovementOverride)
{
    if (!IsBarred(isMovementOverride))
        way->Drop();
}

void AiActorController::RecalculatePath()
{
    if (!HasPath() || flying)
        return;
    // Without this Goto would refuse, since the old path already ends near the same goal or a
    // search is running.
    CancelPath();
    if (IsEnteringVehicle())
        return GotoTargetVehicle(false);
    const std::vector<Vector3> appended = way->pathAppendedNodes;
    Goto(way->lastGotoPoint, appended, GetPathfindingGraphType(), false);
}

void AiActorController::OverrideDefaultMovement()
{
    way->isDefaultMovementOverridden = true;
}

void AiActorController::ReleaseDefaultMovementOverride()
{
    way->isDefaultMovementOverridden = false;
}

bool AiActorController::IsBarred(bool isMovementOverride) const
{
    return way->isDefaultMovementOverridden && !isMovementOverride;
}
