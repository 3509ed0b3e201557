/*
 * Brings a bot to a vehicle, into a seat and out again. GotoAndEnterVehicle reserves a seat and
 * sends him off, Board lets him in once he is near, and LeaveVehicle undoes either stage. They
 * share targetVehicle, which goes together with one reserved seat, so it must be given up through
 * LeaveVehicle or the seat stays reserved.
 */
#include "ai/mind/BotSide.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

Vehicle& BotSide::GetVehicle() const
{
    return *bot.actor->seat->vehicle;
}

void AiActorController::GotoAndEnterVehicle(Vehicle& vehicle, bool isMovementOverride)
{
    if (IsBarred(isMovementOverride) || vehicle.burning ||
        (actor->seat && actor->seat->vehicle == Ref<Vehicle>(vehicle)))
        return;
    // The old reservation has to go before targetVehicle is overwritten, as nothing would lead
    // back to it afterwards.
    if (targetVehicle && targetVehicle != Ref<Vehicle>(vehicle))
        LeaveVehicle(isMovementOverride);
    if (!vehicle.GetGameObject().IsActive())
        return;
    // A repeated order for the same vehicle only renews the way and doesn't reserve a second seat.
    if (!targetVehicle)
        vehicle.ReserveSeat();
    targetVehicle = vehicle;
    LeaveCover();
    GotoTargetVehicle(true);
}

void AiActorController::LeaveVehicle(bool isMovementOverride)
{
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

void AiActorController::GiveUpLostVehicle()
{
    if (targetVehicle && !isSeated &&
        (!targetVehicle->GetGameObject().IsActive() || targetVehicle->burning ||
         targetVehicle->IsHeldByEnemyOf(actor->team) || targetVehicle->IsFlooded()))
        LeaveVehicle(); // his seat is free for somebody else, should it come back
}

/// Who finds no seat any more goes his own way.
void AiActorController::Board()
{
    constexpr float MAX_ENTER_SEAT_DISTANCE = 4; // metres
    if (isSeated || !targetVehicle || !actor->CanEnterSeat() ||
        Distance(actor->CenterPosition(), targetVehicle->GetTransform().GetPosition()) >=
            targetVehicle->pathingRadius + MAX_ENTER_SEAT_DISTANCE)
        return;
    CancelPath();
    Vehicle& vehicle = *targetVehicle;
    if (vehicle.IsFull())
    {
        LeaveVehicle();
        return CreateRogueSquad();
    }
    // In the squad's own vehicle the wheel is left to the leader. Without a squad, in another
    // vehicle or under the player, anybody may take it.
    const bool mayDrive =
        !squad || squad->squadVehicle != targetVehicle || isSquadLeader || IsOnPlayerSquad();
    EnterSeat(vehicle.GetEmptySeat(mayDrive));
}

bool AiActorController::EnterSeat(const Ref<Seat>& seat)
{
    return actor->EnterSeat(seat);
}

void AiActorController::FillDriverSeat()
{
    if (actor->IsSeated())
        actor->SwitchSeat(0, false);
}
