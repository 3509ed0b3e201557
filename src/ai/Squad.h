/*
 * Holds the shared state of a group of soldiers: its members, its order, its formation and its
 * timers. The work is split by topic over several source files, which all act on these fields. An
 * order is assigned first and carried out at a later update, after which the squad watches whether
 * its leader gets anywhere. Most temporary states, such as combat or cooldowns, aren't flags but
 * timers that run out by themselves.
 */
#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"
#include "engine/scene/types/EnumType.h"

#include <deque>
#include <vector>

class Actor;
class ActorController;
class AiActorController;
class Order;
class SpawnPoint;
class SquadCluster;
class Vehicle;

enum class FormationType
{
    Wedge,
    Vee,
    Line,
    File,
    EchelonLeft,
    EchelonRight,
    Diamond,
    Custom
};
void Describe(Enum<FormationType>& type);

enum class EngagementType
{
    FireAtWill,
    OnlyAlerted,
    None
};
void Describe(Enum<EngagementType>& type);

/// Soldiers who stay together: one leads and has the order, the others keep formation around him.
class Squad : public Object
{
public:
    using Members = std::vector<Ref<ActorController>>;

    Squad(const Members& members, const Ref<SpawnPoint>& lastSpawnPoint, const Ref<Order>& order,
          const Ref<Vehicle>& squadVehicle, float timeUntilReady);

    // Squad.cpp: who belongs to it
    void AddMember(ActorController& controller);
    void DropMember(ActorController& controller);
    Ref<Squad> SplitSquad(const Members& leaving);
    Ref<Squad> KickMembersFromSquad(int count);
    void JoinSquad(Squad& other);
    void Disband();
    bool IsMember(const Actor& actor) const;
    bool HasPlayerLeader() const;

    void Update(); // at each thought of its leader
    void SetAlert(bool applyToMembers);
    void SetNotAlert(bool applyToMembers, bool limitSpeed);
    // Combat has no explicit end; it is over once the timer has run out without being started
    // again.
    bool IsInCombat() const { return !isInCombatAction.TrueDone(); }
    bool IsTakingFire() const;
    bool AnyMemberHasSpottedTarget() const;
    bool AllowTakeTemporaryCover() const;
    bool MayEngageTarget() const;
    bool MemberNeedsResupply() const;
    bool MemberNeedsHealth() const;
    bool HasRepairTool() const;
    // Starts the cooldown for the whole squad, so one member's throw counts for the others too.
    void OnResupplyThrown() { resupplyThrownAction.Start(); }
    void OnMedipackThrown() { medipackThrownAction.Start(); }
    bool ResupplyCoolingDown() const { return !resupplyThrownAction.TrueDone(); }
    bool MedipackCoolingDown() const { return !medipackThrownAction.TrueDone(); }
    // With the default readyTime of 0 a squad is ready from the start.
    bool Ready() const { return Time::now >= readyTime; }

    // SquadOrders.cpp: what it does
    void AssignOrder(const Ref<Order>& newOrder);
    // Also takes back what the squad had changed in the order's priority.
    void DropOrder();
    void RequestNewOrder();
    // True without an order as well, which is how an idle squad comes to ask for one.
    bool OrderIsDone() const;
    // Judged from where the leader stands, and on foot.
    bool CanReachSpawnPoint(const SpawnPoint& spawn) const;

    // SquadFormation.cpp: how it moves
    Vector3 GetFollowerPosition(const AiActorController& member) const;
    bool AreFollowersLaggingBehind() const;
    void SetFormation(FormationType type) { formation = type; }
    void SetRandomFormation();
    void SetCustomFormation(std::vector<Vector2> offsets);
    void MoveTo(const Vector3& point);
    void MoveToSpawnPoint(const SpawnPoint& spawn);
    void OnLeaderPathDone() {}
    void ReissueLastMoveSegment();
    // Only sets the flag; nobody is sent anywhere by this call.
    void Regroup() { shouldFollow = true; }
    void Ungroup() { shouldFollow = false; }

    // PlayerOrders.cpp: what the player tells it to do
    void PlayerOrderMoveTo(const Vector3& point);

    bool CanLeadCluster() const { return false; }
    void CreateHostCluster() {}
    void PlayerSquadTakeOverSquadVehicle(Vehicle&) {}

    int number, team = 0;
    Ref<ActorController> leader;
    Members members; // in the order in which they joined
    // The bots among the members. Commands that a human can't be given, such as Goto, run over
    // this list, which can be empty when members isn't.
    std::vector<Ref<AiActorController>> aiMembers;
    Ref<Actor> attackTarget;
    Ref<Vehicle> squadVehicle;
    Ref<SquadCluster> hostCluster; // which it leads
    Ref<Order> order;
    // Set when an order begins, not on arrival: first to the order's source, and for an attack to
    // its target as soon as the way there is found to exist.
    Ref<SpawnPoint> lastReachedSpawnPoint;
    // isCarryingOutOrder is also true while there is no order, so that nothing waits to be begun.
    bool isCarryingOutOrder = false, shouldFollow = true, groupedUp = false, isAlert = true,
         disbanded = false;
    bool autoAssignNewOrders = true, allowRequestNewOrders = true;
    EngagementType engagement = EngagementType::FireAtWill;
    FormationType formation = FormationType::Wedge;
    float formationWidth = 3, formationDepth = 3; // metres between two members
    float meanFollowerDistance = 0;

private:
    static constexpr float DRAG_DISTANCE = 6, GROUPED_UP_DISTANCE = 7;

    void UpdateCombat();
    void UpdateTemporaryCover();
    void UpdateGroupedUpFlag();
    void NewLeader();

    // May replace or drop the order on its way, so callers shouldn't hold on to the old one.
    void UpdateOrder();
    void WatchStandingStill();
    void CarryOutOrder();
    // Needs an order. It can be called repeatedly for the same one.
    void IssueMovement();
    bool CompletingOrderStandingStill() const;
    bool IsNear(const Vector3& point, float range) const;
    void UpdateDefense();
    void DefendSpawn(SpawnPoint& spawn);
    void BlockSpawnCapture();
    // False when there is nobody to hunt; the caller then has to choose another movement.
    bool TrackDownAttackerOfSpawn();

    // One counter shared by all squads.
    static inline int nextNumber = 1;

    std::vector<Vector2> customFormation{{0, -1}};
    Vector3 draggedPosition; // follows the leader on a string
    Vector3 activeDestination;
    // Tracking an attacker implies blocking the capture: both are set together, and blocking alone
    // is what remains when the hunt ends.
    bool hasDestination = false, anyMemberIsInTemporaryCover = false, blockingDefenderPointCapture = false,
         trackingDownPointAttacker = false;
    // Each new order brings 2 fresh reissues. The waypoint is an index into the order's list.
    int remainingMovementReissues = 2, currentWaypoint = 0;
    double readyTime = 0;
    // The numbers are the default lifetimes. A defence gets its own at each order.
    TimedAction defenseTimeoutAction{5}, blockSpawnCaptureAction{6}, leaderStandStillTimeout{3},
        isInCombatAction{10};
    TimedAction resupplyThrownAction{30}, medipackThrownAction{30}, takingTemporaryCoverAction{16},
        temporaryCoverCooldownAction{12};
};
