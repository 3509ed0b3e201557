/*
 * Takes a bot into a vehicle, through the ride and out again. An order sets targetVehicle and
 * reserves a seat; ThinkOfVehicle then drops that target or boards it when he is near. StartSeated
 * and EndSeated switch isSeated, isDriver and the seeker's traveller between riding and walking,
 * and much of the rest relies on those flags. A driver also checks speed zones, passengers and
 * whether he is stuck, which can end in the squad going on by foot. Repairing vehicles and turning
 * towards whoever damaged his own are handled here too.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/navigation/Seeker.h"
#include "engine/physics/Collider.h"
#include "engine/platform/Log.h"
#include "engine/scene/Routine.h"
#include "places/SpeedLimitZone.h"
#include "soldiers/Seat.h"
#include "soldiers/body/Hitbox.h"
#include "vehicles/MountedWeapon.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

namespace
{
constexpr float MAX_ENTER_SEAT_DISTANCE = 4, REPAIR_MAX_DISTANCE = 2, VEHICLE_STUCK_DISTANCE = 0.4f; // metres
constexpr float VEHICLE_STUCK_TIME = 1.5f, ANTI_STUCK_EVENT_LIFETIME = 30; // seconds
constexpr int MAX_RECENT_ANTI_STUCK_EVENTS = 2;
} // namespace

void AiActorController::GotoAndEnterVehicle(Vehicle& vehicle, bool isMovementOverride)
{
    if (IsBarred(isMovementOverride) || (actor->seat && actor->seat->vehicle == Ref<Vehicle>(vehicle)))
        return;
    // Changing vehicles first gives back the old reservation and clears targetVehicle, so the new
    // vehicle gets a reservation of its own below. If the new one turns out inactive, he has still
    // left the old one.
    if (targetVehicle && targetVehicle != Ref<Vehicle>(vehicle))
        LeaveVehicle(isMovementOverride);
    if (!vehicle.GetGameObject().IsActive())
        return;
    // A repeated order for the same vehicle finds targetVehicle set and reserves no second seat.
    if (!targetVehicle)
        vehicle.ReserveSeat();
    targetVehicle = vehicle;
    GotoTargetVehicle(true);
}

void AiActorController::LeaveVehicle(bool isMovementOverride)
{
    // The reservation is dropped while targetVehicle still points at the vehicle that holds it.
    if (targetVehicle)
        targetVehicle->DropSeatReservation();
    if (actor->IsSeated())
        actor->LeaveSeat(false);
    else if (targetVehicle)
        CancelPath(isMovementOverride);
    targetVehicle = {};
}

bool AiActorController::IsEnteringVehicle() const
{
    return targetVehicle && !targetVehicle->dead && !isSeated;
}

void AiActorController::FillDriverSeat()
{
    if (actor->IsSeated())
        actor->SwitchSeat(0, false);
}

bool AiActorController::IsReadyToPickUpPassengers()
{
    return actor->seat && !actor->seat->vehicle->IsAircraft();
}

void AiActorController::ThinkOfBlocked()
{
    constexpr float lookAhead = 1; // seconds
    // The flag is cleared only while he has a path; without one the last finding stands.
    // ThinkOfWeapon sounds the horn by it.
    if (hasPath)
        blockerAhead = false;
    if (!actor->seat || !actor->seat->vehicle->HasBlockSensor())
        return;
    // The mask limits the test to hitboxes. The first teammate found is enough, and enemies in the
    // way don't count as blockers.
    for (const Ref<Collider>& collider : actor->seat->vehicle->BlockTest(lookAhead, 1 << Hitbox::LAYER))
        if (const Ref<Hitbox> hitbox = collider->FindComponent<Hitbox>();
            hitbox && hitbox->parent && hitbox->parent->team == actor->team)
        {
            blockerAhead = true;
            blockerPosition = hitbox->parent->GetTransform().GetPosition();
            return;
        }
}

void AiActorController::ThinkOfVehicle()
{
    if (targetVehicle && !isSeated &&
        (!targetVehicle->GetGameObject().IsActive() || targetVehicle->IsHeldByEnemyOf(actor->team)))
        LeaveVehicle(); // his seat is free for somebody else, should it come back
    WatchMissiles();
    if (isDriver)
        UpdateDriver();
    // LeaveVehicle above may have cleared targetVehicle, so it is tested again. The distance runs
    // to the vehicle's own position, hence the added radius: with a pathingRadius of 3 he boards
    // from less than 7 metres.
    if (!isSeated && targetVehicle && actor->CanEnterSeat() &&
        Distance(actor->CenterPosition(), targetVehicle->GetTransform().GetPosition()) <
            targetVehicle->pathingRadius + MAX_ENTER_SEAT_DISTANCE)
        Board();
}

/// The countermeasures come some time after a missile was noticed.
void AiActorController::WatchMissiles()
{
    if (isDriver && actor->seat->vehicle->IsBeingTrackedByMissile())
        return;
    // While nothing tracks the vehicle, the delay is started afresh on each call. Once a missile
    // does, the restarts cease and the last random delay runs out, which is what Countermeasures
    // waits for.
    countermeasureReactAction.StartLifetime(Random::Range(PARAMETERS.MISSILE_LAUNCH_COUNTERMEASURE_TIME_MIN,
                                                          PARAMETERS.MISSILE_LAUNCH_COUNTERMEASURE_TIME_MAX));
}

bool AiActorController::Countermeasures()
{
    // isDriver comes first because a bot on foot has no seat to look through.
    return isDriver && actor->seat->vehicle->IsBeingTrackedByMissile() &&
           countermeasureReactAction.TrueDone();
}

/// Who finds no seat any more goes his own way.
void AiActorController::Board()
{
    CancelPath();
    // The reference is taken before LeaveVehicle, which clears targetVehicle.
    Vehicle& vehicle = *targetVehicle;
    if (vehicle.IsFull())
    {
        LeaveVehicle();
        return CreateRougeSquad();
    }
    // False just for a plain member who boards his own squad's squadVehicle outside the player's
    // squad; that leaves the wheel to his leader.
    const bool mayDrive =
        !squad || squad->squadVehicle != targetVehicle || isSquadLeader || IsOnPlayerSquad();
    EnterSeat(vehicle.GetEmptySeat(mayDrive));
}

void AiActorController::StartSeated(Seat& seat)
{
    const Vehicle& vehicle = *seat.vehicle;
    carInput = {};
    StartAcquireTargetAimPenaltyAction(1);
    isSeated = true;
    isDriver = seat.IsDriverSeat();
    aquatic = isDriver && vehicle.IsWatercraft();
    antiStuck = AntiStuck::None;
    // CheckStuck counts standing time from here; an old sample time could make a vehicle seem
    // stuck as soon as he sits down.
    lastSampleTime = Time::now;
    // Whoever drives decides the way, so he takes over the squad, unless the player leads it or
    // the vehicle is a turret.
    if (isDriver && squad && !squad->HasPlayerLeader() && !vehicle.isTurret)
        squad->MakeLeader(*this);
    SetTraveller(vehicle);
    if (!seat.weapons.empty())
    {
        // All three directions are set together, so he starts out looking along the first weapon's
        // muzzle instead of turning there from his old view.
        facingDirectionVector = targetLookDirection = seat.weapons[0]->CurrentMuzzle().GetForward();
        lookRotation = Quaternion::LookRotation(facingDirectionVector);
    }
}

/// Where the vehicle may go, and how far it keeps from corners.
void AiActorController::SetTraveller(const Vehicle& vehicle)
{
    constexpr std::uint32_t notUnderwater = ~(1u << PathfindingManager::UNDERWATER_TAG);
    Traveller& traveller = seeker->traveller;
    traveller.radius = vehicle.pathingRadius;
    // All tags are open to craft that can swim; for the others the underwater bit alone is taken
    // out of the mask.
    traveller.tags = vehicle.IsAmphibious() || vehicle.IsWatercraft() ? ~0u : notUnderwater;
    traveller.exactEnd = vehicle.IsWatercraft() && vehicle.aiType != AiType::Roam;
}

void AiActorController::EndSeated(Seat& leftSeat, const Vector3& exitPosition, const Quaternion&,
                                  bool forcedByFallingOver)
{
    StartAcquireTargetAimPenaltyAction(1);
    // Someone knocked out of an open seat stays where he fell. From an enclosed one he is put at
    // the exit even then.
    if (!forcedByFallingOver || leftSeat.enclosed)
        GetTransform().SetPosition(exitPosition);
    // These go together: code that finds isDriver or isSeated set reaches through actor->seat
    // without asking.
    isSeated = isDriver = aquatic = false;
    haltAction.Stop();
    seeker->traveller = {};
    // The path was sought for the vehicle's radius and tags, so it is dropped unless his movement
    // is overridden.
    if (!isDefaultMovementOverridden)
        DropPath();
}

void AiActorController::UpdateDriver()
{
    const Vehicle& vehicle = *actor->seat->vehicle;
    // Starts from 1 each time, so leaving a zone lifts its limit. Where zones overlap the lowest
    // wins: 0.8 and 0.5 give 0.5.
    vehicleSpeedLimitMultiplier = 1;
    for (const Ref<SpeedLimitZone>& zone : ActorManager::instance->speedLimitZones)
        if (zone->IsInside(actor->Position()))
            vehicleSpeedLimitMultiplier = std::min(vehicleSpeedLimitMultiplier, zone->speedMultiplier);
    if (vehicle.isTurret)
        return;
    // An up vector pointing below the horizon means the boat has capsized. This stands before the
    // path check, so a boat without a path is given up too.
    if (isSquadLeader && vehicle.IsWatercraft() && vehicle.GetTransform().GetUp().y < 0)
        return GiveUpVehicle();
    if (!hasPath)
        return;
    waitForPlayer = !vehicle.IsFull() && !IsOnPlayerSquad() && PlayerIsApproaching();
    canTurnCarTowardsWaypoint = vehicle.CanTurnTowards(vectorPath[waypoint] - GetTravelPosition());
    // Standing still to pick up passengers would otherwise be taken for being stuck.
    if (!squad || !squad->pickingUpPassengers)
        CheckStuck();
}

/// Whoever doesn't get on backs for a moment, drives on for another, then looks for a new way.
void AiActorController::CheckStuck()
{
    const Vehicle& vehicle = *actor->seat->vehicle;
    const Vector3 place = vehicle.GetTransform().GetPosition();
    if (antiStuck != AntiStuck::None)
    {
        // One timer serves both phases: when it runs out in Reverse it is started again for
        // Forward, and when Forward ends a new path is sought.
        if (!forceAntiStuckReverseAction.TrueDone())
            return;
        const bool wasReversing = antiStuck == AntiStuck::Reverse;
        antiStuck = wasReversing ? AntiStuck::Forward : AntiStuck::None;
        lastSampleTime = Time::now;
        return wasReversing ? forceAntiStuckReverseAction.Start() : RecalculatePath();
    }
    // The sample moves along while he halts on purpose or gets on. Creeping 0.3 metres from it in
    // over 1.5 seconds counts as stuck; 0.5 metres starts the count again.
    if (!haltAction.TrueDone() || Distance(place, lastSampledVehiclePosition) > VEHICLE_STUCK_DISTANCE)
    {
        lastSampledVehiclePosition = place;
        lastSampleTime = Time::now;
    }
    else if (Time::now - lastSampleTime > VEHICLE_STUCK_TIME)
    {
        // A boat aground gains nothing from reversing, so it is given up at once.
        if (vehicle.IsWatercraft() && vehicle.aiType != AiType::Roam && !vehicle.IsInWater())
            return GiveUpVehicle();
        PushAntiStuckEvent();
        // PushAntiStuckEvent can send the squad on by foot, so whether he still sits is asked
        // after it.
        antiStuck = isSeated ? AntiStuck::Reverse : AntiStuck::None;
        forceAntiStuckReverseAction.Start();
    }
}

void AiActorController::GiveUpVehicle()
{
    // Marked first, while he surely has a seat; ContinueOnFoot may take him out of it.
    actor->seat->vehicle->stuck = true;
    if (squad)
        squad->ContinueOnFoot();
}

void AiActorController::PushAntiStuckEvent()
{
    // Three events are let pass, raising the count to 3; a fourth before one has expired finds 3 >
    // 2 and marks the vehicle stuck.
    if (recentAntiStuckEvents > MAX_RECENT_ANTI_STUCK_EVENTS)
    {
        actor->seat->vehicle->stuck = true;
        if (isSquadLeader && squad->allowAutoLeaveVehicle)
            squad->ContinueOnFoot();
        recentAntiStuckEvents = 0;
        // Pops still pending for the forgotten events would take the new count below zero.
        CancelInvoke("PopAntiStuckEvent");
    }
    ++recentAntiStuckEvents;
    Invoke("PopAntiStuckEvent", ANTI_STUCK_EVENT_LIFETIME);
}

void AiActorController::PopAntiStuckEvent()
{
    --recentAntiStuckEvents;
}

bool AiActorController::IsFollowingInVehicle() const
{
    return squad && squad->HasPlayerLeader() && isDriver && squad->shouldFollow;
}

void AiActorController::Repair(Vehicle& vehicle)
{
    targetRepairVehicle = vehicle;
    const Quaternion turn = Quaternion::Euler({0, Random::Range(0, 360), 0});
    // A random point on a circle around the vehicle, so that several repairers spread out.
    Goto(vehicle.GetTransform().GetPosition() + turn * Vector3(0, 0, vehicle.GetAvoidanceCoarseRadius()));
}

bool AiActorController::IsRepairing() const
{
    // The radius is taken off because Repair sends him to that circle, not to the centre: with a
    // radius of 3 he may work from less than 5 metres.
    return squad && squad->order && squad->order->type == OrderType::Repair &&
           getInTemporaryCoverAction.TrueDone() && targetRepairVehicle &&
           Distance(actor->Position(), targetRepairVehicle->GetTransform().GetPosition()) -
                   targetRepairVehicle->GetAvoidanceCoarseRadius() <
               REPAIR_MAX_DISTANCE;
}

void AiActorController::SwitchToRepairWeapon()
{
    for (int slot = 0; slot < static_cast<int>(actor->weapons.size()); ++slot)
        if (actor->weapons[slot] && actor->weapons[slot]->CanRepair())
            return actor->SwitchWeapon(slot);
    Log("Failed to switch to repair weapon!");
}

void AiActorController::OnVehicleWasDamaged(Ref<Actor> source, float damage)
{
    constexpr float VEHICLE_DAMAGE_FACE_SOURCE_THRESHOLD = 400;
    // A target that his weapon suits best, or one of high priority, isn't given up for the
    // shooter.
    const bool isBusy = HasTarget() && (targetEffectiveness == EvaluatedWeaponEffectiveness::Preferred ||
                                        target->IsHighPriorityTarget());
    if (source && damage > VEHICLE_DAMAGE_FACE_SOURCE_THRESHOLD && source->team != actor->team && !isBusy &&
        HasEffectiveWeaponAgainst(*source))
        StartRoutine(FaceDamageSource(source));
}

// The source is taken by value, as the routine goes on after its caller has returned.
Routine AiActorController::FaceDamageSource(Ref<Actor> source)
{
    co_await Seconds(PARAMETERS.REACTION_TIME);
    // During the reaction time the source may have vanished, or he may have picked a target he is
    // bound to keep for now.
    if (!source || (HasTarget() && !keepTargetAction.TrueDone()))
        co_return;
    DropTarget();
    // He looks somewhere within 5 metres of the shooter, not straight at him. The pause that
    // follows keeps NewWaypoint from turning his eyes back to the path.
    LookAt(source->CenterPosition() + Random::InsideUnitSphere() * 5);
    lookAroundDisabledAction.StartLifetime(2);
    onlyPreferredOrHighPriorityTargetAction.Start();
}
