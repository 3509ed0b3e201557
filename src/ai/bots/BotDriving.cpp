/*
 * Turns the way of a bot at the wheel into steering and throttle, kept in carInput. Cars, tanks
 * and boats all chase a point that runs ahead of them on the current leg. Working that point out
 * also moves him on to the next waypoint, so the way can change in the middle of a calculation.
 * All of it needs him to sit in a vehicle's seat.
 */
#include "ai/bots/AiActorController.h"
#include "core/Extensions.h"
#include "core/SMath.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float CAR_REVERSE_SPEED = 7, UNALERT_DRIVE_SPEED = 4; // metres per second

// The throttle works against the motion and fades below 1 m/s, so that he comes to rest instead of
// rocking: 10 gives -1, 0.4 gives -0.4.
Vector2 Brake(float speed)
{
    return {0, -std::clamp(speed, -1.0f, 1.0f)};
}
} // namespace

void AiActorController::Drive()
{
    const Vehicle& vehicle = *actor->seat->vehicle;
    carInput = vehicle.IsWatercraft() ? GenerateBoatInput()
               : vehicle.IsAircraft() ? Vector2()
                                      : GenerateCarInput();
}

/// A point ahead on the way, the farther the faster he drives, and against the side to which he drifts.
Vector3 AiActorController::GetProjectedDrivingTarget(float minDistance, float speedGain, float antiSwingGain)
{
    const Vehicle& vehicle = *actor->seat->vehicle;
    const Vector3 goal = vectorPath[waypoint], way = goal - lastWaypoint;
    // Two waypoints on one spot give no direction to normalize, so this leg is skipped.
    if (way == Vector3())
    {
        NextWaypoint();
        return lastWaypoint;
    }
    const Vector3 place = vehicle.GetTransform().GetPosition(), velocity = ToGround(vehicle.Velocity()),
                  along = Normalize(ToGround(way)), side(along.z, 0, -along.x);
    // A car, with 5 and 0.8, aims 8 metres ahead at 10 m/s; below 6.25 m/s the 5 metres hold.
    const float reach = std::max(minDistance, Length(velocity) * speedGain),
                passed = SMath::LineVsPointClosestT(lastWaypoint, way, place);
    // Drifting to the right at 2 m/s with a gain of 0.35 shifts the target 0.7 metres to the left.
    const Vector3 ahead = lastWaypoint + way * passed + Normalize(way) * reach,
                  target = ahead - side * (Dot(velocity, side) * antiSwingGain);
    // On the last leg his own place must reach the goal, or the point running ahead would end the
    // way metres too early.
    const float left = Distance(IsLastWaypoint() ? place : ahead, goal);
    if (passed > 1 || left < 0.2f)
        NextWaypoint();
    return target;
}

/// What he will drive towards after the next corner.
Vector3 AiActorController::GetFutureProjectedDrivingTarget(float minDistance, float speedGain) const
{
    const Vehicle& vehicle = *actor->seat->vehicle;
    const Vector3 goal = vectorPath[waypoint];
    if (IsLastWaypoint())
        return goal;
    // The reach left over past the corner is laid along the next leg: at 10 m/s with a gain of 3
    // and the corner 12 metres off, that is 18 metres beyond it.
    const float reach = std::max(minDistance, Length(vehicle.Velocity()) * speedGain),
                left = Distance(goal, vehicle.GetTransform().GetPosition());
    return goal + Normalize(vectorPath[waypoint + 1] - goal) * std::max(0.0f, reach - left);
}

Vector2 AiActorController::GenerateCarInput()
{
    const Vehicle& vehicle = *actor->seat->vehicle;
    const float speed = vehicle.LocalVelocity().z;
    if (!hasPath || !haltAction.TrueDone())
        return Brake(speed);
    if (waitForPlayer)
        return {0, -speed};
    if (blockerAhead)
        return SteerClearOfBlocker();
    return vehicle.tankTurning ? GetTankInput() : GetCarInput();
}

/// Brakes for a comrade, then passes him.
Vector2 AiActorController::SteerClearOfBlocker() const
{
    const Vehicle& vehicle = *actor->seat->vehicle;
    const float side = 0.3f * Sign(vehicle.GetTransform().InverseTransformPoint(blockerPosition).x);
    return vehicle.LocalVelocity().z > 0.1f ? Vector2(-side, -1) : Vector2(side, 1);
}

float AiActorController::LimitSpeed(float speed) const
{
    // Both limits can only lower the speed: 12 becomes 4 here, and less if the squad is slower
    // still.
    if (!isAlert && forceUnalertMovementSpeed)
        speed = std::min(speed, UNALERT_DRIVE_SPEED);
    return squad ? std::min(speed, squad->GetSpeedRestriction()) : speed;
}

Vector2 AiActorController::GetTankInput()
{
    const Vehicle& vehicle = *actor->seat->vehicle;
    const Vector3 way = GetWaypointDelta();
    if (way == Vector3() || !hasPath)
        return {};
    const Vector3 target = GetProjectedDrivingTarget(3, 0.6f, 0.2f),
                  local = vehicle.GetTransform().InverseTransformDirection(
                      ToGround(target - vehicle.GetTransform().GetPosition()));
    // False when the target lies more to the side than along his axis; then the wanted speed below
    // is 0 and he turns without throttle.
    const bool isAhead = std::abs(local.z) > std::abs(local.x);
    if (Length(way) > 2.5f && isAhead && antiStuck == AntiStuck::Reverse)
        return {0, 0.5f * Sign(-local.z)};
    const float top = LimitSpeed(vehicle.topSpeed *
                                 std::min(modifier.vehicleTopSpeedMultiplier, vehicleSpeedLimitMultiplier));
    return {std::clamp(local.x, -1.0f, 1.0f),
            Clamp01(top * (isAhead ? Sign(local.z) : 0) - vehicle.LocalVelocity().z)};
}

Vector2 AiActorController::GetCarInput()
{
    const Vehicle& vehicle = *actor->seat->vehicle;
    const Transform& body = vehicle.GetTransform();
    const Vector3 place = body.GetPosition(),
                  to = ToGround(GetProjectedDrivingTarget(5, 0.8f, 0.35f) - place);
    // The way may have ended just now, and the next call reads its waypoints.
    if (!hasPath)
        return Brake(vehicle.LocalVelocity().z);
    const Vector3 future = ToGround(GetFutureProjectedDrivingTarget(4, 3) - place);
    // The cosine of the bend, cubed below: straight on allows 1.1 of the top speed, 60 degrees
    // about 0.49, a right angle or more 0.4.
    const float speed = vehicle.LocalVelocity().z, bend = Clamp01(Dot(Normalize(future), Normalize(to)));
    const bool reverses = antiStuck == AntiStuck::Reverse;
    const float wanted =
        LimitSpeed(reverses ? CAR_REVERSE_SPEED
                            : vehicle.topSpeed * (bend * bend * bend * 0.7f + 0.4f) *
                                  std::min(modifier.vehicleTopSpeedMultiplier, vehicleSpeedLimitMultiplier));
    const float x = 5 * Dot(to, body.GetRight()), y = Dot(to, body.GetForward());
    // Up to a tenth too fast he just rolls: wanting 10, he brakes at 11.5, coasts at 10.5 and
    // gives 0.3 at 9.7.
    float throttle = speed > 1.1f * wanted ? -1 : Clamp01(wanted - speed);
    throttle = std::clamp(throttle * Sign(y), -1.0f, 0.8f);
    // The faster, the gentler: a target 1 metre to the right gives full lock at rest, but 0.5 at 9
    // m/s.
    float steer = std::clamp(x / (std::abs(speed) + 1), -1.0f, 1.0f);
    if (reverses)
        throttle = -0.7f;
    else if (!canTurnCarTowardsWaypoint)
        throttle = std::abs(throttle);
    // Rolling backwards, the same lock swings the nose the other way.
    if (speed < 0)
        steer = -steer;
    // A target straight ahead halves the steering, one abeam halves the throttle.
    const float ahead = std::abs(Dot(Normalize(to), Normalize(ToGround(body.GetForward()))));
    GetWaypointDelta(); // he may have arrived
    return {steer * Lerp(1, 0.5f, ahead), throttle * Lerp(0.5f, 1, ahead)};
}

Vector2 AiActorController::GenerateBoatInput()
{
    const Vehicle& vehicle = *actor->seat->vehicle;
    const Transform& body = vehicle.GetTransform();
    if (!hasPath || !haltAction.TrueDone())
        return Brake(vehicle.LocalVelocity().z);
    // Comes before the reversing, so that waypoints still count as passed while he backs off.
    const Vector3 target = GetProjectedDrivingTarget(2 * vehicle.avoidanceSize.y + 5, 1, 1),
                  way = Normalize(ToGround(target - body.GetPosition()));
    if (antiStuck == AntiStuck::Reverse)
        return {0, -1};
    const float y = Dot(way, body.GetForward());
    // The multipliers hold down the throttle alone: with 0.5 and the target dead ahead he gives
    // 0.5.
    const Vector2 input(
        Dot(way, body.GetRight()),
        Sign(y) * std::min({std::abs(y), vehicleSpeedLimitMultiplier, modifier.vehicleTopSpeedMultiplier}));
    return input / std::max(1.0f, Length(input));
}
