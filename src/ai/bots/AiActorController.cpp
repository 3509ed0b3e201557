#include "ai/bots/AiActorController.h"

#include "ai/ways/CoverManager.h"
#include "ai/ways/CoverPoint.h"
#include "battle/ActorManager.h"
#include "core/SMath.h"
#include "engine/content/Content.h"
#include "engine/math/Random.h"
#include "engine/navigation/Seeker.h"
#include "engine/scene/Class.h"
#include "engine/scene/Guard.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponManager.h"

#include <cmath>

void AiActorController::Describe(Class<AiActorController>& type)
{
    type.Field("eyeTransform", &AiActorController::eyeTransform);
    type.Field("weaponParent", &AiActorController::weaponParent);
    type.Method("PopAntiStuckEvent", &AiActorController::PopAntiStuckEvent);
}

void AiActorController::LoadParameters(int difficulty)
{
    constexpr std::array names{"easy", "normal", "hard"};
    const std::string file = std::string("difficulties/") + names.at(difficulty) + ".json";
    PARAMETERS = AiParameters::Read(Content::Read(file), file);
}

void AiActorController::Awake()
{
    seeker = FindComponent<Seeker>();
    if (!seeker)
        seeker = GetGameObject().AddComponent<Seeker>();
    seeker->onPath = [this](const Path& path) { OnPath(path); };
    randomTimeOffset = Random::Range(0, 10);
}

void AiActorController::SpawnAt(const Vector3&, const Quaternion& rotation)
{
    freezeFacingDirection = false;
    target = {};
    isSquadLeader = isInCqcZone = isFleeing = fire = isSprinting = inCover = isSeated = isDriver =
        swimmingToShore = blockerAhead = false;
    cover = {};
    targetVehicle = {};
    cachedTargetNode = {};
    parachuteLandPosition = {};
    recentAntiStuckEvents = 0;
    vehicleSpeedLimitMultiplier = 1;
    seeker->traveller = {};
    movementSpeed = 0;
    for (TimedAction* action : {&takingFireAction, &getInTemporaryCoverAction, &allowAlwaysSprintAction,
                                &deploySmokeAction, &haltAction, &strafeAction})
        action->Stop();
    moveTimeoutAction.Start();
    lookRotation = rotation;
    targetLookDirection = rotation * Vector3(0, 0, 1);
    for (FocusDistance& distance : focus)
        distance.range = 20;
    ticks = 1;
    isBroken = {};
}

void AiActorController::Die(Ref<Actor>)
{
    LeaveCover();
    LeaveVehicle();
    StopRoutines();
    CancelInvoke();
    alertSquadCoroutine = {};
    if (!isDefaultMovementOverridden)
        DropPath();
    seeker->Cancel();
    calculatingPath = false;
    if (squad)
        squad->DropMember(*this);
    ticks = 0;
    fire = false;
}

/// A script has removed him. Nobody shall wait for him.
void AiActorController::OnDestroy()
{
    if (ActorManager::instance)
        ActorManager::Drop(*actor);
}

void AiActorController::EndRagdoll()
{
    if (HasSpottedTarget())
        StartAcquireTargetAimPenaltyAction(1);
    if (swimmingToShore)
        ReachedShore();
    if (cover)
        Goto(cover->GetTransform().GetPosition());
    else if (hasPath)
        RecalculatePath();
}

/// One step of each of his thoughts. One that fails is given up, the others go on.
void AiActorController::TickAiCoroutines()
{
    if (ticks == 0 || ticks++ == 1)
        return;
    using Thought = void (AiActorController::*)();
    constexpr std::pair<const char*, Thought> thoughts[] = {
        {"AiBlocked", &AiActorController::ThinkOfBlocked}, {"AiVehicle", &AiActorController::ThinkOfVehicle},
        {"AiOrders", &AiActorController::ThinkOfOrders},   {"AiTarget", &AiActorController::ThinkOfTarget},
        {"AiWeapon", &AiActorController::ThinkOfWeapon},   {"AiTrack", &AiActorController::ThinkOfTrack},
        {"AiScan", &AiActorController::ThinkOfScan}};
    for (std::size_t i = 0; i < std::size(thoughts); ++i)
        if (ticks != 0 && !isBroken[i])
        {
            isBroken[i] = true;
            Guard(*this, thoughts[i].first, [&] {
                (this->*thoughts[i].second)();
                isBroken[i] = false;
            });
        }
}

void AiActorController::Update()
{
    if (actor->dead)
        return;
    cachedIsFollowing = IsFollowing();
    isInCqcZone = CoverManager::IsInCqcCell(actor->Position());
    UpdateAlertness();
    if (isAlert && !actor->IsSeated())
        UpdateInfantryMovement();
    UpdateMovementSpeed();
    UpdateLadder();
    UpdateDive();
    if (isDriver && !actor->seat->vehicle->isTurret)
        Drive();
    if (slowTargetDetection)
        UpdateSlowDetection();
    if (!HasSpottedTarget())
        UpdateFocus();
    if (actor->parachuteDeployed)
        Glide();
    UpdateLook();
    UpdateLean();
}

void AiActorController::UpdateAlertness()
{
    if (!isAlert && (HasSpottedTarget() || IsTakingFire() || ActorManager::ActorCanHearEnemy(*actor)))
        SetAlert();
}

/// He runs from a grenade until the last moment, then throws himself down.
void AiActorController::UpdateDive()
{
    if (!isFleeing || !fleeAndDiveAction.TrueDone())
        return;
    isFleeing = false;
    const Vector3 way = actor->Position() - fleeFromPosition;
    if (!actor->fallenOver && Length(way) < diveRange)
        actor->KnockOver(Normalize(way) * 200);
}

void AiActorController::UpdateSlowDetection()
{
    float rate = slowTargetDetectionRate;
    if (HasTarget() && targetDistance < 25)
        rate *= 3;
    else if (target && target->stance == Stance::Prone)
        rate *= 0.5f;
    targetDetectionProgress = MoveTowards(targetDetectionProgress, target ? 1 : 0, rate * Time::delta);
    if (targetDetectionProgress < 1)
        return;
    slowTargetDetection = false;
    StartAcquireTargetAimPenaltyAction(1);
}

/// The longer he sees nobody, the farther he looks.
void AiActorController::UpdateFocus()
{
    const float gains[] = {PARAMETERS.FOCUS_DISTANCE_GAIN_INFANTRY, PARAMETERS.FOCUS_DISTANCE_GAIN_VEHICLES,
                           PARAMETERS.FOCUS_DISTANCE_GAIN_HUGE_VEHICLES};
    for (std::size_t i = 0; i < focus.size(); ++i)
        focus[i].range = std::min(focus[i].range + gains[i] * Time::delta, focus[i].max);
}

void AiActorController::LookDirection(const Vector3& direction)
{
    if (Dot(direction, direction) > 0.0001f)
        targetLookDirection = direction;
}

void AiActorController::UpdateLook()
{
    if (freezeFacingDirection)
        return;
    if (const Vector3 direction = FindLookDirection(); direction != Vector3())
        targetLookDirection = direction;
    const Quaternion goal = Quaternion::LookRotation(targetLookDirection);
    lookRotation =
        RotateTowards(SMath::DampSlerp(lookRotation, goal, 0.005f, Time::delta), goal, 5 * Time::delta);
    const auto t = static_cast<float>(Time::now) + randomTimeOffset;
    const Vector3 sway(std::sin(3.1f * t), std::cos(5.3f * t), std::cos(3.7f * t));
    facingDirectionVector = lookRotation * Vector3(0, 0, 1) + sway * PARAMETERS.AIM_BASE_SWAY;
}

/// Zero: as before.
Vector3 AiActorController::FindLookDirection()
{
    const Ref<Weapon>& weapon = actor->activeWeapon;
    const bool isArmed = weapon && weapon->unholstered;
    if (!deploySmokeAction.TrueDone())
    {
        if (!isArmed)
            return smokeTarget - actor->Position();
        const Vector3 muzzle = actor->WeaponMuzzlePosition();
        return smokeTarget - muzzle + weapon->GetLead(muzzle, smokeTarget, {});
    }
    if (isAlert && IsRepairing())
        return targetRepairVehicle->GetTransform().GetPosition() - actor->Position() - Vector3(0, 0.4f, 0);
    if (isAlert && HasSpottedTarget())
    {
        if (!isArmed)
            return target->CenterPosition() - actor->CenterPosition();
        const auto t = static_cast<float>(Time::now) + randomTimeOffset;
        const Vector3 swing(std::sin(4.1f * t), std::cos(7.3f * t), std::cos(5.7f * t));
        return GetTargetAcquiredPosition() - actor->WeaponMuzzlePosition() +
               weapon->GetLead(actor->Position(), target->Position(), target->Velocity()) +
               swing * GetSwingMagnitude();
    }
    if (isAlert && hasPath && !actor->IsSeated())
        return infantryPathLookAheadPoint - actor->CenterPosition();
    if (!isAlert && actor->IsSeated())
        return actor->seat->GetTransform().GetForward();
    return !isAlert && hasPath ? currentWaypoint - lastWaypoint : Vector3();
}

void AiActorController::UpdateLean()
{
    float wanted = 0;
    const Ref<Weapon>& weapon = actor->activeWeapon;
    const bool isBusy =
        weapon && (weapon->reloading || (weapon->configuration.cooldown > 0.3f && weapon->CoolingDown()));
    if (inCover && cover && cover->type != CoverPointType::Crouch)
        wanted = isBusy ? 0 : cover->type == CoverPointType::LeanLeft ? -1 : 1;
    else if (isInCqcZone && isTraversingCorner)
        wanted = nextWaypointCornerLean;
    lean = MoveTowards(lean, wanted, 2 * Time::delta);
}

bool AiActorController::Crouch()
{
    const Ref<Weapon>& weapon = actor->activeWeapon;
    if (inCover && cover)
        return cover->type == CoverPointType::Crouch && weapon &&
               (weapon->reloading || (weapon->configuration.cooldown > 0.3f && weapon->CoolingDown()));
    if (isFleeing || isSprinting || !isAlert)
        return false;
    if (!IsMoving() || IsTakingFire())
        return true;
    return squad && squad->HasPlayerLeader() && squad->leader->Crouch();
}

bool AiActorController::Prone()
{
    if (actor->activeWeapon && !actor->activeWeapon->allowProne)
        return false;
    if (!hasPath && HasSpottedTarget() && engageTargetWhileProne)
        return true;
    return cachedIsFollowing && squad && squad->leader && squad->leader->actor->stance == Stance::Prone;
}

bool AiActorController::Reload()
{
    const Ref<Weapon>& weapon = actor->activeWeapon;
    return weapon && weapon->unholstered && weapon->IsEmpty() && Random::RangeInt(0, 2) == 0;
}

Ref<SpawnPoint> AiActorController::SelectedSpawnPoint()
{
    return Random::Value() < 0.3f ? ActorManager::RandomSpawnPointForTeam(actor->team)
                                  : ActorManager::RandomFrontlineSpawnPointForTeam(actor->team);
}

LoadoutSet AiActorController::GetLoadout()
{
    LoadoutSet loadout;
    loadout.primary = WeaponManager::GetAiWeaponPrimary(loadoutStrategy, actor->team);
    loadout.secondary = WeaponManager::GetAiWeaponSecondary(loadoutStrategy, actor->team);
    loadout.gear1 = WeaponManager::GetAiWeaponSmallGear(loadoutStrategy, actor->team);
    LoadoutPickStrategy second = loadoutStrategy;
    if (second.type == LoadoutType::Normal)
        second.type = Random::Value() < 0.2f ? LoadoutType::AntiArmor : LoadoutType::Normal;
    else if (loadout.gear1 && loadout.gear1->type == second.type)
        second.type = LoadoutType::Normal;
    second.distance = WeaponDistance::Any;
    loadout.gear2 = WeaponManager::GetAiWeaponAllGear(second, actor->team);
    return loadout;
}
