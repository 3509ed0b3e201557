/*
 * Carries out the squad orders: each goes to playerSquad, with a map marker for places and a short
 * weapon gesture where one fits. Going, attacking and defending differ only in their marker, as
 * all three run through Send. The squad routines dereference playerSquad, so it must be set before
 * they are called.
 */
#include "ai/squads/Squad.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "level/WaterLevel.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "ui/map/StrategyUi.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

/// With the hand that doesn't hold the weapon.
Routine FpsActorController::Gesture(std::string trigger)
{
    // The weapon is kept, and the trigger's name taken by value, because both are needed again
    // after the wait, when he may hold another weapon.
    const Ref<Weapon> weapon = actor->activeWeapon;
    if (!weapon || !weapon->animator)
        co_return;
    weapon->animator->SetTrigger(trigger);
    co_await Seconds(0.2f);
    if (weapon && weapon->animator)
        weapon->animator->ResetTrigger(trigger);
}

void FpsActorController::PlayCallAnimation()
{
    StartRoutine(Gesture("call"));
}

void FpsActorController::PlayDirectAnimation()
{
    StartRoutine(Gesture("direct"));
}

void FpsActorController::SquadOrderRegroup()
{
    playerSquad->Regroup();
    StrategyUi::HideSquadOrderMarker();
    PlayCallAnimation();
}

/// Who points at the sea means the water, as long as there is ground below.
void FpsActorController::IssueSquadRaycastOrder()
{
    const Transform& eye = GetActiveCamera()->GetTransform();
    const Ray view{eye.GetPosition(), eye.GetForward()};
    auto ground = Physics::Raycast(view, Physics::endless, 1);
    if (!ground)
        return;
    // Water at 40 metres in front of a seabed at 55 replaces it, so the squad is sent to the point
    // on the surface.
    if (const auto water = WaterLevel::Raycast(view); water && water->distance < ground->distance)
        ground = water;
    PlayDirectAnimation();
    SquadOrderGoto(ground->point);
}

namespace
{
void Send(Squad& squad, const Vector3& point, StrategyUi::MarkerType marker)
{
    squad.Ungroup();
    squad.PlayerOrderMoveTo(point);
    StrategyUi::SetSquadOrderMarker(point, marker);
}
} // namespace

void FpsActorController::SquadOrderGoto(const Vector3& point)
{
    Send(*playerSquad, point, StrategyUi::MarkerType::Goto);
}

void FpsActorController::SquadOrderAttack(SpawnPoint& point)
{
    Send(*playerSquad, point.GetTransform().GetPosition(), StrategyUi::MarkerType::Attack);
}

void FpsActorController::SquadOrderDefend(SpawnPoint& point)
{
    Send(*playerSquad, point.GetTransform().GetPosition(), StrategyUi::MarkerType::Defend);
}

void FpsActorController::SquadOrderEnterVehicle(Vehicle& vehicle)
{
    // The squad takes the vehicle over only when the order to enter reports success.
    if (playerSquad->PlayerOrderEnterVehicle(vehicle))
        playerSquad->PlayerSquadTakeOverSquadVehicle(vehicle);
}

void FpsActorController::SquadOrderCommandeerVehicle(Vehicle& vehicle)
{
    // An unclaimed vehicle is just entered; one that a squad has claimed needs the flag, and
    // without it nothing happens.
    if (!vehicle.claimedBySquad)
        SquadOrderEnterVehicle(vehicle);
    else if (vehicle.canBeTakenOverByPlayerSquad)
        vehicle.CommandeerBySquad(*playerSquad);
}

void FpsActorController::SquadOrderExitVehicle(Vehicle& vehicle)
{
    playerSquad->PlayerOrderExitVehicle(vehicle);
}
