/*
 * Takes a squad's order from its assignment to its end. UpdateOrder drives it: it starts a waiting
 * order through CarryOutOrder, asks for another once OrderIsDone, and leaves the rest to the watch
 * on standing still and to the updates of defence, patrol and roaming. AssignOrder puts orders in
 * and clears isCarryingOutOrder, so that a later update starts the new one. IssueMovement turns
 * the order into somewhere to go and restarts leaderStandStillTimeout, which WatchStandingStill
 * reads. Several of these steps can replace or drop the order while they run, so code that goes on
 * after them must look at it again.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/OrderManager.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "core/CalderscriptEvents.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr float WAYPOINT_COMPLETE_RANGE = 10;                 // metres
constexpr float DEFENSE_MIN_TIME = 10, DEFENSE_MAX_TIME = 25; // seconds
constexpr int ALLOWED_REISSUE_MOVEMENT_TRIES = 2;
} // namespace

// Measured from the leader along the ground, so height doesn't count. A point exactly at the range
// is not near.
bool Squad::IsNear(const Vector3& point, float range) const
{
    return Length(ToGround(point - leader->actor->Position())) < range;
}

/// The same one again means to go on: nobody leaves his nest for it.
void Squad::AssignOrder(const Ref<Order>& newOrder)
{
    // Both ways take the squad's old modifier off its order. The last line puts a new one on, and
    // without this an order given twice would count the squad twice.
    if (newOrder && newOrder == order)
        order->ResetPriorityModifier(*this);
    else
        DropOrder();
    order = newOrder;
    // Without an order there is nothing to start, hence true. With one, false makes UpdateOrder
    // call CarryOutOrder as soon as the squad is ready.
    isCarryingOutOrder = !order;
    gameEvents.onSquadAssignedNewOrder.Invoke(*this, order);
    leaderStandStillTimeout.Start();
    if (!order)
        return;
    if (order->source)
        lastReachedSpawnPoint = order->source;
    remainingMovementReissues = ALLOWED_REISSUE_MOVEMENT_TRIES;
    squadHasBeenDroppedFromTransportVehicle = false;
    if (order->type == OrderType::Defend)
        defenseTimeoutAction.StartLifetime(Random::Range(DEFENSE_MIN_TIME, DEFENSE_MAX_TIME));
    if (order->type == OrderType::Roam && !squadVehicle)
        if (const Ref<Vehicle> vehicle = order->source->GetAvailableRoamingVehicle())
            ReceiveSquadVehicle(*vehicle);
    // Each member takes one off the priority, so five soldiers lower it by 5 and the order is less
    // likely to come out highest for the next squad.
    ModifyOrderPriority(-static_cast<int>(members.size()));
}

void Squad::ModifyOrderPriority(int modifier)
{
    if (order)
        order->ModifyPriority(*this, modifier);
}

void Squad::DropOrder()
{
    if (order)
    {
        // The bots and the order itself are told while the order is still held, so it is emptied
        // last.
        for (const Ref<AiActorController>& bot : aiMembers)
            bot->CancelOrder(*order);
        order->ResetPriorityModifier(*this);
    }
    order = {};
}

void Squad::RequestNewOrder()
{
    // A listener that returns true has settled the matter, and nothing is chosen here.
    if (gameEvents.onSquadRequestNewOrder.Invoke(*this))
        return;
    if (!autoAssignNewOrders)
        return DropOrder();
    if (order)
        order->ResetPriorityModifier(*this); // or it would be judged worse than all others
    const Ref<Order> next = OrderManager::GetHighestPriorityOrderForExistingSquad(*this);
    // The last resort may be empty too. AssignOrder accepts that and leaves the squad without an
    // order.
    AssignOrder(next ? next : FindLastResort());
    // This comes after the order, because a roaming order may already have brought a vehicle in
    // AssignOrder.
    if (!squadVehicle)
        FindSquadVehicle();
}

/// Who has lost every place takes the nearest one back. Whoever flies and has nothing to do stays near one of
/// his own, or he'd drift away.
Ref<Order> Squad::FindLastResort() const
{
    const Vector3 place = leader->actor->Position();
    // Teams are 0 and 1, so 1 - team is the other side.
    if (const Ref<SpawnPoint> lost = ActorManager::ClosestSpawnPointOwnedBy(place, 1 - team))
        return OrderManager::Make(OrderType::Attack, lost, lost, true);
    const Ref<SpawnPoint> own = squadVehicle && squadVehicle->IsAircraft()
                                    ? ActorManager::ClosestSpawnPointOwnedBy(place, team)
                                    : Ref<SpawnPoint>();
    return own ? Ref<Order>(OrderManager::Make(OrderType::Defend, own, own, true)) : Ref<Order>();
}

std::string Squad::CurrentOrderString() const
{
    return order ? order->ToString() + (OrderIsDone() ? " DONE" : "") : "No order";
}

void Squad::UpdateOrder()
{
    if (squadVehicle && !squadVehicle->burning && !EveryoneSeatedInSquadVehicle() &&
        !outsideTransportVehicle && !IsEnteringSquadVehicle())
        EnterVehicle(*squadVehicle);
    if (order && !isCarryingOutOrder && ReadyToCarryOutOrder())
        CarryOutOrder();
    // No order counts as done, so an idle squad asks again at each update for as long as it may.
    if (allowRequestNewOrders && OrderIsDone())
        RequestNewOrder();
    if (!order)
        return;
    WatchStandingStill();
    // The watch may have dropped the order or put in one that hasn't been started, and the updates
    // below need one that is under way.
    if (!order || !isCarryingOutOrder)
        return;
    if (order->type == OrderType::Defend)
        UpdateDefense();
    else if (order->type == OrderType::PatrolWaypoints)
        UpdatePatrolWaypoints();
    else if (order->type == OrderType::Roam)
        UpdateRoaming();
}

void Squad::DieOfFailure()
{
    // The loop walks Members(members) and not members itself, so that a death that changes the
    // list can't upset it.
    for (const Ref<ActorController>& member : Members(members))
        member->actor->Damage({}, {.healthDamage = 200,
                                   .balanceDamage = 50,
                                   .isPiercing = true,
                                   .point = member->actor->Position(),
                                   .direction = Vector3::up,
                                   .impactForce = Vector3::up});
}

/// A leader who doesn't get going is sent again, then the squad asks for something else to do.
void Squad::WatchStandingStill()
{
    // The clock runs on only while the leader has no path though the order is under way and
    // unfinished. In any other state it is set back at each update.
    if (!isCarryingOutOrder || !ReadyToCarryOutOrder() || OrderIsDone() || leader->HasPath())
        return leaderStandStillTimeout.Start();
    if (!leaderStandStillTimeout.TrueDone())
        return;
    // The branches go from standing still for a good reason to failure. With two tries, the first
    // two timeouts send the leader off again, and the third kills the squad or asks for a new
    // order. If neither is allowed, one try is given back, so that he is sent again about once per
    // timeout.
    if (order->type == OrderType::Defend && trackingDownPointAttacker)
        BlockSpawnCapture();
    else if (CompletingOrderStandingStill())
        IsGettingNowhere() ? IssueMovement() : leaderStandStillTimeout.Start();
    else if (remainingMovementReissues > 0)
    {
        --remainingMovementReissues;
        IssueMovement();
    }
    else if (aiMembers.front()->modifier.dieOnMovementFail)
        DieOfFailure();
    else if (allowRequestNewOrders)
        RequestNewOrder();
    else
        remainingMovementReissues = 1;
}

/// Whoever shares a place with an enemy whom he doesn't see goes and looks for him. A mechanic whose tool
/// meets nothing tries another side.
bool Squad::IsGettingNowhere()
{
    if (order->type == OrderType::Repair)
    {
        const float health = aiMembers.front()->targetRepairVehicle->health;
        // This stores the present health and compares it with that of the last call: 300 after 300
        // means no progress, 320 after 300 does. Because the call changes what it compares with,
        // ask once per timeout.
        return std::exchange(healthUnderRepair, health) == health;
    }
    // A soldier in temporary cover stands still on purpose and isn't sent off.
    const bool isHiding = !aiMembers.empty() && aiMembers.front()->IsInTemporaryCover();
    return order->type == OrderType::Attack && !isHiding && !AnyMemberHasSpottedTarget() && order->target &&
           order->target->IsDisputed();
}

void Squad::CarryOutOrder()
{
    // The flag is still false at this point, so UpdateOrder comes back here until he is on his
    // feet.
    if (leader->actor->fallenOver)
        return; // perhaps high in the air: from there no place can be reached
    // Set before the steps below, since an AssignOrder among them clears it again for the order
    // that it puts in.
    isCarryingOutOrder = true;
    if (order->type == OrderType::PatrolBase)
        SetNotAlert(true, true);
    if (order->type == OrderType::Attack && squadVehicle && squadVehicle->aiType == AiType::Roam)
        ChangeToRoamOrder();
    // The type is read afresh, because the step before may have changed the order.
    if (order->type == OrderType::Roam)
        PopulateRoamingList();
    if (order->type == OrderType::Attack && order->target)
    {
        if (!CanReachSpawnPoint(*order->target))
        {
            // AssignOrder has set lastReachedSpawnPoint to the source, so a squad that hasn't set
            // out yet first leaves its vehicle. One on foot, or one that had already set out,
            // defends the source instead.
            if (squadVehicle && lastReachedSpawnPoint == order->source)
                ExitVehicle();
            else if (order->source)
                AssignOrder(OrderManager::Make(OrderType::Defend, order->source, order->source, true));
            return;
        }
        // Noted on setting out, not on arrival. If the same order is carried out again later, the
        // squad no longer counts as being at its source.
        lastReachedSpawnPoint = order->target;
    }
    IssueMovement();
}

void Squad::IssueMovement()
{
    // Restarted first, so that whatever is tried below gets the full time before the watch steps
    // in.
    leaderStandStillTimeout.Start();
    if (order->type == OrderType::PatrolBase)
        return;
    if (order->type == OrderType::PatrolWaypoints)
    {
        if (order->waypoints.empty()) // a script has made it
            return;
        SetCurrentWaypointToClosest();
        return MoveTo(GetCurrentWaypoint());
    }
    // Roaming needs a vehicle. A squad that has lost its own looks for other work.
    if (order->type == OrderType::Roam)
        return squadVehicle ? RoamToNewTarget() : RequestNewOrder();
    if (order->type == OrderType::Repair)
        return static_cast<void>(DoRepairs());
    // From here on the most exact goal wins: a fixed position, then a living squad, then a spawn
    // point.
    if (order->hasOverrideTargetPosition)
    {
        MoveTo(order->overrideTargetPosition);
        if (order->type == OrderType::Defend)
            MoveToAndDigInToProtect(order->overrideTargetPosition);
        return;
    }
    // An attacker heads for where the enemy leader is now. That place isn't followed, only read
    // again at the next call.
    if (order->targetSquad && !order->targetSquad->disbanded)
        return MoveTo(order->type == OrderType::Attack ? order->targetSquad->leader->actor->Position()
                                                       : order->targetSquad->draggedPosition);
    if (!order->target)
        return; // whomever it hunted is gone
    if (order->type != OrderType::Defend)
        return MoveToSpawnPoint(*order->target);
    // A place under threat is defended by hunting the attacker, and by standing in the way of the
    // capture if there is none to hunt.
    if (order->target->IsSafe())
        DefendSpawn(*order->target);
    else if (!TrackDownAttackerOfSpawn())
        BlockSpawnCapture();
}

bool Squad::OrderIsDone() const
{
    if (!order)
        return true;
    if (outsideTransportVehicle || pickingUpPassengers)
        return false; // until everybody is back
    switch (order->type)
    {
    case OrderType::Attack:
        if (order->targetSquad)
            return order->targetSquad->disbanded;
        // An attack on a bare position has nothing to capture, so it doesn't end by itself. With
        // neither target nor position it is over at once.
        return order->target ? order->target->owner == team : !order->hasOverrideTargetPosition;
    case OrderType::Defend:
        // The time was drawn in AssignOrder, between 10 and 25 seconds, and giving the same order
        // again draws it anew.
        return defenseTimeoutAction.TrueDone();
    case OrderType::Move:
        if (!order->hasOverrideTargetPosition && !order->target)
            return true; // a script has taken its place away
        // Passing through isn't enough: the leader must have stopped, within 10 metres of a
        // position or inside the capture range of a spawn point.
        return !leader->HasPath() && (order->hasOverrideTargetPosition
                                          ? IsNear(order->overrideTargetPosition, WAYPOINT_COMPLETE_RANGE)
                                          : order->target->IsInsideCaptureRange(leader->actor->Position()));
    case OrderType::Roam:
        return !squadVehicle || squadVehicle->dead;
    case OrderType::Repair: {
        const Ref<Vehicle> broken =
            aiMembers.empty() ? Ref<Vehicle>() : aiMembers.front()->targetRepairVehicle;
        // The vehicle is looked at only once the order is under way, or a repair that hasn't begun
        // would count as done for want of one. 95 percent of health is enough.
        return isCarryingOutOrder &&
               (!broken || !broken->GetGameObject().IsActive() || broken->GetHealthRatio() >= 0.95f);
    }
    default:
        // Patrols go on until somebody sees an enemy.
        return AnyMemberHasSpottedTarget();
    }
}

bool Squad::CompletingOrderStandingStill() const
{
    // Tells whether standing still belongs to the order, so that WatchStandingStill doesn't use up
    // its tries on it.
    if (order->type == OrderType::Defend)
        return true;
    if (order->type == OrderType::Repair)
        return !aiMembers.empty() && aiMembers.front()->IsRepairing();
    if (order->type != OrderType::Attack && order->type != OrderType::Move)
        return false;
    if (!aiMembers.empty() && aiMembers.front()->IsInTemporaryCover())
        return true;
    if (order->hasOverrideTargetPosition)
        return IsNear(order->overrideTargetPosition, WAYPOINT_COMPLETE_RANGE);
    const Vector3 place = leader->actor->Position();
    // A target with a capture range of 0 can't be stood in, so being inside its drop range is
    // enough.
    return order->target && order->target->IsInsideTransportDropRange(place) &&
           (order->target->GetCaptureRange() == 0 || order->target->IsInsideCaptureRange(place));
}

void Squad::UpdatePatrolWaypoints()
{
    // A leader who has stopped short of the waypoint isn't moved on here. The watch on standing
    // still sends him again.
    if (order->waypoints.empty() || leader->HasPath() ||
        !IsNear(GetCurrentWaypoint(), WAYPOINT_COMPLETE_RANGE))
        return;
    NextWaypoint();
    MoveTo(GetCurrentWaypoint());
}

void Squad::SetCurrentWaypointToClosest()
{
    const auto distance = [this](const Vector3& point) {
        return Length(ToGround(point - leader->actor->Position()));
    };
    // The order must have waypoints, which IssueMovement checks. Of several at the same distance
    // the first is taken.
    currentWaypoint =
        static_cast<int>(std::ranges::min_element(order->waypoints, {}, distance) - order->waypoints.begin());
    // Whoever already stands at the closest one would otherwise be sent nowhere.
    if (IsNear(GetCurrentWaypoint(), WAYPOINT_COMPLETE_RANGE))
        NextWaypoint();
}

void Squad::NextWaypoint()
{
    // Goes round in a circle: with 4 waypoints, 3 is followed by (3 + 1) % 4 = 0. An empty list
    // would divide by zero.
    currentWaypoint = (currentWaypoint + 1) % static_cast<int>(order->waypoints.size());
}

const Vector3& Squad::GetCurrentWaypoint() const
{
    return order->waypoints.at(currentWaypoint);
}
