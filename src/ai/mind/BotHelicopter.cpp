/*
 * Flies a helicopter by choosing between take-off, landing and travel, in that order of
 * precedence. Landing and travel each work out a wanted attitude and a throttle, and Hold turns
 * these into stick input with the spin damped. Height is measured above the higher of two grounds,
 * the one below him and the one where he will be in 3 seconds, so he rises before he reaches a
 * hill. The pilot carries what must last between calls, such as the take-off timer and whether he
 * is low.
 */
#include "ai/mind/BotHelicopter.h"

#include "ai/mind/BotPilot.h"
#include "core/Extensions.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

namespace
{
/// How he wants the body to lie, in degrees, and how firmly.
struct Attitude
{
    float pitch, turn, roll, strength;
};

// Every axis gets a pull towards the wanted angle and a brake against the present spin. With
// strength 1 and 90 degrees still to turn, yaw is 0.9 at rest and falls to 0 once the spin reaches
// 0.9. Strength scales only the pull, so a high one also makes him swing more.
Vector4 Hold(const BotPilot& pilot, const Attitude& wanted, float throttle)
{
    const Vector3 angles = pilot.GetAngles(), spin = pilot.GetVehicle().LocalAngularVelocity();
    return {0.01f * wanted.strength * wanted.turn - spin.y, throttle,
            4 * spin.z + 0.1f * wanted.strength * DeltaAngle(wanted.roll, angles.z),
            0.1f * wanted.strength * DeltaAngle(angles.x, wanted.pitch) - 2 * spin.x};
}

// The metres still missing serve as the wanted climbing speed: 10 metres too low and rising at 4,
// he gets 6. Farther than 80 metres away it is all or nothing, and full throttle stays on until he
// is well over 50 too high or too fast. Nearer, the result is never negative, so he sinks by
// weight alone.
float Climb(const Vehicle& vehicle, float metres, float distance)
{
    constexpr float farAway = 80;
    const float wanted = metres - vehicle.Velocity().y;
    return distance > farAway ? (wanted > -50 ? 1 : 0) : std::max(wanted, 0.0f);
}

std::optional<Vector3> FindLandingPlace(const AiActorController& bot)
{
    // Passengers who wait come before a scripted landing. With neither, he travels on.
    const Ref<Squad>& squad = bot.squad;
    if (squad && squad->pickingUpPassengers)
        return squad->pickUpPosition;
    return squad && squad->scriptedLanding ? std::optional(squad->scriptedLandingPosition) : std::nullopt;
}

/// Above the place he sinks, and those below may get in.
Vector4 Land(BotPilot& pilot, const Vector3& place, float height)
{
    constexpr float HELICOPTER_MAX_PITCH_LANDING = 15, HELICOPTER_MAX_ROLL_LANDING = 15; // degrees
    constexpr float doorstep = 4, final = 15, approach = 40, nearby = 80;                // metres
    constexpr float fastest = 7; // metres per second downwards
    const Vehicle& vehicle = pilot.GetVehicle();
    const Transform& body = vehicle.GetTransform();
    const Vector3 way = ToGround(place - body.GetPosition()), ahead = Normalize(ToGround(body.GetForward())),
                  right(ahead.z, 0, -ahead.x), velocity = vehicle.Velocity();
    // Distance pulls and speed brakes: 20 metres away at 10 metres per second the two cancel out
    // and he levels off, while farther out he still leans towards the place.
    const auto lean = [&](const Vector3& axis) {
        return ClampUnit(0.1f * Dot(way, axis) - 0.2f * Dot(velocity, axis));
    };
    const float above = body.GetPosition().y - place.y;
    // Beside a rise he may be 3 metres above the ground but 20 above the place. The larger number
    // keeps him from being taken for landed.
    height = std::max(height, above);
    const float distance = Length(way);
    if (height < doorstep || (pilot.isOnGround && distance < nearby)) // it may lie lower than all around it
        pilot.isLow = true;
    // Until he is within 8 metres he aims for a height of 40, then for 0. Too high and nearby, the
    // wanted sinking speed is 0.3 of the surplus but at most 7: 100 metres up gives 30, cut to 7.
    // In the last 15 metres the throttle balances out at 2 metres per second downwards.
    const float climb = (distance < 8 ? 0 : approach) - height,
                throttle = above < final ? -0.2f * velocity.y - 0.4f
                           : climb < -doorstep && distance < nearby
                               ? std::max(climb * 0.3f, -fastest) - velocity.y // nobody waits for a minute
                               : Climb(vehicle, climb, distance);
    return Hold(
        pilot, {HELICOPTER_MAX_PITCH_LANDING * lean(ahead), 0, -HELICOPTER_MAX_ROLL_LANDING * lean(right), 2},
        throttle);
}

/// To where he wants to go, or at the target.
Vector4 Travel(const AiActorController& bot, const BotPilot& pilot, float height)
{
    constexpr float HELICOPTER_MAX_PITCH = 20, HELICOPTER_MAX_PITCH_ATTACK = 35, HELICOPTER_MAX_ROLL = 25,
                    HELICOPTER_MAX_ROLL_ATTACK = 35; // degrees
    constexpr float coveringHeight = 40;             // metres
    const Transform& body = pilot.GetVehicle().GetTransform();
    const bool attacks = pilot.IsAttacking();
    // Without a flight target he takes a point straight ahead, which leaves his heading as it is.
    const Vector3 place = body.GetPosition(), ahead = Normalize(ToGround(body.GetForward())),
                  right(ahead.z, 0, -ahead.x),
                  way = attacks ? pilot.FindAimPoint() - place
                                : bot.GetFlightTarget().value_or(place + ahead) - place,
                  flat = ToGround(way);
    const float wanted =
                    bot.squad && bot.squad->outsideTransportVehicle ? coveringHeight : bot.GetFlightHeight(),
                climb = wanted - height;
    // More than 5 metres too low, he keeps the body level so that the lift goes upwards. An attack
    // still sets the pitch, but not the roll.
    const bool climbs = climb > 5;
    // In travel the lean grows with the distance and is full from 50 metres on: 25 metres straight
    // ahead give a pitch of 10 degrees.
    const float pitch = attacks  ? std::clamp(-BotPilot::GetElevation(way), -HELICOPTER_MAX_PITCH_ATTACK,
                                              HELICOPTER_MAX_PITCH_ATTACK) // else he turns over
                        : climbs ? 0
                                 : HELICOPTER_MAX_PITCH * ClampUnit(Dot(flat * 0.02f, ahead)),
                roll = climbs ? 0
                              : -(attacks ? HELICOPTER_MAX_ROLL_ATTACK : HELICOPTER_MAX_ROLL) *
                                    ClampUnit(Dot(flat * 0.02f, right));
    return Hold(pilot,
                {pitch, DeltaAngle(pilot.GetAngles().y, BotPilot::GetHeading(way)), roll, attacks ? 2.5f : 1},
                Climb(pilot.GetVehicle(), climb, Length(flat)));
}
} // namespace

Vector4 FlyHelicopter(AiActorController& bot, BotPilot& pilot)
{
    constexpr float HELICOPTER_HEIGHT_EXTRAPOLATION_TIME = 3;          // seconds
    constexpr float HELICOPTER_CANCEL_ATTACK_EXTRAPOLATED_HEIGHT = 15; // metres
    // While the timer runs, the throttle climbs from -1 to 0.5 and the other axes stay at rest, so
    // he doesn't tilt on the ground.
    if (!pilot.takeOffAction.TrueDone())
        return {0, 1.5f * pilot.takeOffAction.Ratio() - 1, 0, 0};

    const Vehicle& vehicle = pilot.GetVehicle();
    const Vector3 place = vehicle.GetTransform().GetPosition(),
                  soon = place + vehicle.Velocity() * HELICOPTER_HEIGHT_EXTRAPOLATION_TIME;
    const float groundSoon = pilot.GetGround(soon, pilot.soon),
                height = place.y - std::max(groundSoon, pilot.GetGround(place, pilot.here));
    if (const std::optional<Vector3> landingPlace = FindLandingPlace(bot))
        return Land(pilot, *landingPlace, height);
    // Over level ground, 60 metres up and sinking at 16 per second, he would be at 12 in 3
    // seconds, so the attack run ends here.
    if (soon.y - groundSoon < HELICOPTER_CANCEL_ATTACK_EXTRAPOLATED_HEIGHT)
        pilot.attackRunAction.Stop();
    return Travel(bot, pilot, height);
}
