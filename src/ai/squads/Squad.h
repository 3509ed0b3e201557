/*
 * Defines a squad: its members, its order, its vehicle, its way and what the player has told it.
 * Its state is public, and its methods are spread by subject over several source files that share
 * it. Update drives a squad led by a bot through its order, while one led by a player is steered
 * by the player's orders instead. Those work through shouldFollow and sentTo, which say whether
 * the bots keep to the leader or have a place to go to.
 */
#pragma once

#include "ai/squads/MovePathSegment.h"
#include "core/TimedAction.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"
#include "engine/scene/types/EnumType.h"

#include <deque>
#include <optional>
#include <string>
#include <vector>

class Actor;
class ActorController;
class AiActorController;
class Fighter;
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

// How MayEngageTarget answers for a target other than attackTarget: yes with FireAtWill, no with
// None. With OnlyAlerted a bot must be alert and not slow to detect.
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

    // The first member becomes the leader. Order and vehicle may be empty, as they are after
    // SplitSquad. The last value is a delay in seconds before a squad led by a bot works on its
    // order.
    Squad(const Members& members, const Ref<SpawnPoint>& lastSpawnPoint, const Ref<Order>& order,
          const Ref<Vehicle>& squadVehicle, float timeUntilReady);

    // Squad.cpp: who belongs to it
    void AddMember(ActorController& controller);
    // With the last member gone the squad is destroyed, so don't go on using it after that.
    void DropMember(ActorController& controller);
    // Pass a list of its own, not the members field: that one shrinks while this is walked. It
    // must not be empty either, as the new squad needs a leader.
    Ref<Squad> SplitSquad(const Members& leaving);
    // Gives an empty reference for a count below 1 and takes everybody if the count is too high.
    Ref<Squad> KickMembersFromSquad(int count);
    // Ends this squad; its bots are appended to the other in their present order.
    void JoinSquad(Squad& other);
    void Disband();
    bool IsMember(const Fighter& actor) const;
    bool HasPlayerLeader() const;
    // Only for somebody who belongs to the squad already.
    void MakeLeader(ActorController& controller);

    void Update(); // at each thought of its leader
    void SetAlert(bool applyToMembers);
    void SetNotAlert(bool applyToMembers, bool limitSpeed);
    bool IsTakingFire() const;
    bool AnyMemberHasSpottedTarget() const;
    bool AllowTakeTemporaryCover() const;
    bool MayEngageTarget(const Actor& target) const;
    bool MemberNeedsResupply() const;
    bool MemberNeedsHealth() const;
    bool HasRepairTool() const;
    void OnResupplyThrown() { resupplyThrownAction.Start(); }
    void OnMedipackThrown() { medipackThrownAction.Start(); }
    bool ResupplyCoolingDown() const { return !resupplyThrownAction.TrueDone(); }
    bool MedipackCoolingDown() const { return !medipackThrownAction.TrueDone(); }
    // Holds back the order alone: cover, vehicle and distances are updated before that too.
    bool Ready() const { return Time::now >= readyTime; }

    // SquadWork.cpp: what it does
    void AssignOrder(const Ref<Order>& newOrder);
    void DropOrder();
    void RequestNewOrder();
    void ModifyOrderPriority(int modifier);
    bool OrderIsDone() const;
    std::string CurrentOrderString() const;

    // SquadFormation.cpp: who walks where
    Vector3 GetFollowerPosition(const AiActorController& member) const;
    bool AreFollowersLaggingBehind() const;
    void SetFormation(FormationType type) { formation = type; }
    void SetRandomFormation();
    void SetCustomFormation(std::vector<Vector2> offsets);
    void SetFormationSize(float width, float depth);
    // Without a place in sentTo this lasts only until another bot joins a squad led by a player,
    // since AddMember then regroups them all.
    void Ungroup() { shouldFollow = false; }

    // SquadMovement.cpp: its way, one leg after the other
    void MoveTo(const Vector3& point);
    void MoveToSpawnPoint(SpawnPoint& spawn);
    void IssueMovePathSegmentQueue(std::vector<MovePathSegment> legs);
    void IssueMovePathSegment(const MovePathSegment& leg);
    void ReissueLastMoveSegment();
    // Drops the legs that still wait; the one in activePathSegment stays.
    void ClearMovePathQueue() { pathSegmentQueue.clear(); }
    void OnLeaderPathDone();
    bool CanReachSpawnPoint(const SpawnPoint& spawn) const;

    // SquadVehicle.cpp: what it rides in
    void ReceiveSquadVehicle(Vehicle& vehicle);
    void FindSquadVehicle();
    void EnterVehicle(Vehicle& vehicle);
    void ExitVehicle();
    void DropSquadVehicleClaim();
    void ContinueOnFoot();
    bool EveryoneSeatedInSquadVehicle() const;
    bool IsEnteringSquadVehicle() const;
    // On foot there is nothing to wait for. With a vehicle, everyone has to be seated first.
    bool ReadyToCarryOutOrder() const { return !squadVehicle || EveryoneSeatedInSquadVehicle(); }
    bool IsInTransportVehicle() const;
    bool ShouldWaitForPassengers(const Vehicle& vehicle) const;
    void PickUpPassengersAt(const Vector3& point);
    void ReenterTransportVehicle();
    void TempExitTransportVehicle();
    void LandAtPosition(const Vector3& point);
    void CancelLanding() { scriptedLanding = false; }

    // SquadConvoy.cpp: how fast, and behind whom
    Vector3 GetVehicleConvoyFollowTarget(const Vehicle& vehicle) const;
    Vector3 GetVehicleFollowerPosition(const Vehicle& vehicle) const
    {
        return GetVehicleConvoyFollowTarget(vehicle);
    }
    bool IsInVehicleFollowerRange(const Vehicle& vehicle) const;
    float GetMaxTopSpeed() const;      // metres per second
    float GetSpeedRestriction() const; // infinity: none
    bool CanLeadCluster() const;
    void CreateHostCluster();
    void JoinParentCluster(SquadCluster& cluster);
    void LeaveParentCluster();

    // SquadRoaming.cpp: where it drives about in an armed vehicle
    void OnAirAttack() { hasAttackedFromAir = true; }

    // PlayerOrders.cpp: what the player tells it to do
    void Regroup();
    bool MayStayIn(const Vehicle& vehicle) const; // while he isn't followed
    void PlayerOrderMoveTo(const Vector3& point);
    void SendMember(AiActorController& bot, float angle) const; // to a place of his own
    void PlayerSquadTakeOverSquadVehicle(Vehicle& vehicle);
    void MoveToAndDigInToProtect(const Vector3& point);
    // False if nobody was sent, be it that the seats are taken or that the bots are busy.
    bool PlayerOrderEnterVehicle(Vehicle& vehicle); // PlayerVehicleOrders.cpp
    void PlayerOrderExitVehicle(Vehicle& vehicle);
    void RideWithPlayer();
    bool Uses(const Vehicle& vehicle) const; // somebody besides the player sits in it, or is on his way there

    int number, team = 0;
    Ref<ActorController> leader;
    // The leader stands in front, as MakeLeader moves him there and NewLeader takes whoever is
    // first. Each bot stores his position, so CountMembers must follow any removal or change of
    // order.
    Members members; // in the order in which they joined
    // The members without the player, in the same relative order. Orders that may change this list
    // walk a copy of it.
    std::vector<Ref<AiActorController>> aiMembers;
    // May be fought whatever the engagement says; Update forgets him once he is dead.
    Ref<Actor> attackTarget;
    Ref<Vehicle> squadVehicle;
    Ref<SquadCluster> hostCluster, parentCluster; // which it leads, and which it belongs to
    float bonusSpeedInParentCluster = 0;          // metres per second, to keep its place
    Ref<Order> order;
    Ref<SpawnPoint> lastReachedSpawnPoint;
    // Set by PlayerOrderMoveTo, and emptied by Regroup or when the bots board something that isn't
    // a turret. SendMember reads it unchecked, so it has to be set before that call.
    std::optional<Vector3> sentTo; // by the player
    bool isCarryingOutOrder = false, shouldFollow = true, groupedUp = false, isAlert = true,
         disbanded = false;
    // With allowRequestNewOrders off, a squad led by a bot that has no order doesn't ask for one
    // and goes on with the rest of its update.
    bool autoAssignNewOrders = true, allowRequestNewOrders = true, allowAutoLeaveVehicle = true;
    bool outsideTransportVehicle = false, squadHasBeenDroppedFromTransportVehicle = false,
         pickingUpPassengers = false, scriptedLanding = false, hasSetSmokeTarget = false;
    Vector3 pickUpPosition, scriptedLandingPosition;
    EngagementType engagement = EngagementType::FireAtWill;
    FormationType formation = FormationType::Wedge;
    // A squad led by a player starts with these; the constructor draws others for one led by a
    // bot, from 3 to 5 and from 2 to 4.
    float formationWidth = 3, formationDepth = 3; // metres between two members
    // The 9999 stands for no enemy spawn point at all, so comparisons with a range need no special
    // case.
    float meanFollowerDistance = 0, closestEnemySpawnPointDistance = 9999;

private:
    static constexpr float DRAG_DISTANCE = 6, GROUPED_UP_DISTANCE = 7;

    void UpdateTemporaryCover();
    void UpdateGroupedUpFlag();
    void DragPosition();
    void UpdateClosestEnemySpawnPoint();
    void NewLeader();
    // Puts squadMemberIndex and isSquadLeader right for each bot, from his position in members.
    void CountMembers();

    Ref<Order> FindLastResort() const;
    void UpdateOrder();
    void WatchStandingStill();
    void DieOfFailure();
    bool IsGettingNowhere();
    void CarryOutOrder();
    void IssueMovement();
    bool CompletingOrderStandingStill() const;
    bool IsNear(const Vector3& point, float range) const;
    void UpdatePatrolWaypoints();
    void SetCurrentWaypointToClosest();
    void NextWaypoint();
    const Vector3& GetCurrentWaypoint() const;

    // SquadDefense.cpp
    void UpdateDefense();
    void ChangePlaces();
    bool IsPointThreatened() const;
    void DefendSpawn(SpawnPoint& spawn);
    void DefendWith(AiActorController& bot, SpawnPoint& spawn);
    void BlockSpawnCapture();
    bool TrackDownAttackerOfSpawn();
    bool DoRepairs();

    void ChangeToRoamOrder(); // SquadRoaming.cpp
    void PopulateRoamingList();
    void UpdateRoaming();
    void RoamToNewTarget();
    bool ComesHome();

    void LeaveAllCover(); // PlayerOrders.cpp

    // SquadMovement.cpp
    std::vector<MovePathSegment> PlanWaterLegs(const SpawnPoint& from, const SpawnPoint& to,
                                               bool startsOnLand) const;
    std::vector<MovePathSegment> PlanTrip(SpawnPoint& to) const;
    static bool GoesByWater(SpawnPoint& from, SpawnPoint& to);

    // SquadVehicle.cpp
    void UpdateSquadVehicle();
    void FindDriver();
    void SplitStranded();
    void WatchBoarding();
    void UpdatePassengers();
    bool IsPilotAlone() const;
    void LandForGood();
    void UpdateBurningVehicle();
    bool IsLastHopeForPlaceBelow() const;
    void ForgetSquadVehicle();

    // Shared by all squads and only counted up, so the number of a disbanded squad isn't given out
    // again.
    static inline int nextNumber = 1;

    std::vector<Vector2> customFormation{{0, -1}};
    Vector3 draggedPosition; // follows the leader on a string
    std::optional<MovePathSegment> activePathSegment;
    std::deque<MovePathSegment> pathSegmentQueue;
    std::vector<Ref<SpawnPoint>> roamingList;
    bool hasAttackedFromAir = false, isComingHome = false;
    bool anyMemberIsInTemporaryCover = false, blockingDefenderPointCapture = false,
         trackingDownPointAttacker = false, leavingBurningVehicle = false;
    int remainingMovementReissues = 2, currentWaypoint = 0;
    // A moment on the clock of Time::now, not a duration: created at 100 with a delay of 0.5, the
    // squad is ready from 100.5 on.
    double readyTime = 0;
    float healthUnderRepair = -1; // of what it mends, when it last looked
    TimedAction defenseTimeoutAction{5}, blockSpawnCaptureAction{6}, leaderStandStillTimeout{3},
        roamKeepTargetAction{0.5f}, roamChangeTargetAction{10}, leavingBurningVehicleAction{1},
        changePlacesAction{20}, boardingTimeoutAction{20};
    float boardingDistance = infinity; // of whoever is farthest from his seat
    // The 16 for cover is only the initial value, as UpdateTemporaryCover sets 6 or 16 anew while
    // nobody hides.
    TimedAction resupplyThrownAction{30}, medipackThrownAction{30}, takingTemporaryCoverAction{16},
        temporaryCoverCooldownAction{12};
};
