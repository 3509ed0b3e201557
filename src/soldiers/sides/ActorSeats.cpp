/*
 * Seats a soldier in a vehicle, moves him between seats and puts him back on his feet.
 * EnterVehicle and SwitchSeat only choose a seat; the change itself happens in EnterSeat and
 * LeaveSeat, which keep the soldier's seat, the seat's occupant, the transform's parent and the
 * controller in step. LeaveSeat also starts cannotEnterAction, which CanEnterSeat asks about, and
 * a routine that gives the colliders their usual layers back after a short wait.
 */
#include "soldiers/sides/ActorSeats.h"

#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/animation/Animator.h"
#include "engine/math/Maths.h"
#include "engine/scene/PutInto.h"
#include "engine/scene/Routine.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/ActorIk.h"
#include "soldiers/sides/ActorFall.h"
#include "soldiers/sides/ActorLooks.h"
#include "soldiers/sides/ActorObstacles.h"
#include "soldiers/sides/ActorParachute.h"
#include "soldiers/sides/SeatExit.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedWeapon.h"

#include <algorithm>

namespace
{
/// For a moment a fast vehicle doesn't run over whoever has jumped out of it.
Routine ReactivateCollisionsWith(Actor& actor, bool instantly, Ref<Vehicle> vehicle)
{
    const Vector3 velocity = vehicle->Velocity();
    // The squared speed is compared with 1, so a vehicle slower than 1 counts as standing, and
    // nobody needs protection from it.
    instantly |= Dot(velocity, velocity) < 1;
    // Only the ragdoll colliders change at once; the hitboxes wait out the half second in either
    // case.
    if (instantly)
        ActorLooks::SetColliderLayers(actor.ragdollColliders, Layer::Ragdoll);
    co_await Seconds(0.5f);
    // He may have sat down again during the wait. EnterSeat has then set the seated layers, and
    // they must stay.
    if (actor.seat)
        co_return;
    ActorLooks::SetColliderLayers(actor.hitboxColliders, Layer::Hitbox);
    ActorLooks::SetColliderLayers(actor.ragdollColliders, Layer::Ragdoll);
}
} // namespace

bool Actor::ControllingVehicle() const
{
    return seat && !seat->CanUsePersonalWeapons();
}

bool Actor::CanEnterSeat() const
{
    if (dead || ladder || seat || !seats->cannotEnterAction.TrueDone())
        return false;
    // Someone lying on the ground gets in only while the timer of a natural fall still runs, or
    // while he swims.
    return !fallenOver || !fall->justFellNaturallyAction.TrueDone() || IsSwimming();
}

bool Actor::EnterVehicle(Vehicle& vehicle)
{
    if (vehicle.isLocked)
        return false;
    // Sitting in this vehicle already counts as success, and he keeps the seat he has.
    if (seat && seat->vehicle == Ref<Vehicle>(vehicle))
        return true;
    if (seat)
        LeaveSeat(false);
    if (!CanEnterSeat())
        return false;
    const auto free =
        std::ranges::find_if(vehicle.seats, [](const Ref<Seat>& s) { return !s->IsOccupied(); });
    return free != vehicle.seats.end() && EnterSeat(*free);
}

// An occupied seat needs both: a caller who wants the occupant out and a vehicle that allows
// swapping.
bool Actor::MayTakeSeat(const Seat& wanted, bool kickOutOccupant) const
{
    const Vehicle& vehicle = *wanted.vehicle;
    return wanted.GetGameObject().IsActive() && !vehicle.isLocked && !vehicle.dead &&
           !vehicle.IsHeldByEnemyOf(team) &&
           (!wanted.IsOccupied() || (kickOutOccupant && vehicle.allowPlayerSeatSwap));
}

bool Actor::EnterSeat(Ref<Seat> newSeat, bool kickOutOccupant)
{
    // Everything that can refuse comes before the first change, so a refusal leaves him as he was.
    if (dead || !newSeat || newSeat == seat || !MayTakeSeat(*newSeat, kickOutOccupant))
        return false;
    if (seat)
        LeaveSeat(false);
    Vehicle& vehicle = *newSeat->vehicle;
    CancelClimbObstacle();
    if (fallenOver)
        InstantGetUp();
    if (ladder)
        ExitLadder();
    CutParachutes();
    // Kept in a variable of its own, because the occupant's LeaveSeat empties the seat while he is
    // still needed below.
    const Ref<Actor> occupant = newSeat->occupant;
    if (occupant)
        occupant->LeaveSeat(false);

    animator->SetInteger("seated type", static_cast<int>(newSeat->animation));
    newSeat->SetOccupant(*this);
    PutInto(newSeat->GetTransform(), GetTransform());
    // Set before StartSeated and TakeControls, since both work with the soldier's seat.
    seat = newSeat;
    controller->StartSeated(*seat);
    seats->TakeControls();
    ActorLooks::SetColliderLayers(hitboxColliders, Layer::SeatedHitbox);
    ActorLooks::SetColliderLayers(ragdollColliders, Layer::SeatedHitbox);
    ForceStance(Stance::Stand);
    if (occupant && !occupant->EnterVehicle(vehicle))
        if (const Ref<AiActorController> bot = ActorManager::FindBot(*occupant))
            bot->CreateRogueSquad();
    return true;
}

/// His hands go to whatever the seat has for them.
void ActorSeats::TakeControls()
{
    if (!actor.seat->CanUsePersonalWeapons())
        actor.HolsterActiveWeapon();
    // The seat's first weapon becomes the active one, but activeWeaponSlot keeps the number of his
    // own, so that DrawWeaponAgain can find it later.
    if (actor.seat->HasAnyMountedWeapons())
        actor.Unholster(*actor.seat->weapons[0]);
    actor.ik->handTargetL = actor.seat->handTargetL;
    actor.ik->handTargetR = actor.seat->handTargetR;
    // Each hand is steered separately, and only if the seat has a target for it.
    actor.ik->SetHandIkEnabled(static_cast<bool>(actor.seat->handTargetL),
                               static_cast<bool>(actor.seat->handTargetR));
}

// He must be sitting when this is called, as the seat is used without a check.
void Actor::LeaveSeat(bool forcedByFallingOver)
{
    // The soldier's seat is cleared halfway through, yet EndSeated and the routine at the end
    // still need to know which one it was.
    const Ref<Seat> leftSeat = seat;
    const Vector3 exit = SeatExit(*seat).Find();
    const Quaternion flatFacing = Quaternion::LookRotation(ToGround(seat->GetTransform().GetForward()));
    // Only the seat's weapon is put away. If he holds his own, it stays in his hands, and nothing
    // has to be drawn further down.
    if (activeWeapon && activeWeapon == Ref<Weapon>(seat->activeWeapon))
        HolsterActiveWeapon();
    seat->OccupantLeft();
    seat = {};
    ForceStance(Stance::Stand);
    GetTransform().SetParent(originalParent ? &*originalParent : nullptr);
    GetTransform().SetLocalScale(Vector3::one);
    controller->EndSeated(*leftSeat, exit, flatFacing, forcedByFallingOver);
    GetTransform().SetPositionAndRotation(exit, flatFacing);
    ik->SetHandIkEnabled(false, false);
    fall->startHeight = exit.y;
    // This has to follow the clearing of the seat: while he sits, SwitchWeapon takes the low slot
    // numbers for mounted weapons.
    if (!activeWeapon)
        seats->DrawWeaponAgain();
    seats->cannotEnterAction.Start();
    // From an open seat the ragdoll colliders return at once, from an enclosed one only if the
    // vehicle hardly moves.
    if (GetGameObject().IsActive()) // or else he goes with the whole level
        StartRoutine(ReactivateCollisionsWith(*this, !leftSeat->enclosed, leftSeat->vehicle));
}

void ActorSeats::DrawWeaponAgain()
{
    // The slot he used last may be empty or hold something that is only toggled; then the first
    // proper weapon has to do.
    const Ref<Weapon>& last = actor.weapons.at(actor.activeWeaponSlot);
    if (last && !last->IsToggleable())
        actor.SwitchWeapon(actor.activeWeaponSlot);
    else
        actor.SwitchToFirstAvailableWeapon();
}

bool Actor::SwitchSeat(int targetSeat, bool swapIfOccupied)
{
    if (!seat || !seat->vehicle->allowPlayerSeatChange)
        return false;
    const Vehicle& vehicle = *seat->vehicle;
    if (targetSeat < 0 || targetSeat >= static_cast<int>(vehicle.seats.size()))
        return false;
    const Ref<Seat> target = vehicle.seats[targetSeat], oldSeat = seat;
    const Ref<Actor> occupant = target->occupant;
    if (occupant && !(swapIfOccupied && vehicle.allowPlayerSeatSwap))
        return false;
    // Both leave before either sits down. If he is in seat 0 and wants seat 2, seat 0 must be free
    // before the other can have it. EnterSeat doesn't ask CanEnterSeat, so the pause that
    // LeaveSeat has just started doesn't stop the swap.
    LeaveSeat(false);
    if (occupant && target->occupant == occupant)
    {
        occupant->LeaveSeat(false);
        occupant->EnterSeat(oldSeat);
    }
    return EnterSeat(target);
}

/// With his own weapon he turns to his side, or round to the back.
void ActorSeats::UpdateDirection()
{
    // As long as this is called for a seated soldier, the countdown of his parachute begins anew.
    actor.parachute->ResetCountdown();
    enum
    {
        Forward,
        Left,
        Back,
        Right
    };
    int direction = Forward;
    if (actor.seat->CanUsePersonalWeapons())
    {
        const Vector3 aim =
            actor.seat->GetTransform().InverseTransformDirection(actor.controller->FacingDirection());
        // Straight ahead gives pi / 2, right 0 and behind -pi / 2. Left lies where pi and -pi
        // meet, so it would need two ranges and is simply what remains. Exactly pi / 4 still
        // counts as right.
        const float angle = AtanAngle(ToVector2XZ(aim)); // from right to left
        direction = angle > pi / 4 && angle <= pi * 3 / 4     ? Forward
                    : angle > -pi / 4 && angle <= pi / 4      ? Right
                    : angle > -pi * 3 / 4 && angle <= -pi / 4 ? Back
                                                              : Left;
    }
    actor.animator->SetInteger("seated direction", direction);
}
