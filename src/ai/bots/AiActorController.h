#pragma once

#include "ai/bots/AiParameters.h"
#include "ai/squads/Squad.h"
#include "ai/ways/PathfindingBoxType.h"
#include "core/Side.h"
#include "engine/navigation/Path.h"
#include "soldiers/IdleController.h"
#include "weapons/WeaponEntry.h"

#include <array>
#include <functional>
#include <optional>

class BotAim;
class BotDriver;
class BotDuty;
class BotFootwork;
class BotNerves;
class BotPosture;
class BotSight;
class BotStride;
class BotTrigger;
class BotWay;
struct BotCover;
enum class FocusType;

/// How well the best of a bot's weapons suits a target.
enum class EvaluatedWeaponEffectiveness
{
    No,
    StandardRangePenalty,
    PreferredRangePenalty,
    Standard,
    Preferred
};

/// A soldier who thinks for himself, five times a second. Each side of his mind is a part that only its own
/// sources know; here stands what the sides, and everybody else, may ask him, under the source that answers.
class AiActorController final : public IdleController
{
public:
    /// What modes and scripts may change about one bot.
    struct Modifier
    {
        static void Describe(Class<Modifier>& type);

        float meleeChargeRange = 30, maxDetectionDistance = 1000; // metres
        bool canSprint = true, ignoreFovCheck = true, dieOnMovementFail = false, alwaysChargeTarget = true,
             showKillMessage = true, canJoinPlayerSquad = true;
        float vehicleTopSpeedMultiplier = 1;
        float aquireTargetAimOffsetMultiplier = 1; // how far off his first aim is
        float flightHeight = 0;                    // metres above the ground; 0: as he likes it
    };
    /// The piece of his way on which he is.
    struct Leg
    {
        Vector3 from, to;
        std::optional<Vector3> next; // none: there it ends
    };

    AiActorController();
    ~AiActorController() override;
    static void Describe(Class<AiActorController>& type);
    static void SetupParameters() { LoadParameters(1); }
    static void LoadParameters(int difficulty); // 0 easy, 1 normal, else hard

    // AiActorController.cpp: what happens to him, and which side of him acts when
    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void SpawnAt(const Vector3& position, const Quaternion& rotation) override;
    void Die(Ref<Actor> killer) override;
    void EndRagdoll() override;
    void StartSeated(Seat& seat) override;
    void EndSeated(Seat& leftSeat, const Vector3& exitPosition, const Quaternion& flatFacing,
                   bool forcedByFallingOver) override;
    void TickAiCoroutines(); // five times a second
    void SetTarget(const Ref<Actor>& newTarget);
    void DropTarget();
    Transform& WeaponParent() override { return weaponParent ? *weaponParent : GetTransform(); }
    Transform& TpWeaponParent() override { return WeaponParent(); }
    bool DeployParachute() override { return true; }

    // BotSight.cpp: whom he sees, and whom he picks
    bool CanSeeActorFOV(Actor& target);
    bool IsInFOV(const Vector3& position);
    bool CanSeeActorFog(Actor& target, float modifiedDistance);
    float GetFocusRange(FocusType type) const;
    bool OnlyAllowPreferredOrHighPriorityTargets() const;
    bool HasTarget() const;
    bool HasSpottedTarget() override { return HasTarget() && !slowTargetDetection; }
    Ref<Actor> GetTarget() override { return target; }
    void ActivateSlowTargetDetection(float rate);
    void DeactivateSlowTargetDetection() { slowTargetDetection = false; }
    void OnVehicleWasDamaged(Ref<Actor> source, float damage) override;

    // BotAim.cpp: where he looks
    Vector3 FacingDirection() override;
    void LookAt(const Vector3& point) override;
    void LookDirection(const Vector3& direction);
    void StareAt(const Vector3& point, float seconds); // and nowhere else meanwhile
    bool IsStaring() const;
    void FreezeFacingDirection(bool freezes = true); // at most for the rest of his life
    void ApplyRecoil(const Vector3& impulse) override;
    void StartAcquireTargetAimPenaltyAction(float multiplier);
    bool IsAcquiringTarget() const;
    Vector3 GetTargetAcquiredPosition() const;
    float GetSwingMagnitude() const; // metres

    // BotTrigger.cpp: when he shoots
    bool Fire() override;
    bool IsMeleeCharging();
    std::optional<Vector3> FindSmokeTarget() const; // while he throws smoke

    // BotWeaponChoice.cpp: with what
    LoadoutSet GetLoadout() override;
    EvaluatedWeaponEffectiveness Evaluate(const Ref<Weapon>& weapon, Actor& against) const;
    EvaluatedWeaponEffectiveness GetEffectivenessAgainst(Actor& against) const;
    bool HasEffectiveWeaponAgainst(Actor& against) const;
    bool ShouldSwitchWeaponForTarget() const;
    void SwitchToPrimaryWeapon();
    void SwitchToEffectiveWeapon(Actor& against);
    bool Reload() override;

    // BotRepairs.cpp
    void Repair(Vehicle& vehicle);
    bool IsRepairing() const;
    void SwitchToRepairWeapon();

    // BotNerves.cpp: what startles him
    bool IsAlert() override;
    bool IdlePose() override { return !IsAlert(); }
    bool IsStrolling() const; // at ease, and told to take his time
    void SetAlert();
    void SetNotAlert(bool limitSpeed);
    bool IsTakingFire() override;
    Vector3 GetFireDirection() const; // from which he was last shot at
    void MarkTakingFireFrom(const Vector3& direction);
    void ReceivedDamage(bool friendlyFire, float damage, float balanceDamage, const Vector3& point,
                        const Vector3& direction, const Vector3& force) override;
    bool IsFleeing() const;
    void FleeAndDiveFrom(const Vector3& position, float diveTime, float diveRange);

    // BotPosture.cpp: how he holds himself
    float Lean() override;
    bool Crouch() override;
    bool Prone() override;
    void HoldPosture(Stance stance, float lean); // for a second, whatever he'd do by himself

    // BotDuty.cpp: his squad
    Ref<SpawnPoint> SelectedSpawnPoint() override;
    Ref<Squad> GetSquad() override { return squad; }
    bool IsGroupedUp() override { return squad && squad->groupedUp; }
    bool IsOnPlayerSquad() override;
    void OnAssignedToSquad(Squad& newSquad) override;
    void OnDroppedFromSquad() override;
    void ChangeToSquad(Squad& newSquad) override;
    void CreateRogueSquad();
    void CancelOrder(const Order& order);
    bool IsFollowing();
    bool IsFollowingInVehicle() const;
    bool IsAboutToAttackPoint() const;
    bool MayEngage() const;

    // BotFootwork.cpp: how he moves while he fights
    bool AllowCombatOverrideMovement();
    void StrafeTarget();
    bool IsStrafing() const;

    // BotCover.cpp
    bool FindCover() override;
    bool EnterCover(CoverPoint& coverPoint) override;
    bool FindCoverAtPoint(const Vector3& point) override;
    bool FindCoverAwayFrom(const Vector3& point) override;
    bool FindCoverTowards(const Vector3& direction) override;
    void LeaveCover() override;
    void ReachedCover();
    void FindTemporaryCoverTowardsPosition(const Vector3& enemy);
    void FindTemporaryCoverTowardsDirection(const Vector3& direction);
    bool IsInTemporaryCover() const;
    bool IsStayingInCover() const;

    // BotWay.cpp: where he goes. Scripts and modes may take his movement over; then only their own calls,
    // with the override, still move him.
    using VerifyPath = std::function<bool(const Path&)>;
    void Goto(const Vector3& destination, bool isMovementOverride = false);
    void Goto(const MovePathSegment& leg, bool isMovementOverride = false);
    void Goto(const Vector3& destination, const std::vector<Vector3>& appendedNodes,
              PathfindingBoxType graphType, bool isMovementOverride);
    void GotoDirect(const Vector3& targetPoint, bool isMovementOverride = false);
    void GotoCheckCachedTargetNode(const Vector3& targetPoint, bool isMovementOverride = false);
    void GotoTargetVehicle(bool isMovementOverride);
    void FleeFrom(const Vector3& fleePoint);
    void SetGotoVerifyPathDelegate(VerifyPath callback);
    PathfindingBoxType GetPathfindingGraphType() const;
    void CancelPath(bool isMovementOverride = false);
    void RecalculatePath();
    void OverrideDefaultMovement();
    void ReleaseDefaultMovementOverride();
    bool IsBarred(bool isMovementOverride) const; // from moving by himself

    // BotWaypoints.cpp: how far he has come
    bool HasPath() override;
    bool IsCalculatingPath() const;
    Vector3 PathEndPoint() override; // as it was wished
    Vector3 GetLastWaypoint() const; // to which his way really leads
    bool CurrentWaypoint(Vector3& waypoint) override;
    void MarkReachedWaypoint() override;
    Leg GetLeg() const; // only for who has a path on the ground
    std::optional<Vector3> GetFlightTarget() const;
    void NextWaypoint();
    Vector3 GetPointOnWay(float metres) const; // so far ahead
    void EndPath();                            // he has come as far as he can
    Vector3 GetWaypointDelta();                // from him to the next one; zero while he halts
    Vector3 GetTravelPosition() const;
    float GetCornerLean() const;       // 1 to the right, 0: he is at no corner
    Vector3 GetLookAheadPoint() const; // beyond that corner
    float LadderInput() override;
    void EndLadder(const Vector3& exitPosition, const Quaternion& flatFacing) override;

    // BotStride.cpp: how fast
    Vector3 Velocity() override;
    bool IsMoving() override { return HasPath() && !ForceStopVehicle(); }
    Vector3 SwimInput() override;
    Vector2 ParachuteInput() override;
    void OnCancelParachute() override;
    bool IsSprinting() override;
    bool UseSprintingAnimation() override { return IsSprinting() && movementSpeed > 5; }
    void SprintFor(float seconds);
    void Halt(float duration);
    bool ForceStopVehicle() override; // while he halts

    // BotBoarding.cpp: in and out of vehicles
    void GotoAndEnterVehicle(Vehicle& vehicle, bool isMovementOverride = false);
    void LeaveVehicle(bool isMovementOverride = false);
    bool IsEnteringVehicle() const;
    bool EnterSeat(const Ref<Seat>& seat);
    void FillDriverSeat() override;

    // BotDriver.cpp: at the controls
    Vector2 CarInput() override;
    Vector2 BoatInput() override { return CarInput(); }
    bool Countermeasures() override;
    void PopAntiStuckEvent();

    // BotPilot.cpp
    Vector4 HelicopterInput() override;
    Vector4 AirplaneInput() override { return HelicopterInput(); }
    bool IsReadyToPickUpPassengers() override;
    float GetFlightHeight() const; // metres above the ground

    static inline AiParameters PARAMETERS;
    static inline int difficulty = 1;                // whose parameters these are
    static constexpr float NORMAL_WALK_SPEED = 3.2f; // metres per second

    Ref<Transform> eyeTransform, weaponParent;
    Modifier modifier;
    LoadoutPickStrategy loadoutStrategy;
    Ref<Squad> squad;
    bool isSquadLeader = false, cachedIsFollowing = false; // the latter as this frame began
    int squadMemberIndex = 0;
    Ref<Actor> target;
    float targetDistance = 0;
    EvaluatedWeaponEffectiveness targetEffectiveness = EvaluatedWeaponEffectiveness::No;
    bool slowTargetDetection = false;
    float targetDetectionProgress = 0; // from 0 to 1, while he makes his target out slowly
    Ref<CoverPoint> cover;
    bool inCover = false, isInCqcZone = false;
    bool combatMovementHasOverriddenLeaderPath = false;
    float movementSpeed = 0;                         // metres per second
    Ref<Vehicle> targetVehicle, targetRepairVehicle; // the first he is heading for, or sits in
    bool isSeated = false, isDriver = false, aquatic = false, flying = false,
         blockerAhead = false;                    // aquatic and flying: at the controls of such a vehicle
    std::optional<Vector3> parachuteLandPosition; // while he is in the air, as far as he knows

private:
    void ThinkOfVehicle();
    void GiveUpLostVehicle();
    void Board();
    void ThinkOfOrders();
    void ThinkOfTarget();
    Routine FaceDamageSource(Ref<Actor> source);
    Routine AlertSquad();

    Side<BotSight> sight;
    Side<BotAim> aim;
    Side<BotTrigger> trigger;
    Side<BotNerves> nerves;
    Side<BotPosture> posture;
    Side<BotDuty> duty;
    Side<BotFootwork> footwork;
    Side<BotCover> hiding;
    Side<BotWay> way;
    Side<BotStride> stride;
    Side<BotDriver> driver;

    int ticks = 0;                  // since he came to life
    std::array<bool, 7> isBroken{}; // thoughts that ended in an error, until he dies
};
