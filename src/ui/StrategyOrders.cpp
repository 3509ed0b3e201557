/*
 * Turns the choices of the order menu into orders for the player's squad and sets or hides the
 * marker that goes with them. Move, attack and defend go through Choose, which checks that a point
 * is set and an order is allowed; regrouping needs no point.
 */
#include "ai/Squad.h"
#include "core/soldier/Actor.h"
#include "modes/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "ui/StrategyUi.h"

void StrategyUi::IssueOrderGoto()
{
    FpsActorController::instance->SquadOrderGoto(clickedWorldPoint);
    SetSquadOrderMarker(clickedWorldPoint, MarkerType::Goto);
}

void StrategyUi::IssueOrderAttackPoint(SpawnPoint& spawn)
{
    // Attack and defend send the same goto order; only the marker differs.
    FpsActorController::instance->SquadOrderGoto(spawn.GetTransform().GetPosition());
    SetSquadOrderMarker(spawn.GetTransform().GetPosition(), MarkerType::Attack);
}

void StrategyUi::IssueOrderDefendPoint(SpawnPoint& spawn)
{
    FpsActorController::instance->SquadOrderGoto(spawn.GetTransform().GetPosition());
    SetSquadOrderMarker(spawn.GetTransform().GetPosition(), MarkerType::Defend);
}

/// The menu closes with every choice.
template <class Issue>
void StrategyUi::Choose(Issue issue)
{
    if (!hasPoint || !MayOrder())
        return;
    // Runs while hasPoint is still set; clearing it afterwards makes a second click do nothing.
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

void StrategyUi::RegroupClicked()
{
    if (!MayOrder())
        return;
    FpsActorController::instance->SquadOrderRegroup();
    HideSquadOrderMarker();
    hasPoint = false;
}
