/*
 * Holds the squad side of FpsActorController: joining and leaving, the hand gestures and the
 * orders themselves. Places go through Send, which also sets the map marker, while vehicle orders
 * go to the squad or the vehicle. IssuePointOrder turns a point chosen on the display into one of
 * these orders. The order methods use playerSquad unchecked, so a caller has to make sure that
 * there is one.
 */
#include "ai/squads/Squad.h"
#include "ai/squads/SquadOrderPoint.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Routine.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "ui/map/StrategyUi.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

namespace
{
/// With the hand that doesn't hold the weapon.
Routine Gesture(FpsActorController& player, std::string trigger)
{
    // The trigger name is a parameter by value because the coroutine runs on after the caller's
    // string is gone.
    const Ref<Weapon> weapon = player.actor->activeWeapon;
    if (!weapon || !weapon->animator || player.IsReloading())
        co_return;
    weapon->animator->SetTrigger(trigger);
    co_await Seconds(0.2f);
    // The weapon may have gone during the wait, so it is checked again. Taking the trigger back
    // keeps a gesture that couldn't start from playing late.
    if (weapon && weapon->animator)
        weapon->animator->ResetTrigger(trigger);
}

void Send(Squad& squad, const Vector3& point, StrategyUi::MarkerType marker)
{
    squad.Ungroup();
    squad.PlayerOrderMoveTo(point);
    StrategyUi::SetSquadOrderMarker(point, marker);
}
} // namespace

void FpsActorController::FormSquad()
{
    // The old squad has to lose him first, or he would be listed in two.
    LeaveSquad();
    playerSquad = *new Squad({Ref<ActorController>(*this)}, {}, {}, {}, 0);
}

void FpsActorController::LeaveSquad()
{
    if (playerSquad)
        playerSquad->DropMember(*this);
    playerSquad = {};
}

void FpsActorController::PlayCallAnimation()
{
    StartRoutine(Gesture(*this, "call"));
}

void FpsActorController::PlayDirectAnimation()
{
    StartRoutine(Gesture(*this, "direct"));
}

void FpsActorController::SquadOrderRegroup()
{
    // This order plays its gesture itself; for the others here, the caller does it.
    playerSquad->Regroup();
    StrategyUi::HideSquadOrderMarker();
    PlayCallAnimation();
}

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
    // The squad takes the vehicle over only if it accepted the order to enter.
    if (playerSquad->PlayerOrderEnterVehicle(vehicle))
        playerSquad->PlayerSquadTakeOverSquadVehicle(vehicle);
}

void FpsActorController::SquadOrderCommandeerVehicle(Vehicle& vehicle)
{
    // A vehicle that no squad claims is simply entered; a claimed one changes hands only if it
    // allows that.
    if (!vehicle.claimedBySquad)
        SquadOrderEnterVehicle(vehicle);
    else if (vehicle.canBeTakenOverByPlayerSquad)
        vehicle.CommandeerBySquad(*playerSquad);
}

void FpsActorController::SquadOrderExitVehicle(Vehicle& vehicle)
{
    playerSquad->PlayerOrderExitVehicle(vehicle);
}

void FpsActorController::IssuePointOrder(SquadOrderPoint& point)
{
    // A delegate replaces everything below, the gesture included.
    if (point.HasOnIssueDelegate())
        return point.OnIssue();
    const GameObject& place = point.GetGameObject();
    switch (point.type)
    {
    case ObjectiveType::Attack:
        // Attack and Defend points must lie under a SpawnPoint in the scene, the vehicle ones
        // under a Vehicle, since the result is dereferenced at once.
        SquadOrderAttack(*place.FindInParents<SpawnPoint>());
        return PlayDirectAnimation();
    case ObjectiveType::Defend:
        SquadOrderDefend(*place.FindInParents<SpawnPoint>());
        return PlayDirectAnimation();
    case ObjectiveType::Enter:
        SquadOrderEnterVehicle(*place.FindInParents<Vehicle>());
        return PlayDirectAnimation();
    case ObjectiveType::Commandeer:
        SquadOrderCommandeerVehicle(*place.FindInParents<Vehicle>());
        return PlayCallAnimation();
    case ObjectiveType::Exit:
    // A Custom point without a delegate is treated like Exit.
    case ObjectiveType::Custom:
        SquadOrderExitVehicle(*place.FindInParents<Vehicle>());
        return PlayCallAnimation();
    }
}
