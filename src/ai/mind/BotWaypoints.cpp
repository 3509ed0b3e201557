/*
 * Takes a bot along vectorPath corner by corner and answers what AiActorController is asked about
 * that way. GetWaypointDelta drives it: it measures the distance to the current corner and calls
 * BotWay::NextWaypoint once that corner is reached or passed. NextWaypoint then sets up another
 * leg through NewWaypoint or ends the path through PathDone. Ladder legs differ: NewWaypoint puts
 * him on the ladder, and UpdateLadder takes him off and resumes the path behind it. Update relies
 * on the waypointDistance that GetWaypointDelta measured last.
 */
#include "ai/mind/BotWay.h"
#include "ai/ways/CoverPoint.h"
#include "ai/ways/Ladder.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "core/SMath.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

/// The point at which he looks while he walks: a little beyond the next corner.
void BotWay::Update()
{
    isTraversingCorner = false;
    if (!hasPath)
        return;
    // The way he covers in one second, but at least a metre, so that the point stays ahead of him
    // when he stands.
    const float reach = std::max({1.0f, bot.movementSpeed, AiActorController::NORMAL_WALK_SPEED});
    if (!hasFutureWaypoint)
        lookAheadPoint = currentWaypoint + (currentWaypoint - lastWaypoint);
    else if (reach > waypointDistance)
    {
        // With a reach of 3 and the corner 1 m off, the point lies 2 m down the next leg.
        lookAheadPoint =
            currentWaypoint + Normalize(futureWaypoint - currentWaypoint) * (reach - waypointDistance);
        isTraversingCorner = nextWaypointIsCorner;
    }
    else
        lookAheadPoint = currentWaypoint;
    lookAheadPoint.y += 1;
}

void BotWay::UpdateLadder()
{
    Actor& actor = *bot.actor;
    if (!actor.IsOnLadder())
        return;
    const LadderPathSection* const climb = FindClimb();
    // Without a ladder leg to follow he is tested for the bottom, which agrees with LadderInput
    // sending him down.
    if (!(climb && climb->goUp ? actor.CanExitLadderAtTop() : actor.CanExitLadderAtBottom()))
        return;
    actor.ExitLadder();
    if (!climb)
        return bot.RecalculatePath(); // it was looked for from half way up
    // The ladder's far end counts as reached, so NextWaypoint goes on from there; the limit holds
    // if the path ends with the ladder. This has to be read before the erase below, since climb
    // points into laddersInPath.
    waypoint = std::min(climb->enterWaypoint + 1, static_cast<int>(vectorPath.size()) - 1);
    laddersInPath.erase(laddersInPath.begin());
    if (hasPath)
        NextWaypoint();
}

const BotWay::LadderPathSection* BotWay::FindClimb() const
{
    const bool goesOn = !laddersInPath.empty() && laddersInPath.front().ladder == bot.actor->ladder;
    return goesOn ? &laddersInPath.front() : nullptr;
}

/// He leaves out the beginning of his way for as long as he gets farther through the air.
void BotWay::Glide()
{
    constexpr float glideRatio = 7 / 13.0f; // metres ahead for each metre down
    // Two more corners must follow the current one, so gliding never makes the last corner the
    // current one.
    if (!hasPath || waypoint + 2 >= static_cast<int>(vectorPath.size()))
        return;
    // From 26 m above the corner after this one he may be up to 14 m away from it. If that corner
    // lies higher than he does, the limit is negative and nothing is skipped.
    const Vector3 left = vectorPath[waypoint + 1] - bot.actor->Position();
    if (Length(ToGround(left)) < -left.y * glideRatio)
        NextWaypoint();
}

float BotWay::GetWaypointReach() const
{
    constexpr float WAYPOINT_COMPLETE_DISTANCE = 0.2f, WAYPOINT_COMPLETE_DISTANCE_VEHICLE = 2.5f,
                    WAYPOINT_COMPLETE_DISTANCE_VEHICLE_AQUATIC = 5; // metres
    if (!bot.isSeated)
        return WAYPOINT_COMPLETE_DISTANCE;
    return GetVehicle().pathingRadius +
           (bot.aquatic ? WAYPOINT_COMPLETE_DISTANCE_VEHICLE_AQUATIC : WAYPOINT_COMPLETE_DISTANCE_VEHICLE);
}

void BotWay::NextWaypoint()
{
    reachedWaypoint = false;
    lastWaypoint = vectorPath[waypoint];
    if (!IsLastWaypoint())
        return NewWaypoint(lastWaypoint, vectorPath[++waypoint]);
    // Cleared before PathDone: cleared afterwards, it would wipe out a path begun from there.
    hasPath = false;
    PathDone();
}

// The index must be moved on before the call, because the ladder test and LookForCorner go by it.
void BotWay::NewWaypoint(const Vector3& origin, const Vector3& goal)
{
    Actor& actor = *bot.actor;
    currentWaypoint = goal;
    hasFutureWaypoint = !IsLastWaypoint();
    const bool isOnFoot = !bot.isSeated && !actor.fallenOver && !actor.parachuteDeployed;
    // The leg just begun leads from the ladder's entry to its other end. If the ladder is gone the
    // path stops here without PathDone.
    if (isOnFoot && !laddersInPath.empty() && laddersInPath.front().enterWaypoint + 1 == waypoint)
    {
        const Ref<Ladder>& ladder = laddersInPath.front().ladder;
        hasPath = static_cast<bool>(ladder); // scripts may have removed it
        return hasPath ? actor.GetOnLadder(*ladder) : void();
    }
    if (actor.parachuteDeployed)
        bot.parachuteLandPosition = goal;
    // LookForCorner returns early on gentle bends, so the last corner's flag has to go first.
    nextWaypointIsCorner = false;
    if (hasFutureWaypoint)
        LookForCorner(origin, goal);
    if (!bot.IsStaring() && !bot.HasSpottedTarget() && (bot.isSquadLeader || Random::Value() < 0.5f))
        bot.LookAt(goal);
}

void BotWay::LookForCorner(const Vector3& origin, const Vector3& goal)
{
    constexpr float WAYPOINT_CORNER_DOT_THRESHOLD = 0.95f;
    futureWaypoint = vectorPath[waypoint + 1];
    const Vector3 before = Normalize(goal - origin), after = Normalize(futureWaypoint - goal);
    // Bends of less than about 18 degrees are no corners.
    if (Dot(before, after) >= WAYPOINT_CORNER_DOT_THRESHOLD)
        return;
    // Starts 1.5 m before the corner and a metre up, then looks along the next leg: scenery within
    // 3 m means that the inside of the bend is blocked.
    const Ray past{goal - before * 1.5f + Vector3(0, 1, 0), after};
    nextWaypointIsCorner = bot.isInCqcZone && Physics::Raycast(past, 3, Layer::Scenery).has_value();
    // Turning from +z towards +x gives -1, towards -x gives 1. GetCornerLean passes it on only
    // while he traverses a corner.
    nextWaypointCornerLean = Sign(Cross(after, before).y);
}

void BotWay::PathDone()
{
    if (bot.cover)
        bot.ReachedCover();
    if (bot.isSquadLeader && bot.squad && !bot.IsInTemporaryCover() &&
        !bot.combatMovementHasOverriddenLeaderPath) // he only stepped aside
        bot.squad->OnLeaderPathDone();
}

bool AiActorController::HasPath()
{
    return way->hasPath || (flying && way->flightTarget);
}

std::optional<Vector3> AiActorController::GetFlightTarget() const
{
    return way->flightTarget;
}

bool AiActorController::IsCalculatingPath() const
{
    return way->calculatingPath;
}

Vector3 AiActorController::PathEndPoint()
{
    return way->lastGotoPoint;
}

Vector3 AiActorController::GetLastWaypoint() const
{
    return way->vectorPath.empty() ? way->lastGotoPoint : way->vectorPath.back();
}

// The point is written even without a path, so callers must heed the result.
bool AiActorController::CurrentWaypoint(Vector3& waypoint)
{
    waypoint = way->currentWaypoint;
    return way->hasPath;
}

// Only leaves a mark: GetWaypointDelta acts on it when next it gets past its early return, and
// NextWaypoint clears it.
void AiActorController::MarkReachedWaypoint()
{
    way->reachedWaypoint = true;
}

AiActorController::Leg AiActorController::GetLeg() const
{
    const Vector3* const to = &way->vectorPath[way->waypoint];
    return {way->lastWaypoint, *to, way->IsLastWaypoint() ? std::nullopt : std::optional(to[1])};
}

void AiActorController::NextWaypoint()
{
    way->NextWaypoint();
}

// With corners 3 m and then 4 m farther on, 5 metres end halfway along the second leg. A way that
// is too short gives its last point.
Vector3 AiActorController::GetPointOnWay(float metres) const
{
    Vector3 place = GetTravelPosition();
    for (auto point = way->vectorPath.begin() + way->waypoint; point != way->vectorPath.end(); ++point)
    {
        const float length = Distance(place, *point);
        if (length >= metres)
            return place + (*point - place) * (metres / length);
        metres -= length;
        place = *point;
    }
    return place;
}

void AiActorController::EndPath()
{
    way->waypoint = static_cast<int>(way->vectorPath.size()) - 1;
    way->NextWaypoint();
}

// Has a side effect: on arrival it moves on to the next corner, yet still returns the way to the
// old one. Zero can mean a forced stop as well as no path.
Vector3 AiActorController::GetWaypointDelta()
{
    if (!way->hasPath || ForceStopVehicle())
        return {};
    const Vector3 position = GetTravelPosition(), goal = way->vectorPath[way->waypoint],
                  delta = goal - position;
    way->waypointDistance = Length(ToGround(delta));
    // Reaches 1 when he is level with the corner or beyond it, so that one who went by at a
    // distance doesn't turn back.
    const float passed = SMath::LineSegmentVsPointClosestT(way->lastWaypoint, goal, position);
    if (way->reachedWaypoint || passed >= 0.9999f || way->waypointDistance < way->GetWaypointReach())
        way->NextWaypoint();
    return delta;
}

Vector3 AiActorController::GetTravelPosition() const
{
    return isDriver ? actor->seat->vehicle->GetTransform().GetPosition() : actor->Position();
}

float AiActorController::GetCornerLean() const
{
    return way->isTraversingCorner ? way->nextWaypointCornerLean : 0;
}

Vector3 AiActorController::GetLookAheadPoint() const
{
    return way->lookAheadPoint;
}

float AiActorController::LadderInput()
{
    const BotWay::LadderPathSection* const climb = way->FindClimb();
    return climb && climb->goUp ? 1 : -1;
}

void AiActorController::EndLadder(const Vector3& exitPosition, const Quaternion& flatFacing)
{
    GetTransform().SetPosition(exitPosition);
    GetTransform().SetRotation(flatFacing);
}
