/*
 * Takes a squad through the life of an order: assigning it, setting out, noticing that it is done
 * or stuck, and asking for the next. UpdateOrder drives this, and the order may change inside the
 * calls it makes. Movement is chosen in IssueMovement, both at the start and when a stalled leader
 * is sent again. Defence has a small state of its own, moving between holding cover, blocking the
 * capture zone and hunting an attacker, which two flags record.
 */
#include "ai/AiActorController.h"
#include "ai/CoverPoint.h"
#include "ai/Order.h"
#include "ai/OrderManager.h"
#include "ai/PathfindingManager.h"
#include "ai/Squad.h"
#include "core/ActorManager.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "modes/CapturePoint.h"
#include "scripting/CalderscriptManager.h"

#include <algorithm>

namespace
{
constexpr float WAYPOINT_COMPLETE_RANGE = 10; // metres
}

bool Squad::IsNear(const Vector3& point, float range) const
{
    // The leader's position stands for the whole squad. A distance equal to the range doesn't
    // count as near.
    return Length(ToGround(point - leader->actor->Position())) < range;
}

void Squad::AssignOrder(const Ref<Order>& newOrder)
{
    // Comes first, so that the old order gets its priority back before the pointer to it is
    // overwritten.
    DropOrder();
    order = newOrder;
    // A new order waits for the next UpdateOrder to be begun, while no order leaves nothing to
    // begin.
    isCarryingOutOrder = !order;
    CalderscriptManager::events.onSquadAssignedNewOrder.Invoke(*this, order);
    leaderStandStillTimeout.Start();
    if (!order)
        return;
    if (order->source)
        lastReachedSpawnPoint = order->source;
    remainingMovementReissues = 2;
    // The random length keeps squads that began to defend together from finishing together.
    if (order->type == OrderType::Defend)
        defenseTimeoutAction.StartLifetime(Random::Range(10, 25));
    // A squad of 6 lowers the order's priority by 6, which makes it less attractive to others
    // until DropOrder resets it.
    order->ModifyPriority(*this, -static_cast<int>(members.size()));
}

void Squad::DropOrder()
{
    if (order)
        order->ResetPriorityModifier(*this);
    order = {};
}

void Squad::RequestNewOrder()
{
    // A script that answers the request itself ends it here, and the squad's current order isn't
    // touched.
    if (CalderscriptManager::events.onSquadRequestNewOrder.Invoke(*this))
        return;
    DropOrder();
    if (autoAssignNewOrders)
        AssignOrder(OrderManager::GetHighestPriorityOrderForExistingSquad(*this));
}

bool Squad::CanReachSpawnPoint(const SpawnPoint& spawn) const
{
    return PathfindingManager::IsReachable(leader->actor->Position(), spawn.closestInfantryNavmeshArea);
}

void Squad::UpdateOrder()
{
    if (order && !isCarryingOutOrder)
        CarryOutOrder();
    if (allowRequestNewOrders && OrderIsDone())
        RequestNewOrder();
    // Tested here and again below, because both the request above and WatchStandingStill can leave
    // the squad without an order.
    if (!order)
        return;
    WatchStandingStill();
    if (!order)
        return;
    if (order->type == OrderType::Defend && isCarryingOutOrder)
        UpdateDefense();
    else if (order->type == OrderType::PatrolWaypoints && !order->waypoints.empty() && !leader->HasPath() &&
             IsNear(order->waypoints[currentWaypoint], WAYPOINT_COMPLETE_RANGE))
    {
        // Wraps around: with 3 waypoints, index 2 is followed by 0, so a patrol goes in circles.
        currentWaypoint = (currentWaypoint + 1) % static_cast<int>(order->waypoints.size());
        MoveTo(order->waypoints[currentWaypoint]);
    }
}

/// A leader who doesn't get going is sent again, then the squad asks for something else to do.
void Squad::WatchStandingStill()
{
    // Restarting the timer here means that it measures one unbroken stretch of standing still.
    if (!isCarryingOutOrder || OrderIsDone() || leader->HasPath())
        return leaderStandStillTimeout.Start();
    if (!leaderStandStillTimeout.TrueDone())
        return;
    // Hunters fall back to the capture zone, and a leader who stands where he should is left
    // alone. Otherwise the count goes down even when the test fails: 2 and 1 send him again, 0
    // moves on to the last resorts. The damage runs over a copy of the members, since a death
    // removes its member from the squad. Where no request is allowed, the count of 1 grants
    // another try after the next timeout.
    if (order->type == OrderType::Defend && trackingDownPointAttacker)
        BlockSpawnCapture();
    else if (CompletingOrderStandingStill())
        leaderStandStillTimeout.Start();
    else if (remainingMovementReissues-- > 0)
        IssueMovement();
    else if (aiMembers.front()->modifier.dieOnMovementFail)
        for (const Ref<ActorController>& member : Members(members))
            member->actor->Damage({}, {.healthDamage = 200,
                                       .balanceDamage = 50,
                                       .isPiercing = true,
                                       .point = member->actor->Position(),
                                       .direction = {0, 1, 0},
                                       .impactForce = {0, 1, 0}});
    else if (allowRequestNewOrders)
        RequestNewOrder();
    else
        remainingMovementReissues = 1;
}

void Squad::CarryOutOrder()
{
    // isCarryingOutOrder is still false, so the next update tries again.
    if (leader->actor->parachuteDeployed || leader->actor->fallenOver)
        return; // from up there no place can be reached
    // Must be set before the AssignOrder below, which puts it back to false for the order that
    // replaces this one.
    isCarryingOutOrder = true;
    if (order->type == OrderType::PatrolBase)
        SetNotAlert(true, true);
    if (order->type == OrderType::Attack)
    {
        // A target that can't be walked to turns the attack into a defence of the place the squad
        // came from. Without a source it keeps its order and stays put for now.
        if (!CanReachSpawnPoint(*order->target))
        {
            if (order->source)
                AssignOrder(OrderManager::Make(OrderType::Defend, order->source, order->source, true));
            return;
        }
        lastReachedSpawnPoint = order->target;
    }
    IssueMovement();
}

void Squad::IssueMovement()
{
    leaderStandStillTimeout.Start();
    // A fixed position goes before a squad to follow, and that before the spawn point of the
    // order's type.
    if (order->hasOverrideTargetPosition)
        return MoveTo(order->overrideTargetPosition);
    // A disbanded squad is no longer followed, and the type decides instead.
    if (order->targetSquad && !order->targetSquad->disbanded)
        return MoveTo(order->targetSquad->draggedPosition);
    switch (order->type)
    {
    case OrderType::Attack:
    case OrderType::Move:
        return MoveToSpawnPoint(*order->target);
    case OrderType::Defend:
        if (order->target->IsSafe())
            DefendSpawn(*order->target);
        else if (!TrackDownAttackerOfSpawn())
            BlockSpawnCapture();
        return;
    case OrderType::PatrolWaypoints:
        if (!order->waypoints.empty())
            MoveTo(order->waypoints.at(currentWaypoint));
        return;
    default:
        return;
    }
}

bool Squad::OrderIsDone() const
{
    if (!order)
        return true;
    switch (order->type)
    {
    case OrderType::Attack:
        // Attacking a squad ends when it disbands, attacking a point when this team owns it.
        return order->targetSquad ? order->targetSquad->disbanded : order->target->owner == team;
    case OrderType::Defend:
        return defenseTimeoutAction.TrueDone();
    case OrderType::Move:
        // Passing through isn't enough: the leader must have come to the end of his path as well.
        return !leader->HasPath() && (order->hasOverrideTargetPosition
                                          ? IsNear(order->overrideTargetPosition, WAYPOINT_COMPLETE_RANGE)
                                          : order->target->IsInsideCaptureRange(leader->actor->Position()));
    case OrderType::Repair:
    case OrderType::Roam:
        return true; // nothing to mend or to drive
    default:
        // The remaining types end as soon as somebody has spotted an enemy.
        return AnyMemberHasSpottedTarget();
    }
}

bool Squad::CompletingOrderStandingStill() const
{
    // Defenders are meant to stand, so their timer just starts over.
    if (order->type == OrderType::Defend)
        return true;
    if (order->type != OrderType::Attack && order->type != OrderType::Move)
        return false;
    if (!aiMembers.empty() && aiMembers.front()->IsInTemporaryCover())
        return true;
    return order->hasOverrideTargetPosition ? IsNear(order->overrideTargetPosition, WAYPOINT_COMPLETE_RANGE)
                                            : order->target->IsInsideCaptureRange(leader->actor->Position());
}

void Squad::UpdateDefense()
{
    const bool isSafe = order->target->IsSafe();
    // Under threat the defence can't run out: 4 left is raised to 10, while 15 left stays as it
    // is.
    if (defenseTimeoutAction.Remaining() < 10 && (!isSafe || AnyMemberHasSpottedTarget()))
        defenseTimeoutAction.StartLifetime(10);
    // A point that becomes safe during a hunt takes two updates to settle. The first ends the hunt
    // and blocks the zone, the second sends the bots into cover.
    if (isSafe && trackingDownPointAttacker)
        BlockSpawnCapture();
    else if (!isSafe && (trackingDownPointAttacker || !blockingDefenderPointCapture ||
                         blockSpawnCaptureAction.TrueDone()))
    {
        if (!TrackDownAttackerOfSpawn())
            BlockSpawnCapture();
    }
    else if (isSafe && blockingDefenderPointCapture)
        DefendSpawn(*order->target);
}

/// Everybody to a place from which the point can be held.
void Squad::DefendSpawn(SpawnPoint& spawn)
{
    blockingDefenderPointCapture = trackingDownPointAttacker = false;
    leader->actor->EmoteHalt();
    // Moves on through the list for all bots together, so no point is handed out twice. With A
    // taken and B and C free, the first bot gets B, the second C, and the third looks for cover
    // himself or else goes to a patrol position.
    auto free = spawn.sortedCoverPoints.begin();
    for (const Ref<AiActorController>& bot : aiMembers)
    {
        bot->LeaveCover();
        free = std::find_if(free, spawn.sortedCoverPoints.end(),
                            [](const Ref<CoverPoint>& point) { return !point->taken; });
        if (free != spawn.sortedCoverPoints.end())
            bot->EnterCover(**free++);
        else if (!bot->FindCover())
            bot->Goto(spawn.RandomPatrolPosition());
    }
}

void Squad::BlockSpawnCapture()
{
    blockingDefenderPointCapture = true;
    trackingDownPointAttacker = false;
    // While this runs and the point stays unsafe, UpdateDefense doesn't send the bots to new
    // places.
    blockSpawnCaptureAction.Start();
    leader->actor->EmoteRegroup();
    for (const Ref<AiActorController>& bot : aiMembers)
    {
        bot->LeaveCover();
        bot->Goto(order->target->RandomPositionInCaptureZone());
    }
}

bool Squad::TrackDownAttackerOfSpawn()
{
    const auto* const point = dynamic_cast<const CapturePoint*>(&*order->target);
    // Only a capture point keeps a list of attackers.
    if (!point)
        return false;
    for (const Ref<Actor>& attacker : point->highPriorityTargets)
        if (attacker && !attacker->dead && attacker->IsHighlighted() && attacker->IsHighPriorityTarget())
        {
            MoveTo(attacker->Position());
            // With the hunt flagged, UpdateDefense comes back here at each update and follows the
            // attacker as he moves.
            trackingDownPointAttacker = blockingDefenderPointCapture = true;
            return true;
        }
    return false;
}
