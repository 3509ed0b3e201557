/*
 * Sends a bot to a damaged vehicle, tells when he's near enough to work on it, and gets the right
 * tool into his hands.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

void AiActorController::Repair(Vehicle& vehicle)
{
    targetRepairVehicle = vehicle;
    // Picks a random point on a circle around the vehicle, as its middle can't be reached and
    // several bots shouldn't crowd one spot.
    const Quaternion turn = Quaternion::Euler({0, Random::Range(0, 360), 0});
    Goto(vehicle.GetTransform().GetPosition() + turn * Vector3(0, 0, vehicle.GetAvoidanceCoarseRadius()));
}

bool AiActorController::IsRepairing() const
{
    constexpr float REPAIR_MAX_DISTANCE = 2; // metres
    // Measured from the vehicle's edge: 5.5 metres from the middle with a radius of 4 leaves 1.5,
    // which is near enough.
    return squad && squad->order && squad->order->type == OrderType::Repair && !IsInTemporaryCover() &&
           targetRepairVehicle &&
           Distance(actor->Position(), targetRepairVehicle->GetTransform().GetPosition()) -
                   targetRepairVehicle->GetAvoidanceCoarseRadius() <
               REPAIR_MAX_DISTANCE;
}

void AiActorController::SwitchToRepairWeapon()
{
    // Takes the first fitting slot and skips empty ones. Without any he keeps what he holds.
    for (int slot = 0; slot < static_cast<int>(actor->weapons.size()); ++slot)
        if (actor->weapons[slot] && actor->weapons[slot]->CanRepair())
            return actor->SwitchWeapon(slot);
    Log("Failed to switch to repair weapon!");
}
