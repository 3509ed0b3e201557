/*
 * Steers a boat at a point on its way, farther ahead the longer the hull is, and brakes when the
 * bot isn't moving.
 */
#include "ai/mind/BotHelm.h"

#include "ai/mind/BotDriver.h"
#include "core/Extensions.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>

Vector2 SteerBoat(AiActorController& bot, BotDriver& driver)
{
    const Vehicle& vehicle = driver.GetVehicle();
    const Transform& body = vehicle.GetTransform();
    if (!bot.IsMoving())
        return driver.Brake();
    const Vector3 target = driver.FindPointAhead(2 * vehicle.avoidanceSize.y + 5, 1, 1),
                  way = Normalize(ToGround(target - body.GetPosition()));
    if (driver.IsReversing())
        return {0, -1};
    const float y = Dot(way, body.GetForward());
    // The sign survives the speed limit: with the point behind at -0.8 and a speed share of 0.5,
    // he backs at -0.5.
    const Vector2 input(Dot(way, body.GetRight()), Sign(y) * std::min(std::abs(y), driver.GetSpeedShare()));
    return input / std::max(1.0f, Length(input));
}
