/*
 * Sees a squad through its time with a vehicle: claiming and boarding it, letting passengers off
 * and fetching them, and giving it up when it burns, floods or is lost. UpdateSquadVehicle runs
 * these steps in order and must be called with a vehicle; several steps may clear squadVehicle, so
 * it is tested again before each of the later ones. outsideTransportVehicle and
 * pickingUpPassengers tell whether a transport's passengers are out on purpose or on their way
 * back, which decides how WatchBoarding treats those without a seat.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

void Squad::ReceiveSquadVehicle(Vehicle& vehicle)
{
    squadVehicle = vehicle;
    // Left over from an earlier vehicle, leavingBurningVehicle would keep the timer from being
    // started for this one.
    leavingBurningVehicle = outsideTransportVehicle = pickingUpPassengers = false;
    vehicle.SquadClaim(*this);
    if (Ready())
        EnterVehicle(vehicle);
}

/// Nobody walks farther to it than to his goal.
void Squad::FindSquadVehicle()
{
    // Vehicles are sought only for an attack, and only while the last point reached still belongs
    // to the team.
    if (!order || order->type != OrderType::Attack || !order->source || !lastReachedSpawnPoint ||
        lastReachedSpawnPoint->owner != team)
        return;
    const Ref<Vehicle> vehicle =
        order->source->GetAvailableVehicle(order->requiredVehicleFilter, static_cast<int>(members.size()));
    const Vector3 place = leader->actor->Position();
    // If the order can't be done on foot or has no target, the vehicle is taken however far away
    // it is.
    if (vehicle && (!order->canWalk || !order->target ||
                    Distance(place, vehicle->GetTransform().GetPosition()) <
                        Distance(place, order->target->GetTransform().GetPosition())))
        ReceiveSquadVehicle(*vehicle);
}

/// Those who find no seat form a squad of their own.
void Squad::EnterVehicle(Vehicle& vehicle)
{
    // Six bots and four seats make two too many.
    KickMembersFromSquad(static_cast<int>(aiMembers.size()) - static_cast<int>(vehicle.seats.size()));
    // A copy keeps the loop valid even if aiMembers changes during the calls.
    for (const Ref<AiActorController>& bot : std::vector(aiMembers))
        bot->GotoAndEnterVehicle(vehicle);
    leader->LookAt(vehicle.GetTransform().GetPosition());
    leader->actor->EmoteMove();
}

void Squad::ExitVehicle()
{
    // Only bots are told to get out; the squad gives up its claim even if a player stays seated.
    for (const Ref<AiActorController>& bot : aiMembers)
        bot->LeaveVehicle();
    DropSquadVehicleClaim();
}

void Squad::DropSquadVehicleClaim()
{
    // The claim may belong to another squad by now, which must keep it. The vehicle is forgotten
    // either way.
    if (squadVehicle && squadVehicle->claimingSquad == Ref<Squad>(*this))
        squadVehicle->DropSquadClaim();
    ForgetSquadVehicle();
}

/// Nobody waits to be fetched by it either.
void Squad::ForgetSquadVehicle()
{
    squadVehicle = {};
    outsideTransportVehicle = pickingUpPassengers = false;
}

void Squad::ContinueOnFoot()
{
    // Leaving comes first, so that the leg is issued again to a squad without a vehicle. Queued
    // legs are kept.
    ExitVehicle();
    ReissueLastMoveSegment();
}

bool Squad::EveryoneSeatedInSquadVehicle() const
{
    // Players count as well, since it goes through members and not aiMembers. Without a vehicle
    // the answer is no.
    return squadVehicle && std::ranges::all_of(members, [this](const Ref<ActorController>& member) {
               return member->actor->seat && member->actor->seat->vehicle == squadVehicle;
           });
}

bool Squad::IsEnteringSquadVehicle() const
{
    // Also true for a squad without bots, as all_of holds for an empty list.
    return std::ranges::all_of(aiMembers, [this](const Ref<AiActorController>& bot) {
        return bot->targetVehicle && bot->targetVehicle == squadVehicle;
    });
}

bool Squad::IsInTransportVehicle() const
{
    return squadVehicle && squadVehicle->aiType == AiType::Transport;
}

bool Squad::ShouldWaitForPassengers(const Vehicle& vehicle) const
{
    return std::ranges::any_of(aiMembers, [&](const Ref<AiActorController>& bot) {
        return bot->IsEnteringVehicle() && &*bot->targetVehicle == &vehicle;
    });
}

void Squad::UpdateSquadVehicle()
{
    // Whoever is still outside a full vehicle can't get a seat, so he is split off before
    // WatchBoarding would wait for him.
    if (squadVehicle->IsFull())
        SplitStranded();
    if (squadVehicle)
        UpdatePassengers();
    if (squadVehicle)
        WatchBoarding();
    if (squadVehicle && leader->actor->IsPassenger() && EveryoneSeatedInSquadVehicle())
        FindDriver();
    if (squadVehicle)
        UpdateBurningVehicle();
    if (squadVehicle && squadVehicle->IsAircraft() && IsLastHopeForPlaceBelow())
        ExitVehicle();
    // Nobody is ordered out here; the squad just gives up its claim and forgets the vehicle.
    if (squadVehicle && (squadVehicle->dead || squadVehicle->IsHeldByEnemyOf(team)))
        DropSquadVehicleClaim();
    if (squadVehicle && squadVehicle->IsFlooded())
        ContinueOnFoot();
}

/// Whoever of them sits at the wheel already leads: nobody changes places while they drive or fly.
void Squad::FindDriver()
{
    // With an empty driver's seat, or a driver from another squad, the leader sees to it himself.
    if (const Ref<Actor> driver = squadVehicle->Driver(); driver && IsMember(*driver))
        MakeLeader(*driver->controller);
    else
        leader->FillDriverSeat();
}

/// Whoever doesn't get any nearer to his seat keeps the others waiting no longer, nor does he run after an
/// aircraft.
void Squad::WatchBoarding()
{
    constexpr float step = 1; // metres that count as getting nearer
    constexpr float away = 8; // metres per second
    float farthest = 0;
    for (const Ref<ActorController>& member : members)
        if (!member->actor->IsSeated())
            farthest = std::max(
                farthest, Distance(member->actor->Position(), squadVehicle->GetTransform().GetPosition()));
    // A distance of 0 means that nobody is outside. Passengers who were let off don't count as
    // boarding until they are being fetched and the leader is ready for them.
    const bool isBoarding = farthest > 0 && (!outsideTransportVehicle ||
                                             (pickingUpPassengers && leader->IsReadyToPickUpPassengers()));
    if (isBoarding && squadVehicle->IsAircraft() && Length(squadVehicle->Velocity()) > away)
        return SplitStranded();
    // With 20 metres as the last mark, 18.5 is progress: it becomes the new mark and restarts the
    // timer, while 19.4 does neither. When nobody boards, the mark goes to infinity, so the first
    // distance of the next boarding counts as progress.
    if (!isBoarding || farthest < boardingDistance - step)
    {
        boardingDistance = isBoarding ? farthest : infinity;
        return boardingTimeoutAction.Start();
    }
    if (!boardingTimeoutAction.TrueDone())
        return;
    boardingDistance = infinity;
    // With the leader seated, the vehicle goes on without the stragglers; if he is outside
    // himself, the whole squad gives it up.
    leader->actor->IsSeated() ? SplitStranded() : ContinueOnFoot();
}

void Squad::SplitStranded()
{
    Members stranded;
    std::ranges::copy_if(members, std::back_inserter(stranded),
                         [](const Ref<ActorController>& member) { return !member->actor->IsSeated(); });
    // If all are outside there is nobody to split from, and the squad stays whole.
    if (stranded.empty() || stranded.size() == members.size())
        return;
    Log("Splitting squad because some members are stranded.");
    SplitSquad(stranded);
}

/// Transports let soldiers off near a place that they attack, and fetch them when it is theirs. It isn't
/// worth it where others have nearly taken it.
void Squad::UpdatePassengers()
{
    // Aircraft fetch them at the target's landing zone, other vehicles where the leader is. This
    // sets pickingUpPassengers, so the branch below starts on it in the same update.
    if (outsideTransportVehicle && !pickingUpPassengers && order && order->target &&
        order->target->owner == team && !IsPilotAlone())
        PickUpPassengersAt(squadVehicle->IsAircraft() ? order->target->GetLandingZone()
                                                      : leader->actor->Position());
    if (pickingUpPassengers)
        ReenterTransportVehicle();
    else if (outsideTransportVehicle && IsPilotAlone())
        LandForGood();
    else if (order && order->type == OrderType::Attack && order->target && IsInTransportVehicle() &&
             !squadHasBeenDroppedFromTransportVehicle && !outsideTransportVehicle &&
             !(activePathSegment && activePathSegment->exitVehicleOnComplete) && // not before the beach
             order->target->IsInsideTransportDropRange(leader->actor->Position()) &&
             !order->target->IsAboutToFallTo(team))
        TempExitTransportVehicle();
}

/// All whom he has let off are dead, and nobody else comes.
bool Squad::IsPilotAlone() const
{
    // Needs squadVehicle to be set. A pilot with mounted weapons at his seat doesn't count, so he
    // flies on alone.
    return allowRequestNewOrders && !HasPlayerLeader() && members.size() == 1 && squadVehicle->IsAircraft() &&
           leader->actor->IsDriver() && !leader->actor->seat->HasAnyMountedWeapons();
}

/// He goes on on foot instead of circling above the place.
void Squad::LandForGood()
{
    // Takes several updates: the first asks for the landing, the next ones wait until the leader
    // is ready, and the last one gets him out.
    if (!scriptedLanding)
        return LandAtPosition(order && order->target ? order->target->GetLandingZone()
                                                     : leader->actor->Position());
    if (!leader->IsReadyToPickUpPassengers())
        return;
    CancelLanding();
    ContinueOnFoot();
}

void Squad::PickUpPassengersAt(const Vector3& point)
{
    pickingUpPassengers = true;
    pickUpPosition = point;
    // Those still seated stay where they are; those outside and the vehicle head for the same
    // point.
    for (const Ref<AiActorController>& bot : aiMembers)
        if (!bot->actor->IsSeated())
        {
            bot->LeaveCover();
            bot->Goto(point);
        }
    if (auto* const driver = dynamic_cast<AiActorController*>(&*leader); driver && driver->actor->IsSeated())
        driver->Goto(point);
}

void Squad::ReenterTransportVehicle()
{
    // Also ends when the leader has lost his seat, since the pick-up waits for him to be ready.
    // Clearing squadHasBeenDroppedFromTransportVehicle allows another drop later.
    if (EveryoneSeatedInSquadVehicle() || !leader->actor->IsSeated())
    {
        pickingUpPassengers = outsideTransportVehicle = false;
        squadHasBeenDroppedFromTransportVehicle = isCarryingOutOrder = false; // the place may be lost again
        return;
    }
    if (!leader->IsReadyToPickUpPassengers())
        return;
    // Bots already on their way to the vehicle are left alone; a new order in each update would
    // start their walk over.
    for (const Ref<AiActorController>& bot : std::vector(aiMembers))
        if (!bot->actor->IsSeated() && !(bot->targetVehicle == squadVehicle && bot->HasPath()))
            bot->GotoAndEnterVehicle(*squadVehicle);
}

/// The crew stays.
void Squad::TempExitTransportVehicle()
{
    outsideTransportVehicle = squadHasBeenDroppedFromTransportVehicle = true;
    // Drivers and gunners keep their seats, and the squad keeps its claim, so the others can be
    // fetched later.
    for (const Ref<AiActorController>& bot : aiMembers)
        if (bot->actor->IsPassenger() && !bot->actor->seat->HasAnyMountedWeapons())
            bot->LeaveVehicle();
}

/// Those who were thrown out of it don't get in again, and nobody stays beside it.
void Squad::UpdateBurningVehicle()
{
    if (!squadVehicle->burning)
        return;
    if (std::ranges::none_of(members, [this](const Ref<ActorController>& member) {
            return member->actor->seat && member->actor->seat->vehicle == squadVehicle;
        }))
        return ContinueOnFoot();
    // The timer is started once per vehicle. When it is over, ground crews get out and resume
    // their leg on foot, but an aircraft's crew waits until the place below suits ejecting and is
    // given no new leg.
    if (!leavingBurningVehicle)
    {
        leavingBurningVehicle = true;
        leavingBurningVehicleAction.StartLifetime(Random::Range(
            0, squadVehicle->burnTime * AiActorController::PARAMETERS.LEAVE_BURNING_VEHICLE_TIME_MULTIPLIER));
    }
    else if (leavingBurningVehicleAction.TrueDone() &&
             (!squadVehicle->IsAircraft() ||
              PathfindingManager::ShouldEjectFromAircraftAtPosition(leader->actor->Position())))
        squadVehicle->IsAircraft() ? ExitVehicle() : ContinueOnFoot();
}

/// Nobody takes a place from the air, and a battle between crews who circle would never end.
bool Squad::IsLastHopeForPlaceBelow() const
{
    const Vector3 place = leader->actor->Position();
    const auto isInAir = [](const Ref<Actor>& actor) {
        return actor->IsSeated() && actor->seat->vehicle->IsAircraft();
    };
    // One living soldier of the team outside an aircraft is enough to make this false, as he can
    // still take a place. A point that isn't the team's must also be within drop range of the
    // leader.
    return allowRequestNewOrders && !HasPlayerLeader() &&
           std::ranges::all_of(ActorManager::AliveActorsOnTeam(team), isInAir) &&
           std::ranges::any_of(ActorManager::instance->spawnPoints, [&](const Ref<SpawnPoint>& point) {
               return point->owner != team && point->IsInsideTransportDropRange(place);
           });
}

void Squad::LandAtPosition(const Vector3& point)
{
    // Only notes the wish; LandForGood sees by scriptedLanding that it has already asked.
    scriptedLanding = true;
    scriptedLandingPosition = point;
}
