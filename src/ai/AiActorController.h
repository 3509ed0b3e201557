/*
 * Declares the mind of a bot as a set of answers that his body asks for. Thinking stores its
 * decisions in fields such as `target`, `fire`, `hasPath` and `facingDirectionVector`, and the
 * short overrides hand them out between two thoughts without deciding anew. Timers cover what
 * holds only for a while, such as being under fire or standing still. Target, squad and cover are
 * references that may be empty, so most questions here test them first.
 */
#pragma once

#include "ai/AiParameters.h"
#include "ai/PathfindingBoxType.h"
#include "ai/Squad.h"
#include "core/TimedAction.h"
#include "core/soldier/Actor.h"
#include "core/soldier/IdleController.h"
#include "engine/navigation/Path.h"
#include "weapons/WeaponEntry.h"

#include <functional>

// Only references to these two are held here, so their names are enough. Code that looks inside
// them has to include their headers.
class Ladder;
class Seeker;

/// How well the best of a bot's weapons suits a target.
enum class EvaluatedWeaponEffectiveness
{
    // Listed from worst to best, so a later value compares as greater. A new one has to go in at
    // its rank and not simply at the end.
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
    // Loads the normal difficulty, the same level that PARAMETERS starts with.
    static void SetupParameters() { LoadParameters(1); }
    static void LoadParameters(int difficulty); // 0 easy, 1 normal, 2 hard

    // AiActorController.cpp: life, and what he does in every frame
    void Awake() override;
    void Update() override;
    void SpawnAt(const Vector3& position, const Quaternion& rotation) override;
    void Die(Ref<Actor> killer) override;
    void EndRagdoll() override;
    void TickAiCoroutines(); // five times a second
    LoadoutSet GetLoadout() override;
    Ref<SpawnPoint> SelectedSpawnPoint() override;
    // Hands out the direction that was stored last, so it stays the same until the next thought
    // changes it.
    Vector3 FacingDirection() override { return facingDirectionVector; }
    float Lean() override { return lean; }
    bool Crouch() override;
    bool Prone() override;
    bool Reload() override;
    // The exact opposite of `isAlert`, which begins as true: a new bot doesn't stand idly until
    // something sets him at ease.
    bool IdlePose() override { return !isAlert; }
    bool DeployParachute() override { return true; }
    Transform& WeaponParent() override { return weaponParent ? *weaponParent : GetTransform(); }
    Transform& TpWeaponParent() override { return WeaponParent(); }
    // Measured from the actor's position and not from his eyes, and not normalized: an actor at
    // (2, 0, 0) looking at (2, 0, 5) passes on (0, 0, 5). The actor has to be set.
    void LookAt(const Vector3& point) override { LookDirection(point - actor->Position()); }
    void LookDirection(const Vector3& direction);

    // BotPerception.cpp: whom he sees, and whom he picks
    void UpdateCanSee(Actor&) {}
    bool CanSeeActorFOV(Actor& target);
    bool CanSeeActorFog(Actor& target, float modifiedDistance);
    // The type is used directly as an index, so FocusType must keep to the values 0 to 2 unless
    // `focus` grows with it.
    float GetFocusRange(FocusType type) const { return focus[static_cast<int>(type)].range; }
    EvaluatedWeaponEffectiveness GetEffectivenessAgainst(Actor& target);
    bool OnlyAllowPreferredOrHighPriorityTargets() const
    {
        // The restriction holds for as long as the timer runs and ends by itself.
        return !onlyPreferredOrHighPriorityTargetAction.TrueDone();
    }
    // A target that has died stays in the field until it is replaced or dropped, so the reference
    // alone doesn't mean that there is somebody to fight.
    bool HasTarget() const { return target && !target->dead; }
    // With slow detection on, he may have a target and still not have spotted it; both questions
    // are needed to tell these cases apart.
    bool HasSpottedTarget() override { return HasTarget() && !slowTargetDetection; }
    // Hands out the bare reference, which may be empty or lead to somebody dead. Ask HasTarget
    // before relying on it.
    Ref<Actor> GetTarget() override { return target; }
    void SetTarget(Actor& newTarget);
    void DropTarget();
    void ActivateSlowTargetDetection(float rate);
    // Clears only the flag; the progress and the rate keep their last values.
    void DeactivateSlowTargetDetection() { slowTargetDetection = false; }
    void StartAcquireTargetAimPenaltyAction(float multiplier);
    Vector3 GetTargetAcquiredPosition() const;

    // BotWeaponUse.cpp: when he shoots, and with what
    bool Fire() override { return fire && !isSprinting; }
    void ApplyRecoil(const Vector3& impulse) override;
    bool IsMeleeCharging();
    // True while the timer runs, so it describes a short time after the shot and not just one
    // frame.
    bool JustFired() const { return !justFiredAction.TrueDone(); }
    void SwitchToPrimaryWeapon();
    void SwitchToEffectiveWeapon(Actor& against);

    // BotOrders.cpp: his squad, and what startles him
    Ref<Squad> GetSquad() override { return squad; }
    // A bot without a squad is never grouped up. MayEngage treats the same case the other way
    // round and says yes.
    bool IsGroupedUp() override { return squad && squad->groupedUp; }
    bool IsOnPlayerSquad() override;
    void OnAssignedToSquad(Squad& newSquad) override;
    void OnDroppedFromSquad() override;
    void ChangeToSquad(Squad& newSquad) override;
    void CreateRougeSquad();
    bool IsFollowing();
    bool IsAlert() override { return isAlert; }
    void SetAlert();
    void SetNotAlert(bool limitSpeed);
    // A melee charge hides the fire: while he charges the answer is no, even though the timer is
    // still running. IsMeleeCharging isn't const, and so this can't be either.
    bool IsTakingFire() override { return !takingFireAction.TrueDone() && !IsMeleeCharging(); }
    void MarkTakingFireFrom(const Vector3& direction);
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
    // Needs both a cover and a running timer. Once the time is over he may still have his cover,
    // but it no longer counts as temporary.
    bool IsInTemporaryCover() const { return cover && !getInTemporaryCoverAction.TrueDone(); }

    // BotPaths.cpp: where he goes
    void Goto(const Vector3& destination, bool isMovementOverride = false);
    void GotoDirect(const Vector3& targetPoint, bool isMovementOverride = false);
    void CancelPath(bool isMovementOverride = false);
    void RecalculatePath();
    // From here on IsBarred says yes to every movement that isn't marked as an override. This has
    // no time limit, so whoever calls it must also call ReleaseDefaultMovementOverride.
    void OverrideDefaultMovement() { isDefaultMovementOverridden = true; }
    void ReleaseDefaultMovementOverride() { isDefaultMovementOverridden = false; }
    bool HasPath() override { return hasPath; }
    bool IsCalculatingPath() const { return calculatingPath; }
    // Answers with the last stored point even when there is no path; ask HasPath first if that
    // matters.
    Vector3 PathEndPoint() override { return lastGotoPoint; }
    bool CurrentWaypoint(Vector3& waypoint) override;
    // Only leaves a mark. The index of the waypoint isn't changed here.
    void MarkReachedWaypoint() override { reachedWaypoint = true; }

    // BotMovement.cpp: how he gets there
    Vector3 Velocity() override;
    // A halt makes this false but leaves `hasPath` alone, so he has not lost his way when the halt
    // is over.
    bool IsMoving() override { return hasPath && haltAction.TrueDone(); }
    Vector3 SwimInput() override;
    float LadderInput() override;
    Vector2 ParachuteInput() override;
    // The same flag also keeps Fire from answering yes: he doesn't shoot while he sprints.
    bool IsSprinting() override { return isSprinting; }
    // Sprinting slowly looks like running: at exactly 5 metres per second the answer is still no.
    bool UseSprintingAnimation() override { return isSprinting && movementSpeed > 5; }
    void EndLadder(const Vector3& exitPosition, const Quaternion& flatFacing) override;
    // The caller's duration takes the place of the length given to the timer below. HasPath still
    // answers yes in the meantime.
    void Halt(float duration) { haltAction.StartLifetime(duration); }

    // Static, so all bots share one set. Changing it changes every bot at once; what is meant for
    // a single one belongs in `modifier`.
    static inline AiParameters PARAMETERS = PARAMETERS_NORMAL;

    Ref<Transform> eyeTransform, weaponParent;
    Modifier modifier;
    LoadoutPickStrategy loadoutStrategy;
    Ref<Squad> squad;
    bool isSquadLeader = false;
    int squadMemberIndex = 0;
    // May be empty or dead, which is why HasTarget tests both.
    Ref<Actor> target, lastTarget;
    float targetDistance = 0;
    bool slowTargetDetection = false;
    Ref<CoverPoint> cover;
    bool inCover = false;
    bool combatMovementHasOverridenLeaderPath = false;
    float movementSpeed = 0; // metres per second

private:
    // The rows of `focus` are filled in this order: {1000, 50, 20} is max 1000, offset 50 and
    // range 20. Moving a field would silently mix up the numbers.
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

    void ThinkOfTarget();
    void ThinkOfTrack();
    void ThinkOfScan();
    // Uses the target without a test, so it may only be called while there is one.
    bool KeepTarget() const { return target->IsHighPriorityTarget(); }
    void HaltForWeapon();
    Vector3 LookAround();
    Vector3 SquadFacingBias() const;
    EvaluatedWeaponEffectiveness Evaluate(const Ref<Weapon>& weapon, Actor& against) const;
    void CheckEngageTargetWhileProne();

    void ThinkOfWeapon();
    bool UseSmoke();
    // `thrown` is a method of Squad without arguments or result, so that one routine can serve
    // different bags and each can name its own.
    bool UseBag(bool isCarried, int slot, bool isNeeded, bool isCoolingDown, void (Squad::*thrown)());
    void ReloadEverything();
    bool ShouldSwitchWeaponForTarget();
    bool HasEffectiveWeaponAgainst(Actor& against);
    void ShootAtTarget(Weapon& weapon);
    bool IsFriendInTheWay(const Vector3& muzzle, const Vector3& direction, float distance) const;
    float GetSwingMagnitude() const;
    bool SpamFire() const;
    // Only a squad can hold his fire; a bot on his own may engage whenever he likes.
    bool MayEngage() const { return !squad || squad->MayEngageTarget(); }

    void ThinkOfOrders();
    void MoveInCombat();
    void StrafeTarget();
    bool AllowCombatOverrideMovement();
    Routine AlertSquad();

    bool IsBarred(bool isMovementOverride) const
    {
        // Both parts are needed: without an override in force nothing is barred, and a movement
        // marked as an override passes in any case.
        return isDefaultMovementOverridden && !isMovementOverride;
    }
    void DropPath();
    void OnPath(const Path& path);
    void FindLadders(const Path& path);
    void TrimStart();
    void NextWaypoint();
    void NewWaypoint(const Vector3& origin, const Vector3& goal);
    void PathDone();
    Vector3 GetWaypointDelta();
    void GotoFollowPoint();
    void FleeFrom(const Vector3& fleePoint);

    void UpdateInfantryMovement();
    void UpdateMovementSpeed();
    float GetWantedSpeed();
    bool ShouldSprint();
    void UpdateLadder();

    int ticks = 0;                  // since he came to life
    // The braces set all six to false. The size is fixed, so another thought with an entry here
    // needs a larger array.
    std::array<bool, 6> isBroken{}; // thoughts that ended in an error, until he dies

    // Look and aim
    Quaternion lookRotation;
    // Both start as a unit vector straight ahead, so there is a usable direction before the first
    // thought; a zero vector would have none.
    Vector3 targetLookDirection{0, 0, 1}, facingDirectionVector{0, 0, 1};
    float randomTimeOffset = 0, lean = 0, targetDetectionProgress = 0, slowTargetDetectionRate = 1;
    Vector3 lastSeenTargetPosition, lastSeenTargetVelocity, acquireTargetOffset;
    EvaluatedWeaponEffectiveness targetEffectiveness = EvaluatedWeaponEffectiveness::No;
    bool engageTargetWhileProne = false, isInCqcZone = false;
    // One row for each FocusType. All ranges start at 20, so GetFocusRange gives 20 for any of
    // them until they are changed.
    std::array<FocusDistance, 3> focus{{{1000, 50, 20}, {3000, 300, 20}, {10000, 2000, 20}}}; // by FocusType

    // Trigger
    bool fire = false, spamFireInput = false;
    Vector3 smokeTarget;

    // Nerves
    bool isAlert = true, forceUnalertMovementSpeed = false, isFleeing = false;
    Vector3 takingFireDirection, fleeFromPosition;
    float diveRange = 0;
    RoutineHandle alertSquadCoroutine;

    // Way
    Ref<Seeker> seeker;
    // `hasPath` is cleared at the start of each thought in TickAiCoroutines and set again only if
    // there is still far enough to go.
    bool hasPath = false, calculatingPath = false, isDefaultMovementOverridden = false,
         reachedWaypoint = false;
    std::vector<Vector3> vectorPath;
    std::vector<LadderPathSection> laddersInPath;
    int waypoint = 0;
    float waypointDistance = 0, nextWaypointCornerLean = 0;
    bool hasFutureWaypoint = false, nextWaypointIsCorner = false, isTraversingCorner = false,
         isSprinting = false, cachedIsFollowing = false;
    Vector3 lastWaypoint, currentWaypoint, futureWaypoint, lastGotoPoint, infantryPathLookAheadPoint;
    int gotoFollowPointIterationCooldown = 0;

    // Timers are asked with TrueDone, and which answer counts depends on the question: JustFired
    // and IsTakingFire want theirs still running, while IsMoving wants `haltAction` done. Mind the
    // negation when adding another.
    TimedAction acquireTargetAction{1}, onlyPreferredOrHighPriorityTargetAction{2}, keepTargetAction{8},
        meleeChargeAction{10}, lookAroundDisabledAction{1};
    TimedAction allowInstantReloadAction{4}, justFiredAction{1.5f}, holdDownFireAction{1},
        forceAimFireAction{4}, deploySmokeAction{2};
    TimedAction getInTemporaryCoverAction{2.5f}, haltAction{1}, strafeAction{1}, stayInCoverAction{3},
        takingFireAction{3}, fleeAndDiveAction{1};
    TimedAction sprintAction{1}, allowAlwaysSprintAction{5}, moveTimeoutAction{3},
        gotoFollowPointCooldown{0.4f};
};
