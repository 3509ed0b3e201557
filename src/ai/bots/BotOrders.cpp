/*
 * Connects the bot with his squad and decides what he does next. ThinkOfOrders is the hub: it
 * settles sprinting, lets a leader run the squad through LeadSquad, lets combat override the
 * movement through MoveInCombat, and then patrols or keeps a follower near the others with
 * StayWithSquad. The remaining methods react to events such as joining or leaving a squad, being
 * hit, or having to flee, and leave flags and timers behind that the next round of thinking reads.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/ways/CoverManager.h"
#include "ai/ways/CoverPoint.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/scene/Routine.h"
#include "places/SpawnPoint.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

bool AiActorController::IsOnPlayerSquad()
{
    return squad && squad->HasPlayerLeader();
}

void AiActorController::OnAssignedToSquad(Squad& newSquad)
{
    squad = newSquad;
    // The first member is the leader, so the list has to be filled before this is called.
    isSquadLeader = newSquad.members.front() == Ref<ActorController>(*this);
    if (isSquadLeader)
        actor->EmoteRegroup();
    else
    {
        // While the timer runs, his gaze is held on something else, such as the shooter in
        // ReceivedDamage.
        if (lookAroundDisabledAction.TrueDone())
            LookAt(newSquad.leader->actor->CenterPosition());
        actor->EmoteHail();
    }
    if (newSquad.HasPlayerLeader())
        actor->OnJoinPlayerSquad();
}

void AiActorController::OnDroppedFromSquad()
{
    isSquadLeader = false;
    squad = {};
    actor->OnDroppedFromSquad();
}

void AiActorController::ChangeToSquad(Squad& newSquad)
{
    if (squad)
        squad->DropMember(*this);
    LeaveCover();
    // He keeps a vehicle that the new squad has claimed or that nobody has, and gives up one that
    // belongs to another squad.
    if (IsEnteringVehicle() && targetVehicle->claimedBySquad &&
        targetVehicle->claimingSquad != Ref<Squad>(newSquad))
        LeaveVehicle();
    if (hasPath && !isDefaultMovementOverridden)
        DropPath();
    newSquad.AddMember(*this);
}

void AiActorController::CreateRougeSquad()
{
    if (squad)
        squad->SplitSquad({Ref<ActorController>(*this)});
    moveTimeoutAction.Start();
}

void AiActorController::CancelOrder(const Order& order)
{
    if (order.type == OrderType::Defend && targetVehicle && targetVehicle->isTurret)
        LeaveVehicle();
}

bool AiActorController::IsFollowing()
{
    // Without a squad the cast gives false; with one, this line is reached only when he follows in
    // a vehicle, and it gives true.
    if (!squad || IsFollowingInVehicle())
        return static_cast<bool>(squad);
    if (isSquadLeader || !squad->shouldFollow || isSeated || squad->outsideTransportVehicle ||
        IsEnteringVehicle() || (cover && squad->order && squad->order->type == OrderType::Defend))
        return false;
    return strafeAction.TrueDone() && !IsMeleeCharging() && !isFleeing && !IsInTemporaryCover();
}

bool AiActorController::AllowCombatOverrideMovement()
{
    return !actor->IsSwimming() && actor->activeWeapon && !actor->activeWeapon->IsMeleeWeapon() &&
           HasTarget() && MayEngage();
}

void AiActorController::ThinkOfOrders()
{
    constexpr float movedAway = 4; // metres
    isSprinting = ShouldSprint();
    aboutToEnterCaptureZoneAttack = false;
    // If the vehicle has moved more than 4 metres from the end of his path, he needs a new one.
    // That is beyond the 2 metres within which Goto ignores a new destination.
    if (IsEnteringVehicle() && hasPath && !IsInTemporaryCover() &&
        Length(ToGround(targetVehicle->GetTransform().GetPosition() - vectorPath.back())) > movedAway)
        GotoTargetVehicle(false);
    if (!squad)
        return;
    if (isSquadLeader)
        LeadSquad();
    // LeadSquad runs squad->Update(), and neither it nor this method counts on squad still being
    // set afterwards.
    if (!squad)
        return;
    if (!isSeated && AllowCombatOverrideMovement())
        MoveInCombat();
    const Ref<Order>& order = squad->order;
    // On patrol the leader and the others each pick their own place, so nobody follows.
    if (order && order->type == OrderType::PatrolBase)
    {
        if (!hasPath)
            Goto(order->source->RandomPatrolPosition());
    }
    else if (!isSquadLeader)
        StayWithSquad();
    if (IsRepairing() && actor->activeWeapon && !actor->activeWeapon->CanRepair())
        SwitchToRepairWeapon();
    // This comes last, to ask again for a way to the vehicle if nothing above has left him with a
    // path.
    if (IsEnteringVehicle() && !hasPath)
        GotoTargetVehicle(false);
}

void AiActorController::LeadSquad()
{
    // A strafing step has replaced the squad's path; once it is walked, the squad's last leg is
    // issued again.
    if (combatMovementHasOverridenLeaderPath && !hasPath && !calculatingPath)
    {
        combatMovementHasOverridenLeaderPath = false;
        squad->ReissueLastMoveSegment();
    }
    squad->Update();
    if (!squad || !squad->order || squad->order->type != OrderType::Attack || !squad->order->target)
        return;
    const SpawnPoint& point = *squad->order->target;
    const float distance = Distance(actor->Position(), point.GetTransform().GetPosition()),
                range = point.GetCaptureRange();
    // For a range of 30 metres this holds between 30 and 60 metres. HaltForWeapon reads it and
    // doesn't stop him so close to the zone.
    aboutToEnterCaptureZoneAttack = distance > range && distance < 2 * range;
}

void AiActorController::StayWithSquad()
{
    if (cachedIsFollowing)
    {
        // He asks for a new place at the fourth call at the earliest, and only when the cooldown
        // is over too. Under a parachute the count stands still; GotoFollowPoint sets it back to
        // 0.
        if (!actor->parachuteDeployed && ++gotoFollowPointIterationCooldown > 3 &&
            gotoFollowPointCooldown.TrueDone())
            GotoFollowPoint();
    }
    else if (!hasPath && squad->outsideTransportVehicle && !squad->pickingUpPassengers && squad->order)
        Goto(squad->order->target->RandomPositionInCaptureZone());
    else if (isSeated && squad->HasPlayerLeader() && actor->seat->vehicle != squad->squadVehicle &&
             !actor->seat->vehicle->playerIsInside)
        LeaveVehicle();
}

void AiActorController::MoveInCombat()
{
    if (isInCqcZone && squad->AllowTakeTemporaryCover())
    {
        if (HasSpottedTarget())
            FindTemporaryCoverTowardsPosition(target->CenterPosition());
        else if (IsTakingFire())
            FindTemporaryCoverTowardsDirection(takingFireDirection);
    }
    else if (HasSpottedTarget() && strafeAction.TrueDone() && targetDistance < 30)
        StrafeTarget();
}

void AiActorController::StrafeTarget()
{
    Vector3 way = Normalize(ToGround(target->Position() - actor->Position()));
    // This is the way turned by a right angle on the ground: a target towards (0, 0, 1) gives the
    // side (-1, 0, 0).
    Vector3 side(-way.z, 0, way.x);
    const bool hasWay =
        hasPath && waypoint + 1 < static_cast<int>(vectorPath.size()) && Random::Value() < 0.5f;
    // Half of the time he takes the side on which his path continues, otherwise a random one, so
    // with a path ahead he ends up on its side in about three of four cases.
    if (hasWay ? Dot(side, vectorPath[waypoint + 1] - actor->Position()) < 0 : Random::Value() < 0.5f)
        side = -side;
    // Closer than 10 metres he steps 2 metres aside and 1 back, otherwise 2 aside and 1 forward.
    if (targetDistance < 10)
        way = -way;
    strafeAction.StartLifetime(Random::Range(1.4f, 3));
    Goto(actor->Position() + side * 2 + way);
    // This has to follow Goto, which clears the flag; set before the call, it would be lost and
    // LeadSquad wouldn't resume the squad's path.
    if (isSquadLeader)
        combatMovementHasOverridenLeaderPath = true;
}

void AiActorController::SetAlert()
{
    isAlert = true;
    forceUnalertMovementSpeed = slowTargetDetection = false;
    // An id of 0 means that no warning is under way, so repeated alarms don't start several
    // routines.
    if (squad && !squad->isAlert && alertSquadCoroutine.id == 0)
        alertSquadCoroutine = StartRoutine(AlertSquad());
}

void AiActorController::SetNotAlert(bool limitSpeed)
{
    isAlert = false;
    forceUnalertMovementSpeed = limitSpeed;
}

Routine AiActorController::AlertSquad()
{
    co_await Seconds(PARAMETERS.ALERT_SQUAD_TIME);
    // The handle is emptied so that SetAlert can start another warning later. The squad is looked
    // up only now, after the wait, so the warning goes to the squad he belongs to at this moment.
    alertSquadCoroutine = {};
    if (squad)
        squad->SetAlert(true);
}

void AiActorController::MarkTakingFireFrom(const Vector3& direction)
{
    takingFireDirection = direction;
    takingFireAction.Start();
}

void AiActorController::ReceivedDamage(bool friendlyFire, float damage, float balanceDamage,
                                       const Vector3& point, const Vector3& direction, const Vector3&)
{
    if (!HasSpottedTarget())
    {
        // He looks at a point 10 metres back along the shot, and the timer keeps ThinkOfScan from
        // turning his eyes away at once.
        LookAt(point - direction * 10);
        lookAroundDisabledAction.StartLifetime(1);
    }
    else if (damage > 20 || balanceDamage > 20)
        StartAcquireTargetAimPenaltyAction(0.4f);
    if (!friendlyFire)
        SetAlert();
}

void AiActorController::FleeAndDiveFrom(const Vector3& position, float diveTime, float range)
{
    if (actor->IsSeated())
        return;
    isFleeing = true;
    LeaveCover();
    LookDirection(actor->Position() - position);
    FleeFrom(position);
    // The random 0.3 either way keeps bots who flee from the same thing from diving in step.
    fleeAndDiveAction.StartLifetime(diveTime + Random::Range(-0.3f, 0.3f));
    diveRange = range;
    fleeFromPosition = position;
}

/// On foot, and straight at him: perhaps he wants a lift.
bool AiActorController::PlayerIsApproaching() const
{
    constexpr float farthest = 30; // metres
    const Ref<Actor>& player = ActorManager::instance->player;
    if (!player || player->dead || player->fallenOver || player->IsSeated() || player->team != actor->team)
        return false;
    const Vector3 way = actor->Position() - player->Position(), ahead = Normalize(way);
    // The player must look within about 26 degrees of the bot and move within about 46 degrees of
    // the straight line to him.
    return Dot(ahead, player->controller->FacingDirection()) > 0.9f &&
           Dot(ahead, Normalize(player->Velocity())) > 0.7f && Length(way) < farthest;
}
