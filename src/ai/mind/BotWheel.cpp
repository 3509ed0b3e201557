/*
 * Turns a bot's way into steering and throttle for cars and tanks. SteerCar first deals with
 * standing still, waiting for the player and a blocker, then has DriveTank or DriveCar work out
 * the usual input. These also set driver.target and move him along his waypoints through
 * GetWaypointDelta, which is why they run even when a maneuver supplies the result.
 */
#include "ai/mind/BotWheel.h"

#include "ai/mind/BotDriver.h"
#include "core/Extensions.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>

namespace
{
/// Brakes for a comrade, then passes him.
Vector2 SteerClearOfBlocker(const BotDriver& driver)
{
    const Vehicle& vehicle = driver.GetVehicle();
    const float side = 0.3f * Sign(vehicle.GetTransform().InverseTransformPoint(driver.blockerPosition).x);
    return vehicle.LocalVelocity().z > 0.1f ? Vector2(-side, -1) : Vector2(side, 1);
}

/// 1 if the next seconds of his way lead on where his vehicle points, 0 if they lead aside or back.
float GetStraightness(const AiActorController& bot, const Vehicle& vehicle)
{
    constexpr float nearest = 4; // metres
    const Vector3 ahead = Normalize(ToGround(vehicle.GetTransform().GetForward()));
    float straight = 1;
    for (const float seconds : {1.0f, 2.0f, 3.0f})
    {
        // At 10 m/s it looks 10, 20 and 30 m ahead, and the worst of the three counts, so a bend
        // slows him well before he gets there. At a standstill all three look 4 m ahead.
        const Vector3 place = bot.GetPointOnWay(std::max(nearest, Length(vehicle.Velocity()) * seconds));
        const Vector3 way = ToGround(place - vehicle.GetTransform().GetPosition());
        straight = std::min(straight, Dot(Normalize(way), ahead));
    }
    return Clamp01(straight);
}

float LimitSpeed(const AiActorController& bot, float speed)
{
    constexpr float UNALERT_DRIVE_SPEED = 4;
    if (bot.IsStrolling())
        speed = std::min(speed, UNALERT_DRIVE_SPEED);
    return bot.squad ? std::min(speed, bot.squad->GetSpeedRestriction()) : speed;
}

Vector2 DriveTank(AiActorController& bot, BotDriver& driver)
{
    const Vehicle& vehicle = driver.GetVehicle();
    const Vector3 way = bot.GetWaypointDelta();
    // GetWaypointDelta may just have ended the path, so HasPath is asked after it.
    if (way == Vector3() || !bot.HasPath())
        return {};
    const Vector3 target = driver.target = driver.FindPointAhead(3, 0.6f, 0.2f),
                  local = vehicle.GetTransform().InverseTransformDirection(
                      ToGround(target - vehicle.GetTransform().GetPosition()));
    const bool isAhead = std::abs(local.z) > std::abs(local.x);
    if (Length(way) > 2.5f && isAhead && driver.IsReversing())
        return {0, 0.5f * Sign(-local.z)};
    const float top = LimitSpeed(bot, vehicle.topSpeed * driver.GetSpeedShare());
    // While the target lies more to the side than ahead, the wanted speed is 0 and the tank turns
    // before it drives on.
    return {std::clamp(local.x, -1.0f, 1.0f),
            Clamp01(top * (isAhead ? Sign(local.z) : 0) - vehicle.LocalVelocity().z)};
}

Vector2 DriveCar(AiActorController& bot, BotDriver& driver)
{
    constexpr float CAR_REVERSE_SPEED = 7;
    const Vehicle& vehicle = driver.GetVehicle();
    const Transform& body = vehicle.GetTransform();
    const Vector3 place = body.GetPosition(),
                  to = ToGround((driver.target = driver.FindPointAhead(5, 0.8f, 0.35f)) - place);
    if (!bot.HasPath())
        return driver.Brake();
    const float speed = vehicle.LocalVelocity().z, straight = GetStraightness(bot, vehicle);
    const bool reverses = driver.IsReversing();
    // A straight way allows 1.1 of the top speed, a straightness of 0.5 about 0.49 and a turn
    // aside 0.4, each before the speed share and the limits.
    const float wanted =
        LimitSpeed(bot, reverses ? CAR_REVERSE_SPEED
                                 : vehicle.topSpeed * (straight * straight * straight * 0.7f + 0.4f) *
                                       driver.GetSpeedShare());
    const float x = 5 * Dot(to, body.GetRight()), y = Dot(to, body.GetForward());
    // If 10 is wanted, a speed of 9.5 gives half throttle, 10.5 lets the car roll and 11.5 brakes
    // fully.
    float throttle = speed > 1.1f * wanted ? -1 : Clamp01(wanted - speed);
    throttle = std::clamp(throttle * Sign(y), -1.0f, 0.8f);
    // The faster he goes, the less he steers: a target 2 m to the side gives full lock up to 9 m/s
    // and half at 19.
    float steer = std::clamp(x / (std::abs(speed) + 1), -1.0f, 1.0f);
    if (reverses)
        throttle = -0.7f;
    else if (!driver.canTurnTowardsWaypoint)
        throttle = std::abs(throttle);
    // Rolling backwards, the same wheel angle swings the nose the other way.
    if (speed < 0)
        steer = -steer;
    // 1 with the target straight ahead or behind, 0 with it abeam: then he steers with full
    // strength at half throttle.
    const float ahead = std::abs(Dot(Normalize(to), Normalize(ToGround(body.GetForward()))));
    bot.GetWaypointDelta(); // he may have arrived
    return {steer * Lerp(1, 0.5f, ahead), throttle * Lerp(0.5f, 1, ahead)};
}
} // namespace

Vector2 SteerCar(AiActorController& bot, BotDriver& driver)
{
    const Vehicle& vehicle = driver.GetVehicle();
    if (!bot.IsMoving())
        return driver.Brake();
    // Throttle against his own speed brings him to rest without driving him back.
    if (driver.waitForPlayer)
        return {0, -vehicle.LocalVelocity().z};
    if (bot.blockerAhead)
        return SteerClearOfBlocker(driver);
    const Vector2 usual = vehicle.tankTurning ? DriveTank(bot, driver) : DriveCar(bot, driver);
    return driver.maneuver.IsActive() && bot.HasPath() ? driver.maneuver.Steer() : usual;
}
