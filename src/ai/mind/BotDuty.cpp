/*
 * Settles where a bot belongs when no fight claims him: with his leader, at the place of his order
 * or where the player sent the squad. Think keeps him after a vehicle that moves and lets a leader
 * run his squad, while ThinkOfPlace sends out the members and sets them going again if their way
 * is lost. ThinkOfPlace and its helpers use the squad without asking, so he must be in one. The
 * controller's functions below keep up his membership and tell whether he is following.
 */
#include "ai/mind/BotDuty.h"

#include "ai/squads/Order.h"
#include "ai/ways/CoverPoint.h"
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "places/SpawnPoint.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

void BotDuty::Think()
{
    isAboutToAttackPoint = false;
    FollowTargetVehicle();
    if (bot.squad && bot.isSquadLeader)
        LeadSquad();
}

/// It may have been driven away.
void BotDuty::FollowTargetVehicle()
{
    constexpr float movedAway = 4; // metres
    // Compares the vehicle with the end of his path, not with himself, so he looks for a new way
    // only if the old one would miss it.
    if (bot.IsEnteringVehicle() && bot.HasPath() && !bot.IsInTemporaryCover() &&
        Length(ToGround(bot.targetVehicle->GetTransform().GetPosition() - bot.GetLastWaypoint())) > movedAway)
        bot.GotoTargetVehicle(false);
}

void BotDuty::LeadSquad()
{
    // A fight took the leader off his route. Only when no path is left or being looked for does he
    // take up the squad's last move again, or he would cut short what the fight has him do.
    if (bot.combatMovementHasOverriddenLeaderPath && !bot.HasPath() && !bot.IsCalculatingPath())
    {
        bot.combatMovementHasOverriddenLeaderPath = false;
        bot.squad->ReissueLastMoveSegment();
    }
    bot.squad->Update();
    // Fetched anew, as neither the squad nor its order need be the same after the update.
    const Ref<Squad>& squad = bot.squad;
    if (!squad || !squad->order || squad->order->type != OrderType::Attack || !squad->order->target)
        return;
    const SpawnPoint& point = *squad->order->target;
    const float distance = Distance(bot.actor->Position(), point.GetTransform().GetPosition()),
                range = point.GetCaptureRange();
    // True only in the ring around the point: with a capture range of 20, from 20 to 40 metres
    // away.
    isAboutToAttackPoint = distance > range && distance < 2 * range;
}

void BotDuty::ThinkOfPlace()
{
    const Ref<Order>& order = bot.squad->order;
    // Tested before the patrol, so a swimmer is first sent back to the place of his order,
    // whatever its type.
    if (order && order->target && bot.actor->IsSwimming() && !bot.isSeated && !bot.IsEnteringVehicle() &&
        !bot.cachedIsFollowing && !bot.HasPath() && !bot.IsCalculatingPath())
        bot.Goto(order->target->RandomPositionInCaptureZone()); // an explosion or a river took him from there
    else if (order && order->type == OrderType::PatrolBase)
    {
        if (!bot.HasPath())
            bot.Goto(order->source->RandomPatrolPosition());
    }
    else if (!bot.isSquadLeader)
        StayWithSquad();
    if (bot.IsRepairing() && bot.actor->activeWeapon && !bot.actor->activeWeapon->CanRepair())
        bot.SwitchToRepairWeapon();
    // He still has a vehicle to reach but no way to it, so he asks for one again.
    if (bot.IsEnteringVehicle() && !bot.HasPath())
        bot.GotoTargetVehicle(false);
}

void BotDuty::StayWithSquad()
{
    Squad& squad = *bot.squad;
    const Ref<Seat>& seat = bot.actor->seat;
    if (bot.cachedIsFollowing && squad.shouldFollow) // he may have been sent away since this frame began
    {
        // The count goes up only once the parachute is gone, and the cooldown is asked only from
        // the fourth time on. Both must allow it, which spares a new search for a path on each
        // call.
        if (!bot.actor->parachuteDeployed && ++ticksSinceGoto > 3 && gotoFollowPointCooldown.TrueDone())
            GotoFollowPoint();
    }
    else if (!bot.HasPath() && squad.outsideTransportVehicle && !squad.pickingUpPassengers && squad.order &&
             squad.order->target)
        bot.Goto(squad.order->target->RandomPositionInCaptureZone());
    else if (bot.isSeated && squad.HasPlayerLeader() && !squad.MayStayIn(*seat->vehicle))
        bot.LeaveVehicle();
    else if (HasStrayed() && goOnCooldown.TrueDone())
    {
        goOnCooldown.Start();
        bot.LeaveCover();
        GoWhereSent();
    }
}

/// Whoever was still getting in when the player sent the squad away drives there now.
void BotDuty::StartSeated()
{
    const Ref<Squad>& squad = bot.squad;
    if (bot.isDriver && !GetVehicle().isTurret && squad && squad->HasPlayerLeader() && !squad->shouldFollow &&
        squad->sentTo)
        GoWhereSent();
}

void BotDuty::GoWhereSent()
{
    constexpr float between = 75; // degrees
    // Members are spread by their index: 0, 75, 150 degrees and so on. The sixth comes to 375,
    // which is 15, so he falls between the first two and not on one of them.
    bot.squad->SendMember(bot, between * static_cast<float>(bot.squadMemberIndex));
}

/// A fight has held him up on his way to where the player has sent him.
bool BotDuty::HasStrayed() const
{
    constexpr float range = 12; // metres
    const Squad& squad = *bot.squad;
    // Anything here that still moves or holds him rules it out, so he isn't called away from a
    // fight, from cover or from a path he has.
    return squad.sentTo && squad.HasPlayerLeader() && !squad.shouldFollow && !bot.isSeated &&
           !bot.HasPath() && !bot.IsCalculatingPath() && !bot.IsEnteringVehicle() &&
           !bot.HasSpottedTarget() && !bot.IsInTemporaryCover() && !bot.IsStayingInCover() &&
           !bot.IsFleeing() && !bot.IsBarred(false) &&
           Length(ToGround(*squad.sentTo - bot.actor->Position())) > range; // it may be a roof
}

void BotDuty::GotoFollowPoint()
{
    ticksSinceGoto = 0;
    gotoFollowPointCooldown.StartLifetime(0.4f);
    const Squad& squad = *bot.squad;
    const Actor& actor = *bot.actor;
    const bool isInVehicle = bot.IsFollowingInVehicle();
    // A driver who is close enough stops instead of pushing up to the leader's vehicle.
    if (isInVehicle && squad.IsInVehicleFollowerRange(*actor.seat->vehicle))
        return bot.CancelPath();
    const Vector3 place =
        isInVehicle ? squad.GetVehicleFollowerPosition(*actor.seat->vehicle) : squad.GetFollowerPosition(bot);
    // Within 3 metres he stays, or each small step of the leader would set him off.
    if (actor.IsOnLadder() || Length(place - actor.Position()) < 3)
        return;
    // His last path already ended at this place, and he stands nearly below or above it, for
    // instance under a leader on a roof 6 metres up. He tries again, but then waits 4 seconds
    // instead of 0.4.
    if (!bot.HasPath() && !bot.IsCalculatingPath() && Distance(place, bot.PathEndPoint()) < 1 &&
        Length(ToGround(place - actor.Position())) < 5)
        gotoFollowPointCooldown.StartLifetime(4); // no way has led up to them
    // The check runs when the path has been found, so it reads his state at that time. Unless he
    // is seated, it turns down a path that is empty, ends under water or crowds the player. Behind
    // a swimming leader no such check is set here, as the way may well have to end in water.
    if (!squad.leader->actor->IsSwimming())
        bot.SetGotoVerifyPathDelegate([this](const Path& path) {
            return bot.isSeated ||
                   (!path.nodes.empty() && path.nodes.back().GetTag() != PathfindingManager::UNDERWATER_TAG &&
                    !CrowdsPlayer(path.points.back()));
        });
    bot.GotoCheckCachedTargetNode(place);
}

/// Whoever stands beside him already had better stay than go there.
bool BotDuty::CrowdsPlayer(const Vector3& place) const
{
    constexpr float room = 1.4f, beside = 2; // metres
    if (!bot.IsOnPlayerSquad())
        return false; // scripts may have taken him out of it while he was looking for a way
    const Vector3 player = bot.squad->leader->actor->Position();
    return Distance(player, place) < room && Distance(player, bot.actor->Position()) < beside;
}

Ref<SpawnPoint> AiActorController::SelectedSpawnPoint()
{
    // Three times in ten any point of his team will do, otherwise it is one at the front.
    return Random::Value() < 0.3f ? ActorManager::RandomSpawnPointForTeam(actor->team)
                                  : ActorManager::RandomFrontlineSpawnPointForTeam(actor->team);
}

bool AiActorController::IsOnPlayerSquad()
{
    return squad && squad->HasPlayerLeader();
}

void AiActorController::OnAssignedToSquad(Squad& newSquad)
{
    squad = newSquad;
    // The first member is the leader, so the squad must have its members in place before this is
    // called.
    isSquadLeader = newSquad.members.front() == Ref<ActorController>(*this);
    if (isSquadLeader)
        actor->EmoteRegroup();
    else
    {
        // A stare that is still running is not broken off for the greeting.
        if (!IsStaring())
            LookAt(newSquad.leader->actor->CenterPosition());
        actor->EmoteHail();
    }
    if (newSquad.HasPlayerLeader())
        actor->OnJoinPlayerSquad();
}

void AiActorController::OnDroppedFromSquad()
{
    isSquadLeader = cachedIsFollowing = false;
    squad = {};
    actor->OnDroppedFromSquad();
}

void AiActorController::ChangeToSquad(Squad& newSquad)
{
    // He leaves the old squad before he joins the new one, so that he is never a member of both.
    if (squad)
        squad->DropMember(*this);
    LeaveCover();
    // A vehicle claimed by a squad other than the new one is no longer his to board, so his seat
    // there is given up. One that nobody has claimed he may still enter.
    if (IsEnteringVehicle() && targetVehicle->claimedBySquad &&
        targetVehicle->claimingSquad != Ref<Squad>(newSquad))
        LeaveVehicle();
    if (HasPath())
        CancelPath();
    newSquad.AddMember(*this);
}

void AiActorController::CreateRogueSquad()
{
    if (squad)
        squad->SplitSquad({Ref<ActorController>(*this)});
}

void AiActorController::CancelOrder(const Order& order)
{
    // Only a turret belongs to the defence of a place; any other vehicle he is heading for or
    // sitting in stays his.
    if (order.type == OrderType::Defend && targetVehicle && targetVehicle->isTurret)
        LeaveVehicle();
}

bool AiActorController::IsFollowing()
{
    // One return for two cases: false without a squad, true for a driver who follows the player.
    // He has to be asked about here, because being seated counts against following below.
    if (!squad || IsFollowingInVehicle())
        return static_cast<bool>(squad);
    if (isSquadLeader || !squad->shouldFollow || isSeated || squad->outsideTransportVehicle ||
        IsEnteringVehicle() || (cover && squad->order && squad->order->type == OrderType::Defend))
        return false;
    // Whatever a fight has him do comes first, and he follows again when it is over.
    return !IsStrafing() && !IsMeleeCharging() && !IsFleeing() && !IsInTemporaryCover();
}

bool AiActorController::IsFollowingInVehicle() const
{
    return squad && squad->HasPlayerLeader() && isDriver && squad->shouldFollow;
}

bool AiActorController::IsAboutToAttackPoint() const
{
    return duty->isAboutToAttackPoint;
}

bool AiActorController::MayEngage() const
{
    // Without a squad or a target nothing holds him back; otherwise the squad decides.
    return !squad || !target || squad->MayEngageTarget(*target);
}
