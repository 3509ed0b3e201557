#pragma once

#include "ai/bots/AiParameters.h"
#include "ai/squads/Squad.h"
#include "ai/ways/PathfindingBoxType.h"
#include "core/TimedAction.h"
#include "engine/navigation/Path.h"
#include "soldiers/Actor.h"
#include "soldiers/IdleController.h"
#include "weapons/WeaponEntry.h"

#include <functional>
#include <optional>

class Ladder;
class Seeker;

/// How well the best of a bot's weapons suits a target.
enum class EvaluatedWeaponEffectiveness
{
    No,
    StandardRangePenalty,
    PreferredRangePenalty,
    Standard,
    Preferred
};

/// A soldier who thinks for himself, five times a second. Each .cpp named here holds one side of his mind.
class AiActorController : public IdleController
{
public:
    /// What modes and scripts may change about one bot.
    struct Modifier
    {
        float meleeChargeRange = 30, maxDetectionDistance = 1000; // metres
        bool canSprint = true, ignoreFovCheck = true, dieOnMovementFail = false, alwaysChargeTarget = true,
             showKillMessage = true, canJoinPlayerSquad = true;
        float vehicleTopSpeedMultiplier = 1, aquireTargetAimOffsetMultiplier = 1;
    };

    static void Describe(Class<AiActorController>& type);
    static void SetupParameters() { LoadParameters(1); }
    static void LoadParameters(int difficulty); // 0 easy, 1 normal, 2 hard

    // AiActorController.cpp: life, and what he does in every frame
    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void SpawnAt(const Vector3& position, const Quaternion& rotation) override;
    void Die(Ref<Actor> killer) override;
    void EndRagdoll() override;
    void TickAiCoroutines(); // five times a second
    LoadoutSet GetLoadout() override;
    Ref<SpawnPoint> SelectedSpawnPoint() override;
    Vector3 FacingDirection() override { return facingDirectionVector; }
    float Lean() override { return lean; }
    bool Crouch() override;
    bool Prone() override;
    bool Reload() override;
    bool IdlePose() override { return !isAlert; }
    bool DeployParachute() override { return true; }
    Transform& WeaponParent() override { return weaponParent ? *weaponParent : GetTransform(); }
    Transform& TpWeaponParent() override { return WeaponParent(); }
    void LookAt(const Vector3& point) override { LookDirection(point - actor->Position()); }
    void LookDirection(const Vector3& direction);
    void FreezeFacingDirection() { freezeFacingDirection = true; } // for the rest of his life

    // BotPerception.cpp: whom he sees, and whom he picks
    void UpdateCanSee(Actor&) {}
    bool CanSeeActorFOV(Actor& target);
    bool CanSeeActorFog(Actor& target, float modifiedDistance);
    float GetFocusRange(FocusType type) const { return focus[static_cast<int>(type)].range; }
    EvaluatedWeaponEffectiveness GetEffectivenessAgainst(Actor& target);
    bool OnlyAllowPreferredOrHighPriorityTargets() const
    {
        return !onlyPreferredOrHighPriorityTargetAction.TrueDone();
    }
    bool HasTarget() const { return target && !target->dead; }
    bool HasSpottedTarget() override { return HasTarget() && !slowTargetDetection; }
    Ref<Actor> GetTarget() override { return target; }
    void SetTarget(Actor& newTarget);
    void DropTarget();
    void ActivateSlowTargetDetection(float rate);
    void DeactivateSlowTargetDetection() { slowTargetDetection = false; }
    void StartAcquireTargetAimPenaltyAction(float multiplier);
    Vector3 GetTargetAcquiredPosition() const;

    // BotWeaponUse.cpp: when he shoots, and with what
    bool Fire() override { return fire && !isSprinting; }
    void ApplyRecoil(const Vector3& impulse) override;
    bool IsMeleeCharging();
    bool JustFired() const { return !justFiredAction.TrueDone(); }
    void SwitchToPrimaryWeapon();
    void SwitchToEffectiveWeapon(Actor& against);

    // BotOrders.cpp: his squad, and what startles him
    Ref<Squad> GetSquad() override { return squad; }
    bool IsGroupedUp() override { return squad && squad->groupedUp; }
    bool IsOnPlayerSquad() override;
    void OnAssignedToSquad(Squad& newSquad) override;
    void OnDroppedFromSquad() override;
    void ChangeToSquad(Squad& newSquad) override;
    void CreateRougeSquad();
    void CancelOrder(const Order& order);
    bool IsFollowing();
    bool IsAlert() override { return isAlert; }
    void SetAlert();
    void SetNotAlert(bool limitSpeed);
    bool IsTakingFire() override { return !takingFireAction.TrueDone() && !IsMeleeCharging(); }
    void MarkTakingFireFrom(const Vector3& direction);
    bool PlayerIsApproaching() const;
    void ReceivedDamage(bool friendlyFire, float damage, float balanceDamage, const Vector3& point,
                        const Vector3& direction, const Vector3& force) override;
    void FleeAndDiveFrom(const Vector3& position, float diveTime, float diveRange);

    // BotCover.cpp
    bool FindCover() override;
    bool EnterCover(CoverPoint& coverPoint) override;
    bool FindCoverAtPoint(const Vector3& point) override;
    bool FindCoverAwayFrom(const Vector3& point) override;
    bool FindCoverTowards(const Vector3& direction) override;
    void LeaveCover() override;
    void FindTemporaryCoverTowardsPosition(const Vector3& enemy);
    void FindTemporaryCoverTowardsDirection(const Vector3& direction);
    bool IsInTemporaryCover() const { return cover && !getInTemporaryCoverAction.TrueDone(); }
    bool IsStayingInCover() const { return inCover && !stayInCoverAction.TrueDone(); }

    // BotPaths.cpp: where he goes. Scripts and modes may take his movement over; then only their own calls,
    // with the override, still move him.
    using VerifyPath = std::function<bool(const Path&)>;
    void Goto(const Vector3& destination, bool isMovementOverride = false);
    void Goto(const MovePathSegment& leg, bool isMovementOverride = false);
    void Goto(const Vector3& destination, const std::vector<Vector3>& appendedNodes,
              PathfindingBoxType graphType, bool isMovementOverride);
    void GotoDirect(const Vector3& targetPoint, bool isMovementOverride = false);
    void GotoCheckCachedTargetNode(const Vector3& targetPoint, bool isMovementOverride = false);
    void GotoTargetVehicle(bool isMovementOverride);
    void SetGotoVerifyPathDelegate(VerifyPath callback) { verifyPathCallback = std::move(callback); }
    PathfindingBoxType GetPathfindingGraphType() const;
    void CancelPath(bool isMovementOverride = false);
    void RecalculatePath();
    void OverrideDefaultMovement() { isDefaultMovementOverridden = true; }
    void ReleaseDefaultMovementOverride() { isDefaultMovementOverridden = false; }
    bool HasPath() override { return hasPath; }
    bool IsCalculatingPath() const { return calculatingPath; }
    Vector3 PathEndPoint() override { return lastGotoPoint; }
    bool CurrentWaypoint(Vector3& waypoint) override;
    void MarkReachedWaypoint() override { reachedWaypoint = true; }

    // BotVehicles.cpp: in and out of vehicles, and what he does as a passenger
    void GotoAndEnterVehicle(Vehicle& vehicle, bool isMovementOverride = false);
    void LeaveVehicle(bool isMovementOverride = false);
    bool IsEnteringVehicle() const;
    bool EnterSeat(const Ref<Seat>& seat) { return actor->EnterSeat(seat); }
    void FillDriverSeat() override;
    void StartSeated(Seat& seat) override;
    void EndSeated(Seat& leftSeat, const Vector3& exitPosition, const Quaternion& flatFacing,
                   bool forcedByFallingOver) override;
    bool IsReadyToPickUpPassengers() override;
    bool ForceStopVehicle() override { return !haltAction.TrueDone(); }
    bool Countermeasures() override;
    void OnVehicleWasDamaged(Ref<Actor> source, float damage) override;
    void Repair(Vehicle& vehicle);
    bool IsRepairing() const;
    void SwitchToRepairWeapon();
    void PopAntiStuckEvent();

    // BotDriving.cpp: x steers to the right, y drives ahead
    Vector2 CarInput() override { return carInput; }
    Vector2 BoatInput() override { return carInput; }

    // BotMovement.cpp: how he gets there
    Vector3 Velocity() override;
    bool IsMoving() override { return hasPath && haltAction.TrueDone(); }
    Vector3 SwimInput() override;
    float LadderInput() override;
    Vector2 ParachuteInput() override;
    bool IsSprinting() override { return isSprinting; }
    bool UseSprintingAnimation() override { return isSprinting && movementSpeed > 5; }
    void EndLadder(const Vector3& exitPosition, const Quaternion& flatFacing) override;
    void OnCancelParachute() override;
    void Halt(float duration) { haltAction.StartLifetime(duration); }

    static inline AiParameters PARAMETERS;

    Ref<Transform> eyeTransform, weaponParent;
    Modifier modifier;
    LoadoutPickStrategy loadoutStrategy;
    Ref<Squad> squad;
    bool isSquadLeader = false;
    int squadMemberIndex = 0;
    Ref<Actor> target, lastTarget;
    float targetDistance = 0;
    bool slowTargetDetection = false;
    float targetDetectionProgress = 0; // from 0 to 1, while he makes his target out slowly
    Ref<CoverPoint> cover;
    bool inCover = false;
    bool combatMovementHasOverridenLeaderPath = false;
    float movementSpeed = 0;                         // metres per second
    Ref<Vehicle> targetVehicle, targetRepairVehicle; // the first he is heading for, or sits in
    bool isSeated = false, isDriver = false, blockerAhead = false;
    std::optional<Vector3> parachuteLandPosition; // while he is in the air, as far as he knows

private:
    struct FocusDistance
    {
        float max, offset, range; // metres
    };
    struct LadderPathSection
    {
        Ref<Ladder> ladder;
        bool goUp;
        int enterWaypoint;
    };

    void UpdateAlertness();
    void UpdateDive();
    void UpdateSlowDetection();
    void UpdateFocus();
    void UpdateLook();
    void UpdateLean();
    void Turn();
    Vector3 FindLookDirection();

    void ThinkOfBlocked();
    void ThinkOfVehicle();
    void ThinkOfTarget();
    void ThinkOfTrack();
    void ThinkOfScan();
    bool KeepTarget() const;
    void HaltForWeapon();
    Vector3 LookAround();
    Vector3 SquadFacingBias() const;
    EvaluatedWeaponEffectiveness Evaluate(const Ref<Weapon>& weapon, Actor& against) const;
    void CheckEngageTargetWhileProne();

    void ThinkOfWeapon();
    bool UseSmoke();
    bool UseBag(bool isCarried, int slot, bool isNeeded, bool isCoolingDown, void (Squad::*thrown)());
    void ReloadEverything();
    bool ShouldSwitchWeaponForTarget();
    bool HasEffectiveWeaponAgainst(Actor& against);
    void ShootAtTarget(Weapon& weapon);
    bool UseGuidedWeapon(Weapon& weapon);
    Ref<Actor> FindPlayerNearby(float range) const; // of his own team, alive
    void StepAside();
    bool IsFriendInTheWay(const Vector3& muzzle, const Vector3& direction, float distance) const;
    float GetSwingMagnitude() const;
    bool SpamFire() const;
    bool MayEngage() const { return !squad || !target || squad->MayEngageTarget(*target); }

    void ThinkOfOrders();
    void LeadSquad();
    void StayWithSquad();
    void MoveInCombat();
    void StrafeTarget();
    bool AllowCombatOverrideMovement();
    Routine AlertSquad();

    bool IsBarred(bool isMovementOverride) const
    {
        return isDefaultMovementOverridden && !isMovementOverride;
    }
    void DropPath();
    Vector3 FindPathStart();
    void OnPath(const Path& path);
    void FindLadders(const Path& path);
    bool ShouldUseAlternativePath() const;
    void SetAlternativePathPenalty(std::uint32_t penalty);
    void WishForSmoke(const Path& path) const;
    void MarkPath(const Path& path) const;
    bool VerifyPathDestinationIsNotUnderwater(const Path& path) const;
    void MakeRoom();
    void TrimStart();
    void SwimToShore();
    void ReachedShore();
    void GotoFollowPoint();
    void FleeFrom(const Vector3& fleePoint);

    // BotWaypoints.cpp
    bool IsLastWaypoint() const;
    void NextWaypoint();
    void NewWaypoint(const Vector3& origin, const Vector3& goal);
    void PathDone();
    Vector3 GetTravelPosition() const;
    float GetWaypointReach() const;
    Vector3 GetWaypointDelta();

    bool IsFollowingInVehicle() const;
    void WatchMissiles();
    void UpdateDriver();
    void CheckStuck();
    void PushAntiStuckEvent();
    void GiveUpVehicle();
    void Board();
    void SetTraveller(const Vehicle& vehicle);
    Routine FaceDamageSource(Ref<Actor> source);

    void Drive();
    Vector2 GenerateCarInput();
    Vector2 GetCarInput();
    Vector2 GetTankInput();
    Vector2 GenerateBoatInput();
    Vector2 SteerClearOfBlocker() const;
    Vector3 GetProjectedDrivingTarget(float minDistance, float speedGain, float antiSwingGain);
    Vector3 GetFutureProjectedDrivingTarget(float minDistance, float speedGain) const;
    float LimitSpeed(float speed) const;

    void UpdateInfantryMovement();
    void UpdateMovementSpeed();
    float GetWantedSpeed();
    bool ShouldSprint();
    void UpdateLadder();
    void Glide();

    int ticks = 0;                  // since he came to life
    std::array<bool, 7> isBroken{}; // thoughts that ended in an error, until he dies

    // Look and aim
    Quaternion lookRotation;
    bool freezeFacingDirection = false;
    Vector3 targetLookDirection{0, 0, 1}, facingDirectionVector{0, 0, 1};
    float randomTimeOffset = 0, lean = 0, slowTargetDetectionRate = 1;
    Vector3 lastSeenTargetPosition, lastSeenTargetVelocity, acquireTargetOffset;
    EvaluatedWeaponEffectiveness targetEffectiveness = EvaluatedWeaponEffectiveness::No;
    bool engageTargetWhileProne = false, isInCqcZone = false;
    std::array<FocusDistance, 3> focus{{{1000, 50, 20}, {3000, 300, 20}, {10000, 2000, 20}}}; // by FocusType

    // Trigger
    bool fire = false, spamFireInput = false, isDeployingSmoke = false;
    Vector3 smokeTarget;

    // Nerves
    bool isAlert = true, forceUnalertMovementSpeed = false, isFleeing = false;
    Vector3 takingFireDirection, fleeFromPosition;
    float diveRange = 0;
    RoutineHandle alertSquadCoroutine;

    // Way
    Ref<Seeker> seeker;
    bool hasPath = false, calculatingPath = false, isDefaultMovementOverridden = false,
         reachedWaypoint = false;
    bool swimmingToShore = false, aboutToEnterCaptureZoneAttack = false;
    PathfindingBoxType pathGraphType = PathfindingBoxType::Infantry;
    std::vector<Vector3> vectorPath, pathAppendedNodes;
    NavNode cachedTargetNode; // on which the last path ended
    VerifyPath verifyPathCallback;
    std::vector<LadderPathSection> laddersInPath;
    int waypoint = 0;
    float waypointDistance = 0, nextWaypointCornerLean = 0;
    bool hasFutureWaypoint = false, nextWaypointIsCorner = false, isTraversingCorner = false,
         isSprinting = false, cachedIsFollowing = false;
    Vector3 lastWaypoint, currentWaypoint, futureWaypoint, lastGotoPoint, infantryPathLookAheadPoint;
    int gotoFollowPointIterationCooldown = 0;

    // Vehicle
    enum class AntiStuck
    {
        None,
        Reverse,
        Forward
    };
    AntiStuck antiStuck = AntiStuck::None;
    bool aquatic = false, waitForPlayer = false, canTurnCarTowardsWaypoint = true;
    int recentAntiStuckEvents = 0;
    float vehicleSpeedLimitMultiplier = 1;
    Vector3 blockerPosition, lastSampledVehiclePosition;
    double lastSampleTime = 0;
    Vector2 carInput;

    TimedAction acquireTargetAction{1}, onlyPreferredOrHighPriorityTargetAction{2}, keepTargetAction{8},
        meleeChargeAction{10}, lookAroundDisabledAction{1};
    TimedAction allowInstantReloadAction{4}, justFiredAction{1.5f}, holdDownFireAction{1},
        forceAimFireAction{4}, deploySmokeAction{2}, clearLineAction{1.5f};
    TimedAction dropBombsAction{2};
    TimedAction getInTemporaryCoverAction{2.5f}, haltAction{1}, strafeAction{1}, stayInCoverAction{3},
        takingFireAction{3}, fleeAndDiveAction{1};
    TimedAction sprintAction{1}, allowAlwaysSprintAction{5}, moveTimeoutAction{3},
        gotoFollowPointCooldown{0.4f};
    TimedAction forceAntiStuckReverseAction{1.8f}, countermeasureReactAction{1};
};
