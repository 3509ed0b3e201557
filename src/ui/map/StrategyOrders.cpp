#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "player/orders/SquadPointUi.h"
#include "ui/map/StrategyUi.h"
#include "vehicles/Vehicle.h"

void StrategyUi::IssueOrderGoto()
{
    SquadPointUi::PlayCommitOrderQuick();
    FpsActorController::instance->SquadOrderGoto(clickedWorldPoint);
}

void StrategyUi::IssueOrderAttackPoint(SpawnPoint& spawn)
{
    SquadPointUi::PlayCommitOrderQuick();
    FpsActorController::instance->SquadOrderAttack(spawn);
}

void StrategyUi::IssueOrderDefendPoint(SpawnPoint& spawn)
{
    SquadPointUi::PlayCommitOrderQuick();
    FpsActorController::instance->SquadOrderDefend(spawn);
}

void StrategyUi::IssueOrderEnterVehicle(Vehicle& vehicle)
{
    SquadPointUi::PlayCommitOrderQuick();
    FpsActorController::instance->SquadOrderEnterVehicle(vehicle);
}

/// The menu closes with every choice.
template <class Issue>
void StrategyUi::Choose(Issue issue)
{
    if (!hasPoint || !MayOrder())
        return;
    issue();
    hasPoint = false;
}

void StrategyUi::MoveClicked()
{
    Choose([this] { IssueOrderGoto(); });
}

void StrategyUi::AttackClicked()
{
    Choose([this] { IssueOrderAttackPoint(*clickedSpawnPoint); });
}

void StrategyUi::DefendClicked()
{
    Choose([this] { IssueOrderDefendPoint(*clickedSpawnPoint); });
}

void StrategyUi::EnterClicked()
{
    Choose([this] { IssueOrderEnterVehicle(*clickedVehicle); });
}

void StrategyUi::RegroupClicked()
{
    if (!MayOrder())
        return;
    FpsActorController::instance->SquadOrderRegroup();
    hasPoint = false;
}
