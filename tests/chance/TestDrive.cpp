/*
 * Puts the vehicle in which the player sits through four trials and complains of the first that
 * fails. Each trial passes as soon as the vehicle can't be judged any more, for instance because
 * it burns, has tipped over or is gone. So a failure always concerns a vehicle that still exists.
 */
#include "chance/TestDrive.h"

#include "chance/Fumbling.h"
#include "support/Hands.h"
#include "support/PlaysOn.h"

#include "core/Extensions.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Transform.h"
#include "player/FpsActorController.h"
#include "player/seats/PlayerSteering.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "soldiers/TargetType.h"
#include "vehicles/Vehicle.h"

#include <cmath>

namespace
{
/// Whatever rolls, swims or hovers, if it isn't in trouble.
bool CanGo(const Ref<Vehicle>& vehicle)
{
    // Only the first seat steers. An upward axis below 0.95 means a tilt of more than about 18
    // degrees.
    if (!PlaysOn::Lives() || !vehicle || PlaysOn::GetSoldier().seat != vehicle->seats[0] ||
        vehicle->burning || vehicle->dead || vehicle->GetTransform().GetUp().y < 0.95f)
        return false;
    return vehicle->IsLandcraft() ? !vehicle->IsInWater()
                                  : vehicle->IsWatercraft() || vehicle->targetType == TargetType::Air;
}

/// On a slope it rolls, as fast as its tyres allow.
bool StandsStill(Gambler& gambler, const Ref<Vehicle>& vehicle)
{
    // The allowed speed grows with the slope. On level ground it is 0.5 m/s; with an upward axis
    // of 0.98 the flat part is about 0.2, which allows some 5.5 m/s.
    const auto rolls = [&] {
        return CanGo(vehicle) && vehicle->IsLandcraft() &&
               Length(vehicle->Velocity()) > 0.5f + 25 * Length(ToGround(vehicle->GetTransform().GetUp()));
    };
    for (int seconds = 0; seconds < 15 && rolls(); ++seconds)
        gambler.Run(1);
    return !rolls();
}

// Tries up to six pairs of keys, straight on first, and is content with the first that moves the
// vehicle by over a metre or turns it by more than about 26 degrees. Only if all fail, and it
// could still go, does it disobey.
bool Obeys(Gambler& gambler, const Ref<Vehicle>& vehicle)
{
    for (const KeyCode turn : {KeyCode::None, KeyCode::A, KeyCode::D}) // something may stand there
        for (const KeyCode way : {KeyCode::W, KeyCode::S})
        {
            if (!CanGo(vehicle))
                return true;
            const Transform& body = vehicle->GetTransform();
            // Copies, because the transform changes during the run.
            const Vector3 start = body.GetPosition(), view = body.GetForward();
            gambler.Hold(turn, 2);
            gambler.Hold(way, 2);
            gambler.Run(2);
            if (!vehicle || Distance(start, body.GetPosition()) > 1 || Dot(view, body.GetForward()) < 0.9f)
                return true;
        }
    return !CanGo(vehicle);
}

/// It may go on ahead, but neither up nor down.
bool Hovers(Gambler& gambler, const Ref<Vehicle>& vehicle)
{
    if (!CanGo(vehicle) || !vehicle->IsAircraft())
        return true;
    if (!FpsActorController::instance->steering->IsHovering())
        gambler.Hold(KeyCode::J, 0.1f);
    gambler.Run(10);
    return !CanGo(vehicle) || std::abs(vehicle->Velocity().y) < 2;
}

/// He gets out, turns round and walks back to it.
bool TakesHimBack(Gambler& gambler, const Ref<Vehicle>& vehicle)
{
    const auto mayReturn = [&] {
        return PlaysOn::Lives() && vehicle && !vehicle->burning && !vehicle->dead && vehicle->IsStill() &&
               vehicle->GetTransform().GetUp().y > 0.95f && !PlaysOn::GetSoldier().fallenOver;
    };
    gambler.Tap(KeyCode::F, 2);
    for (std::size_t tries = 0; tries < 8 && mayReturn() && !PlaysOn::GetSoldier().IsSeated(); ++tries)
    {
        // The remainder leads him round all the seats: with two of them, eight tries aim at each
        // four times.
        const Vector3 seat =
            vehicle->seats[tries % vehicle->seats.size()]->GetComponent<Collider>().GetBounds().center;
        KeyHands().LookAt(seat);
        gambler.Hold(KeyCode::W, 0.3f);
        gambler.Run(0.5f);
        KeyHands().LookAt(seat); // he has come past it
        gambler.Tap(KeyCode::F, 0.5f);
    }
    return !mayReturn() || PlaysOn::GetSoldier().IsSeated();
}
} // namespace

void TestDrive(Gambler& gambler)
{
    if (!Fumbling::CalmDown(gambler) || !PlaysOn::GetSoldier().IsSeated())
        return;
    const Ref<Vehicle> vehicle = PlaysOn::GetSoldier().seat->vehicle;
    // The order matters. Steering is judged by distance, so the vehicle must have come to rest
    // before, and the last trial takes him out of the seat that the others need.
    const char* const fault = !StandsStill(gambler, vehicle)    ? "doesn't stand still"
                              : !Hovers(gambler, vehicle)       ? "doesn't hover"
                              : !Obeys(gambler, vehicle)        ? "doesn't go where he steers"
                              : !TakesHimBack(gambler, vehicle) ? "doesn't take him back"
                                                                : nullptr;
    if (!fault)
        return;
    gambler.Note("is", vehicle->GetTransform().GetPosition());
    gambler.Complain(vehicle->name + " " + fault);
}
