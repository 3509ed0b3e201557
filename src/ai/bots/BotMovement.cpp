/*
 * Turns the bot's path into motion. UpdateInfantryMovement works out where he looks and whether he
 * is rounding a corner, ShouldSprint and GetWantedSpeed read that, and UpdateMovementSpeed eases
 * the wanted speed into movementSpeed, which Velocity multiplies with the direction to the current
 * waypoint. Swimming, parachutes and ladders have inputs of their own that give a direction
 * without movementSpeed.
 */
#include "ai/bots/AiActorController.h"
#include "ai/ways/Ladder.h"
#include "core/Extensions.h"
#include "weapons/Weapon.h"

#include <algorithm>

namespace
{
constexpr float UNALERT_WALK_SPEED = 1, STRAFE_TARGET_SPEED = 1.5f, HAS_TARGET_CLOSE_WALK_SPEED = 2,
                NORMAL_WALK_SPEED = 3.2f, SWIM_SPEED = 4.5f; // metres per second
constexpr float ACCELERATION = 10, FOLLOW_START_SPRINT_DISTANCE = 7;
} // namespace

Vector3 AiActorController::Velocity()
{
    if (!hasPath || actor->JustChangedProneStance())
        return {};
    // The height is taken out before normalizing, so a waypoint far above or below him doesn't
    // slow his walk.
    return blockerAhead ? Vector3() : Normalize(ToGround(GetWaypointDelta())) * movementSpeed;
}

Vector3 AiActorController::SwimInput()
{
    return hasPath ? Normalize(ToGround(GetWaypointDelta())) : Vector3();
}

Vector2 AiActorController::ParachuteInput()
{
    if (cachedIsFollowing)
        return ToVector2XZ(squad->leader->actor->Position() - actor->Position());
    return hasPath ? ToVector2XZ(GetWaypointDelta()) : Vector2();
}

/// He leaves out the beginning of his way for as long as he gets farther through the air.
void AiActorController::Glide()
{
    constexpr float glideRatio = 7 / 13.0f; // metres ahead for each metre down
    // At least two points must follow the current one, so gliding doesn't skip him on to the last
    // point of the path.
    if (!hasPath || waypoint + 2 >= static_cast<int>(vectorPath.size()))
        return;
    // If the next point is 26 metres below him, he can get 14 metres ahead on the way down; when
    // it is nearer than that, he gives up the current waypoint. A point above him makes the right
    // side negative, so nothing is skipped.
    const Vector3 way = vectorPath[waypoint + 1] - actor->Position();
    if (Length(ToGround(way)) < -way.y * glideRatio)
        NextWaypoint();
}

void AiActorController::OnCancelParachute()
{
    // The path may begin at the landing place that FindPathStart foresaw, so a new one is
    // requested.
    parachuteLandPosition = {};
    RecalculatePath();
}

/// The point at which he looks while he walks: a little beyond the next corner.
void AiActorController::UpdateInfantryMovement()
{
    isTraversingCorner = false;
    if (!hasPath)
        return;
    const float reach = std::max({1.0f, movementSpeed, NORMAL_WALK_SPEED});
    // On the last leg there is no corner to look around, so the leg is extended beyond its end by
    // its own length.
    if (!hasFutureWaypoint)
        infantryPathLookAheadPoint = currentWaypoint + (currentWaypoint - lastWaypoint);
    else if (reach > waypointDistance)
    {
        // With a reach of 3.2 and a waypointDistance of 2, the point lies 1.2 metres along the
        // next leg.
        infantryPathLookAheadPoint =
            currentWaypoint + Normalize(futureWaypoint - currentWaypoint) * (reach - waypointDistance);
        isTraversingCorner = nextWaypointIsCorner;
    }
    else
        infantryPathLookAheadPoint = currentWaypoint;
    infantryPathLookAheadPoint.y += 1;
}

// The first case that fits wins, so the order is a ranking: water overrules sprinting, and
// sprinting overrules strafing and a spotted target.
float AiActorController::GetWantedSpeed()
{
    // Velocity is zero without a path anyway; the low value means that he speeds up afresh when
    // the next path arrives, from 0.5 to 3.2 in about 0.27 seconds.
    if (!hasPath)
        return 0.5f;
    if (actor->immersedInWater)
        return SWIM_SPEED;
    if (!isAlert && forceUnalertMovementSpeed)
        return UNALERT_WALK_SPEED;
    if (isSprinting)
        return Lerp(5.5f, 7, actor->GetBonusSprintAmount()) + (cachedIsFollowing ? 1 : 0);
    if (!strafeAction.TrueDone() || (isTraversingCorner && isInCqcZone))
        return STRAFE_TARGET_SPEED;
    if (HasSpottedTarget())
        return !IsMeleeCharging() && targetDistance < 50 ? HAS_TARGET_CLOSE_WALK_SPEED : NORMAL_WALK_SPEED;
    // He slows down as he closes up: 1 metre from his place he walks at 2, and from 1.6 metres on
    // at the full 3.2.
    if (cachedIsFollowing)
        return std::clamp(2 * Length(squad->GetFollowerPosition(*this) - actor->Position()), 1.0f,
                          NORMAL_WALK_SPEED);
    return NORMAL_WALK_SPEED;
}

void AiActorController::UpdateMovementSpeed()
{
    float speed = GetWantedSpeed();
    if (hasPath)
    {
        // The stance caps the speed before the multiplier is applied, so a multiplier above 1 can
        // still lift him over the cap.
        if (actor->stance != Stance::Stand)
            speed = std::min(speed, actor->stance == Stance::Crouch ? 2.0f : 1.0f);
        speed *= actor->speedMultiplier;
    }
    // This comes after the multiplier, so that the squad's limit holds for the final speed.
    if (isSquadLeader && squad)
        speed = std::min(speed, squad->GetSpeedRestriction());
    // Slowing down takes effect at once, while speeding up is spread over time except in a melee
    // charge or behind a player.
    const bool atOnce =
        speed < movementSpeed || IsMeleeCharging() || (cachedIsFollowing && squad->HasPlayerLeader());
    movementSpeed = atOnce ? speed : MoveTowards(movementSpeed, speed, ACCELERATION * Time::delta);
}

// The rules are tried from the top, and the first that applies decides; the bars in the first test
// hold even for a bot who is fleeing.
bool AiActorController::ShouldSprint()
{
    if (!modifier.canSprint || isSeated || isTraversingCorner || !deploySmokeAction.TrueDone() ||
        !haltAction.TrueDone() || !strafeAction.TrueDone())
        return false;
    if (HasSpottedTarget())
        allowAlwaysSprintAction.Start();
    if (isFleeing)
        return true;
    if (IsMeleeCharging())
        return targetDistance > actor->activeWeapon->configuration.effectiveRange;
    if (!isAlert && forceUnalertMovementSpeed)
        return false;
    if (cachedIsFollowing)
        return Length(squad->GetFollowerPosition(*this) - actor->Position()) > FOLLOW_START_SPRINT_DISTANCE;
    // The squad is used without a check because OnDroppedFromSquad clears isSquadLeader and squad
    // together.
    if (isSquadLeader && (squad->hostCluster || squad->parentCluster) && !IsTakingFire())
        return true;
    if (isSquadLeader && squad->AreFollowersLaggingBehind())
        return false;
    if (!hasPath)
        return false;
    // Without a spotted target 99999 stands in and passes the test for more than 50 metres, so a
    // bot who has got this far sprints.
    const float distance = HasSpottedTarget() ? targetDistance : 99999;
    return !sprintAction.TrueDone() || distance > 50 || allowAlwaysSprintAction.TrueDone() ||
           IsEnteringVehicle();
}

float AiActorController::LadderInput()
{
    // An empty list also gives -1; UpdateLadder takes him off the ladder in that case.
    return !laddersInPath.empty() && laddersInPath.front().goUp ? 1 : -1;
}

void AiActorController::UpdateLadder()
{
    if (!actor->IsOnLadder())
        return;
    if (laddersInPath.empty())
        return actor->ExitLadder();
    const LadderPathSection section = laddersInPath.front();
    if (!(section.goUp ? actor->CanExitLadderAtTop() : actor->CanExitLadderAtBottom()))
        return;
    actor->ExitLadder();
    // If he got on at point 4, waypoint becomes 5, and NextWaypoint goes on from there. The limit
    // keeps the index inside the path when the ladder is at its very end.
    waypoint = std::min(section.enterWaypoint + 1, static_cast<int>(vectorPath.size()) - 1);
    laddersInPath.erase(laddersInPath.begin());
    if (hasPath)
        NextWaypoint();
}

void AiActorController::EndLadder(const Vector3& exitPosition, const Quaternion& flatFacing)
{
    GetTransform().SetPosition(exitPosition);
    GetTransform().SetRotation(flatFacing);
}
