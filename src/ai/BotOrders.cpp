/*
 * Ties a bot to his squad and decides how he moves under orders, in combat and under fire.
 * ThinkOfOrders drives it: a leader updates the squad, a fight may then override the movement, and
 * followers finally patrol or close up. Joining, leaving and alarms arrive as separate calls that
 * change the squad reference and alert flags it works with. That reference can become empty
 * between two steps, so it is tested again after updates and waits.
 */
#include "ai/AiActorController.h"
#include "ai/CoverManager.h"
#include "ai/CoverPoint.h"
#include "ai/Order.h"
#include "core/ActorManager.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/scene/Routine.h"
#include "modes/SpawnPoint.h"
#include "weapons/Weapon.h"

bool AiActorController::IsOnPlayerSquad()
{
    return squad && squad->HasPlayerLeader();
}

void AiActorController::OnAssignedToSquad(Squad& newSquad)
{
    // The first member counts as leader, so the squad must already have members when this is
    // called.
    squad = newSquad;
    isSquadLeader = newSquad.members.front() == Ref<ActorController>(*this);
    if (isSquadLeader)
        actor->EmoteRegroup();
    else
    {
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
    // A path that belongs to an overriding movement survives the change of squad.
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

bool AiActorController::IsFollowing()
{
    if (!squad || isSquadLeader || !squad->shouldFollow || actor->IsSeated())
        return false;
    // A defender who has cover keeps it instead of walking after his leader.
    if (cover && squad->order && squad->order->type == OrderType::Defend)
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
    isSprinting = ShouldSprint();
    if (!squad)
        return;
    if (isSquadLeader)
    {
        // StrafeTarget replaced the leader's path; once that detour is over and no other path is
        // pending, the squad's last segment is issued again.
        if (combatMovementHasOverridenLeaderPath && !hasPath && !calculatingPath)
        {
            combatMovementHasOverridenLeaderPath = false;
            squad->ReissueLastMoveSegment();
        }
        squad->Update();
        // OnDroppedFromSquad empties the reference, so it is tested again before the steps below
        // use it.
        if (!squad)
            return;
    }
    if (!actor->IsSeated() && AllowCombatOverrideMovement())
        MoveInCombat();
    if (isSquadLeader)
        return;
    // A patrol gets a new goal only when the last path has ended. For following, the counter rises
    // only while the tests before it hold: 1, 2 and 3 fail, the fourth call passes, and
    // GotoFollowPoint sets it back to 0.
    if (squad->order && squad->order->type == OrderType::PatrolBase)
    {
        if (!hasPath)
            Goto(squad->order->source->RandomPatrolPosition());
    }
    else if (cachedIsFollowing && !actor->parachuteDeployed && ++gotoFollowPointIterationCooldown > 3 &&
             gotoFollowPointCooldown.TrueDone())
        GotoFollowPoint();
}

void AiActorController::MoveInCombat()
{
    // Needs a squad, which ThinkOfOrders has checked. Close quarters call for cover, against the
    // seen target first and the direction of fire second; elsewhere he strafes, and not again
    // until the last strafe has run out.
    if (isInCqcZone && squad->AllowTakeTemporaryCover())
    {
        if (HasSpottedTarget())
            FindCoverTowards(target->CenterPosition() - actor->CenterPosition());
        else if (IsTakingFire())
            FindCoverTowards(takingFireDirection);
    }
    else if (HasSpottedTarget() && strafeAction.TrueDone() && targetDistance < 30)
        StrafeTarget();
}

void AiActorController::StrafeTarget()
{
    Vector3 way = Normalize(ToGround(target->Position() - actor->Position()));
    Vector3 side(-way.z, 0, way.x);
    const bool hasWay =
        hasPath && waypoint + 1 < static_cast<int>(vectorPath.size()) && Random::Value() < 0.5f;
    // With a path, half the time he picks the side on which the next waypoint lies; otherwise
    // chance decides.
    if (hasWay ? Dot(side, vectorPath[waypoint + 1] - actor->Position()) < 0 : Random::Value() < 0.5f)
        side = -side;
    // Nearer than 10 m he backs off instead of closing in. With the target 8 m ahead along z, way
    // becomes (0, 0, -1), so the goal lies 2 m sideways and 1 m back.
    if (targetDistance < 10)
        way = -way;
    strafeAction.StartLifetime(Random::Range(1.4f, 3));
    Goto(actor->Position() + side * 2 + way);
    if (isSquadLeader)
        combatMovementHasOverridenLeaderPath = true;
}

void AiActorController::SetAlert()
{
    isAlert = true;
    forceUnalertMovementSpeed = slowTargetDetection = false;
    // A nonzero id means an alarm is already under way, so several hits in a row start one
    // AlertSquad.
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
    // Cleared so that a later SetAlert can start another alarm. He may have lost his squad during
    // the wait, hence the test below.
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
        // Looks back along the direction of the hit, to a spot ten metres before the point struck.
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
    // Must come before FleeFrom: OnPath would otherwise add the claimed cover point to the end of
    // the escape path.
    LeaveCover();
    LookDirection(actor->Position() - position);
    FleeFrom(position);
    fleeAndDiveAction.StartLifetime(diveTime + Random::Range(-0.3f, 0.3f));
    diveRange = range;
    fleeFromPosition = position;
}
