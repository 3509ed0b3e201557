/*
 * Gives squad members direct commands to move, dig in or take a vehicle, without going through an
 * order.
 */
#include "ai/AiActorController.h"
#include "ai/Squad.h"
#include "core/Extensions.h"
#include "core/soldier/Actor.h"
#include "engine/math/Random.h"
#include "vehicles/Vehicle.h"

void Squad::PlayerOrderMoveTo(const Vector3& point)
{
    constexpr float spacing = 3; // metres around the point
    for (const Ref<AiActorController>& bot : aiMembers)
    {
        bot->LeaveCover();
        bot->actor->EmoteHail();
        // The direction is random but the distance is fixed, so the bots end up on a circle of
        // radius 3 and not on the point itself.
        const float angle = Random::Range(0, 360);
        bot->Goto(point + Quaternion::Euler({0, angle, 0}) * Vector3{0, 0, spacing});
    }
}

void Squad::PlayerSquadTakeOverSquadVehicle(Vehicle& vehicle)
{
    if (!vehicle.canBeTakenOverByPlayerSquad)
        return;
    // The former squad has to be out before this one claims the vehicle.
    vehicle.KickOutSquad();
    vehicle.SquadClaim(*this);
    squadVehicle = vehicle;
}

void Squad::MoveToAndDigInToProtect(const Vector3& point)
{
    for (const Ref<ActorController>& member : members)
    {
        member->FindCoverAtPoint(point);
        if (member == leader)
            member->actor->EmoteHalt();
        else
            member->actor->EmoteHail();
    }
}
