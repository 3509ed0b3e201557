/*
 * Puts the bots of a squad into vehicles and takes them out again, keeping the squad's claim on
 * each vehicle in step with who still uses it. What counts is each bot's targetVehicle, whether he
 * sits in it or is still on his way.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

/// As many as there are seats that none of them has yet. False: nobody is needed.
bool Squad::PlayerOrderEnterVehicle(Vehicle& vehicle)
{
    // Seats taken by strangers count as free too: of four seats with one member inside, three are
    // left to fill.
    auto free = std::ranges::count_if(vehicle.seats, [&](const Ref<Seat>& seat) {
        return !seat->IsOccupied() || !IsMember(*seat->occupant);
    });
    bool isAnybodySent = false;
    // Walks a copy, so that the loop holds even if a call changes aiMembers.
    for (const Ref<AiActorController>& bot : std::vector(aiMembers))
    {
        const Ref<Vehicle> former = bot->targetVehicle;
        // Left alone is who is already boarding a vehicle of this squad, or belongs to one that
        // has a driver.
        const bool isBusy = former && former->claimingSquad == Ref<Squad>(*this) &&
                            (bot->IsEnteringVehicle() || former->HasDriver());
        if (free <= 0 || isBusy || vehicle.SeatsActor(bot->actor))
            continue;
        bot->GotoAndEnterVehicle(vehicle);
        // Asked only after he is sent on, since before that his own targetVehicle would count as
        // use.
        if (former && former->claimingSquad == Ref<Squad>(*this) && !Uses(*former))
            former->DropSquadClaim();
        isAnybodySent = true;
        --free;
    }
    if (!vehicle.isTurret && Uses(vehicle))
        sentTo.reset(); // it takes them elsewhere
    leader->LookAt(vehicle.GetTransform().GetPosition());
    leader->actor->EmoteMove();
    return isAnybodySent;
}

/// Nobody runs after his car who could sit in it.
void Squad::RideWithPlayer()
{
    if (HasPlayerLeader() && shouldFollow && leader->actor->IsSeated())
        PlayerOrderEnterVehicle(*leader->actor->seat->vehicle);
}

void Squad::PlayerOrderExitVehicle(Vehicle& vehicle)
{
    for (const Ref<AiActorController>& bot : std::vector(aiMembers))
        if (bot->targetVehicle == Ref<Vehicle>(vehicle))
            bot->LeaveVehicle();
    if (vehicle.claimingSquad == Ref<Squad>(*this))
        vehicle.DropSquadClaim();
}

bool Squad::Uses(const Vehicle& vehicle) const
{
    return std::ranges::any_of(
        aiMembers, [&](const Ref<AiActorController>& bot) { return bot->targetVehicle.Find() == &vehicle; });
}

bool Squad::MayStayIn(const Vehicle& vehicle) const
{
    return vehicle.playerIsInside || vehicle.claimingSquad.Find() == this;
}
