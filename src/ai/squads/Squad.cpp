/*
 * Looks after who belongs to a squad and what it notices about itself. AddMember and DropMember
 * keep the member list, the list of bots and the bots' stored indices in step, and the other ways
 * to split, join or kick go through them. A squad that loses its last member disbands and is
 * destroyed. Update then refreshes targets, cover, orders and distances, and leaves out orders and
 * vehicle when a player leads.
 */
#include "ai/squads/Squad.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/SquadCluster.h"
#include "battle/ActorManager.h"
#include "core/CalderscriptEvents.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/scene/World.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

void Describe(Enum<EngagementType>& type)
{
    type.Value("FireAtWill", EngagementType::FireAtWill)
        .Value("OnlyAlerted", EngagementType::OnlyAlerted)
        .Value("None", EngagementType::None);
}

// The list must not be empty: at(0) throws. Inside the constructor the parameter hides the field
// of the same name, which AddMember fills. The leader is set beforehand because AddMember asks
// whether a player leads.
Squad::Squad(const Members& members, const Ref<SpawnPoint>& lastSpawnPoint, const Ref<Order>& order,
             const Ref<Vehicle>& squadVehicle, float timeUntilReady)
    : number(nextNumber++), leader(members.at(0)), lastReachedSpawnPoint(lastSpawnPoint),
      readyTime(Time::now + timeUntilReady)
{
    team = leader->actor->team;
    if (!HasPlayerLeader())
    {
        formationWidth = Random::Range(3, 5);
        formationDepth = Random::Range(2, 4);
    }
    for (const Ref<ActorController>& member : members)
        AddMember(*member);
    const Transform& first = leader->actor->GetTransform();
    // Starts with the string taut, six metres behind the leader, so that there is a direction from
    // the outset.
    draggedPosition = first.GetPosition() - first.GetForward() * DRAG_DISTANCE;
    AssignOrder(order);
    if (squadVehicle)
        ReceiveSquadVehicle(*squadVehicle);
    leaderStandStillTimeout.Start();
    // A new squad may not take temporary cover until this first cooldown is over.
    temporaryCoverCooldownAction.Start();
    ActorManager::RegisterSquad(*this);
    gameEvents.onSquadCreated.Invoke(*this);
}

// Takes him out of his former squad first, so that he is never listed in two. Joining the squad he
// is already in isn't caught here and would list him twice.
void Squad::AddMember(ActorController& controller)
{
    if (const Ref<Squad> former = controller.GetSquad(); former && &*former != this)
        former->DropMember(controller); // scripts also add the dead, who get a squad when they come back
    if (auto* const bot = dynamic_cast<AiActorController*>(&controller))
    {
        bot->isSquadLeader = false;
        // Read before he is appended, so it is the place he is about to get: 3 when there are
        // three members.
        bot->squadMemberIndex = static_cast<int>(members.size());
        if (aiMembers.empty() || (HasPlayerLeader() && !shouldFollow && !sentTo))
            Regroup(); // nobody is left where the leader has sent them
        aiMembers.push_back(*bot);
    }
    members.push_back(controller);
    controller.OnAssignedToSquad(*this);
}

// Safe to skip
void Squad::DropMember(ActorController& controller)
{
    // He goes from both lists before a successor is sought, so that members.front() can't be the
    // one who leaves.
    std::erase(members, Ref<ActorController>(controller));
    // The predicate also cancels his order. That works because erase_if applies it exactly once to
    // each element.
    std::erase_if(aiMembers, [&](const Ref<AiActorController>& bot) {
        if (&*bot != &controller)
            return false;
        if (order)
            bot->CancelOrder(*order);
        return true;
    });
    if (members.empty())
    {
        // JoinSquad disbands before it drops anybody, and that must not happen a second time.
        if (!disbanded)
            Disband();
        Destroy(*this);
    }
    else if (!disbanded)
    {
        // Those behind him have moved up by one, so their stored indices are out of date until
        // this runs.
        CountMembers();
        ModifyOrderPriority(1);
        if (&*leader == &controller)
            NewLeader();
    }
    controller.OnDroppedFromSquad();
}

// The index counts the player too: with him in front, two bots get 1 and 2, and neither is marked
// as leader.
void Squad::CountMembers()
{
    for (const Ref<AiActorController>& bot : aiMembers)
    {
        bot->squadMemberIndex =
            static_cast<int>(std::ranges::find(members, Ref<ActorController>(bot)) - members.begin());
        bot->isSquadLeader = bot->squadMemberIndex == 0;
    }
}

/// He is the first of them from now on.
void Squad::MakeLeader(ActorController& controller)
{
    // He must be a member already. The others keep their order: making C the leader turns A, B, C,
    // D into C, A, B, D.
    leader = controller;
    const auto isLeader = [&](const auto& member) { return &*member == &controller; };
    std::ranges::stable_partition(members, isLeader);
    std::ranges::stable_partition(aiMembers, isLeader);
    CountMembers();
}

// Needs at least one member left, which DropMember has checked. A bot who leads from a passenger's
// seat can't steer, so a driver is looked for before the last leg is issued again.
void Squad::NewLeader()
{
    leader = members.front();
    shouldFollow = true; // wherever the player had sent them
    if (squadVehicle && !HasPlayerLeader() && leader->actor->IsPassenger())
        FindDriver();
    if (order)
        ReissueLastMoveSegment();
    leaderStandStillTimeout.Start();
}

Ref<Squad> Squad::SplitSquad(const Members& leaving)
{
    // Copied first, because dropping the last member destroys this squad.
    const Ref<SpawnPoint> last = lastReachedSpawnPoint;
    for (const Ref<ActorController>& member : leaving)
    {
        auto* const bot = dynamic_cast<AiActorController*>(&*member);
        if (bot && !bot->actor->IsSeated())
            bot->LeaveVehicle(); // or he'd run after it
        DropMember(*member);
    }
    // The new squad starts without order or vehicle and is ready after half a second.
    return *new Squad(leaving, last, {}, {}, 0.5f);
}

Ref<Squad> Squad::KickMembersFromSquad(int count)
{
    if (count < 1)
        return {};
    const auto size = static_cast<int>(members.size());
    // Takes them from the end, so the leader goes only if everybody does: of five members, 2 takes
    // the last two and 9 takes all five.
    return SplitSquad(Members(members.end() - std::min(count, size), members.end()));
}

// Only the bots change over; a player stays behind in the disbanded squad. The list is copied
// since DropMember shortens it, and disbanding first spares a new count and a new leader after
// each one who goes.
void Squad::JoinSquad(Squad& other)
{
    const std::vector<Ref<AiActorController>> former = aiMembers;
    Disband();
    for (const Ref<AiActorController>& bot : former)
    {
        DropMember(*bot);
        other.AddMember(*bot);
    }
}

void Squad::Disband()
{
    // Members stay listed; DropMember reads this flag to know that the rest is already done.
    disbanded = true;
    DropOrder();
    DropSquadVehicleClaim();
    if (hostCluster)
        hostCluster->Destroy();
    LeaveParentCluster();
    ActorManager::RemoveSquad(*this);
}

bool Squad::IsMember(const Fighter& actor) const
{
    return std::ranges::any_of(
        members, [&](const Ref<ActorController>& member) { return member->actor.Find() == &actor; });
}

bool Squad::HasPlayerLeader() const
{
    // Also false while there is no leader.
    return leader && !leader->actor->aiControlled;
}

void Squad::Update()
{
    if (attackTarget && attackTarget->dead)
        attackTarget = {};
    UpdateTemporaryCover();
    if (!HasPlayerLeader())
    {
        // Ends this update, so that a new order is first carried out at the next one, and the
        // distances below wait until then too.
        if (!order && allowRequestNewOrders)
            return RequestNewOrder();
        if (Ready())
            UpdateOrder();
        if (squadVehicle)
            UpdateSquadVehicle();
    }
    UpdateClosestEnemySpawnPoint();
    UpdateGroupedUpFlag();
    DragPosition();
}

void Squad::DragPosition()
{
    constexpr float farAway = 50; // metres: he has come back elsewhere, and they line up by where he looks
    const Vector3 place = leader->actor->Position(), string = ToGround(draggedPosition - place);
    const float length = Length(string);
    // A slack string stays as it is, and one of 8 metres is shortened by 6/8 to 6. Beyond 50
    // metres the point is set anew behind the leader's back.
    if (length > farAway)
        draggedPosition = place - leader->actor->GetTransform().GetForward() * DRAG_DISTANCE;
    else
        draggedPosition = place + (length > DRAG_DISTANCE ? string * (DRAG_DISTANCE / length) : string);
}

/// Nobody hides for ever, least of all close to the flag.
void Squad::UpdateTemporaryCover()
{
    anyMemberIsInTemporaryCover = std::ranges::any_of(
        aiMembers, [](const Ref<AiActorController>& bot) { return bot->IsInTemporaryCover(); });
    if (!anyMemberIsInTemporaryCover)
    {
        const bool isClose =
            order && order->type == OrderType::Attack && order->target &&
            IsNear(order->target->GetTransform().GetPosition(), order->target->GetCaptureRange() + 40);
        // Restarted at each update while nobody hides, so the time runs from the last update
        // before somebody took cover. With a capture range of 20 metres, an attack gets 6 seconds
        // within 60 metres of the target, otherwise 16. If somebody still hides after that, the
        // cooldown starts and AllowTakeTemporaryCover refuses.
        takingTemporaryCoverAction.StartLifetime(isClose ? 6 : 16);
    }
    else if (takingTemporaryCoverAction.TrueDone() && temporaryCoverCooldownAction.TrueDone())
        temporaryCoverCooldownAction.Start();
}

bool Squad::AllowTakeTemporaryCover() const
{
    return !leader->actor->parachuteDeployed && temporaryCoverCooldownAction.TrueDone();
}

void Squad::UpdateClosestEnemySpawnPoint()
{
    const Vector3 place = leader->actor->Position();
    // Teams are 0 and 1, so this gives the other one.
    const Ref<SpawnPoint> enemy = ActorManager::ClosestSpawnPointOwnedBy(place, 1 - team);
    closestEnemySpawnPointDistance =
        enemy ? Length(ToGround(enemy->GetTransform().GetPosition() - place)) : 9999;
}

void Squad::UpdateGroupedUpFlag()
{
    groupedUp = false;
    if (members.size() < 2)
        return;
    Vector3 centre;
    meanFollowerDistance = 0;
    const auto count = static_cast<float>(members.size());
    for (const Ref<ActorController>& member : members)
    {
        centre += member->actor->Position() / count;
        // The leader adds nothing to the sum, so it is divided by the followers alone: 4 and 8
        // metres make a mean of 6.
        meanFollowerDistance += Length(member->actor->Position() - leader->actor->Position()) / (count - 1);
    }
    // Two members near the centre are enough. A pair 12 metres apart is grouped up, each being 6
    // from the centre; at 16 metres it isn't.
    groupedUp = std::ranges::count_if(members, [&](const Ref<ActorController>& member) {
                    return Length(member->actor->Position() - centre) < GROUPED_UP_DISTANCE;
                }) > 1;
}

void Squad::SetAlert(bool applyToMembers)
{
    isAlert = true;
    if (applyToMembers)
        for (const Ref<AiActorController>& bot : aiMembers)
            bot->SetAlert();
}

void Squad::SetNotAlert(bool applyToMembers, bool limitSpeed)
{
    isAlert = false;
    if (applyToMembers)
        for (const Ref<AiActorController>& bot : aiMembers)
            bot->SetNotAlert(limitSpeed);
}

bool Squad::IsTakingFire() const
{
    return std::ranges::any_of(members,
                               [](const Ref<ActorController>& member) { return member->IsTakingFire(); });
}

bool Squad::AnyMemberHasSpottedTarget() const
{
    return std::ranges::any_of(aiMembers,
                               [](const Ref<AiActorController>& bot) { return bot->HasSpottedTarget(); });
}

/// Whom the player has named is fought in any case; a squad that sneaks spares whoever hasn't noticed it.
bool Squad::MayEngageTarget(const Actor& target) const
{
    if (attackTarget && &*attackTarget == &target)
        return true;
    // Past this point only OnlyAlerted is left to decide.
    if (engagement != EngagementType::OnlyAlerted)
        return engagement == EngagementType::FireAtWill;
    const Ref<AiActorController> bot = ActorManager::FindBot(target);
    // A target that no bot controls counts as alerted.
    return !bot || (bot->IsAlert() && !bot->slowTargetDetection);
}

bool Squad::MemberNeedsResupply() const
{
    return std::ranges::any_of(
        members, [](const Ref<ActorController>& member) { return member->actor->needsResupply; });
}

bool Squad::MemberNeedsHealth() const
{
    return std::ranges::any_of(members,
                               [](const Ref<ActorController>& member) { return member->actor->health < 80; });
}

bool Squad::HasRepairTool() const
{
    return std::ranges::any_of(
        members, [](const Ref<ActorController>& member) { return member->actor->hasRepairTool; });
}
