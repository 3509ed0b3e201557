#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "engine/math/Random.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

namespace
{
/// Whoever sits there gets nowhere. The player's own crew waits for him.
bool IsIdle(const Vehicle& vehicle)
{
    return !vehicle.playerIsInside && (vehicle.isTurret || !vehicle.HasDriver());
}
} // namespace

/// Nobody waits in what won't bring him back.
void Squad::Regroup()
{
    shouldFollow = true;
    sentTo.reset();
    for (const Ref<AiActorController>& bot : std::vector(aiMembers))
        if (const Ref<Vehicle> vehicle = bot->targetVehicle;
            vehicle && (bot->isSeated || vehicle->isTurret) && IsIdle(*vehicle))
            PlayerOrderExitVehicle(*vehicle);
    RideWithPlayer();
}

void Squad::PlayerOrderMoveTo(const Vector3& point)
{
    sentTo = point;
    for (const Ref<AiActorController>& bot : std::vector(aiMembers))
    {
        const Ref<Vehicle> vehicle = bot->targetVehicle;
        if (bot->IsEnteringVehicle() && !vehicle->isTurret)
            continue;
        if (vehicle && (IsIdle(*vehicle) || !MayStayIn(*vehicle)))
            PlayerOrderExitVehicle(*vehicle); // now, or he'd forget where to go
        bot->LeaveCover();
        bot->CancelPath(); // whoever was just looking for a way would not hear him
        bot->actor->EmoteHail();
        SendMember(*bot, Random::Range(0, 360));
    }
}

/// Beside the point, so that there is room for the others.
void Squad::SendMember(AiActorController& bot, float angle) const
{
    const float spacing = bot.isSeated ? 2 * bot.actor->seat->vehicle->pathingRadius + 3 : 3; // metres
    bot.Goto(*sentTo + Quaternion::Euler({0, angle, 0}) * Vector3{0, 0, spacing});
}

void Squad::PlayerSquadTakeOverSquadVehicle(Vehicle& vehicle)
{
    if (!vehicle.canBeTakenOverByPlayerSquad)
        return;
    vehicle.KickOutSquad();
    vehicle.SquadClaim(*this);
    squadVehicle = vehicle;
}

/// Nobody keeps a place that another one might need.
void Squad::LeaveAllCover()
{
    for (const Ref<ActorController>& member : members)
        member->LeaveCover();
}

void Squad::MoveToAndDigInToProtect(const Vector3& point)
{
    LeaveAllCover();
    for (const Ref<ActorController>& member : members)
    {
        member->FindCoverAtPoint(point);
        if (member == leader)
            member->actor->EmoteHalt();
        else
            member->actor->EmoteHail();
    }
}
