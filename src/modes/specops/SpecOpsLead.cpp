/*
 * Moves the attacking squad by itself while the battle is only watched. Once the helicopter has
 * landed the squad is sent aboard; until then it walks to the nearest open objective and triggers
 * that objective's own action on arrival. The chosen objective is kept in leadTo until it closes,
 * so the squad doesn't waver between two that are about equally near.
 */
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "core/Extensions.h"
#include "modes/specops/ExfilHelicopter.h"
#include "modes/specops/SpecOpsMode.h"
#include "modes/specops/SpecOpsPatrol.h"
#include "modes/specops/SpecOpsScenario.h"
#include "soldiers/Actor.h"
#include "vehicles/flying/Helicopter.h"

#include <algorithm>

/// Without a player they go from task to task by themselves, and home at the end.
void SpecOpsMode::LeadAttackers()
{
    constexpr float assault = 100, armsLength = 12, safety = 45; // metres
    if (!leadAction.TrueDone() || attackerSquad->members.empty())
        return;
    leadAction.Start();
    const Vector3 here = GetAttackersPosition();
    if (exfil && exfil->HasLanded())
        return BoardHelicopter();

    if (!leadTo || !leadTo->IsOpen())
        leadTo = FindNextTask(here);
    if (!leadTo)
        return;
    const Vector3 task = leadTo->GetPlaceToAct();
    const float distance = Length(ToGround(task - here));
    const bool isBurning = !C4IsReady(); // a charge lies there
    // While the charge burns, the goal lies 45 metres from the task on the side of the drop point:
    // with the task at x = 200 and the drop at x = 0 they wait at x = 155.
    SendAttackers(isBurning ? task + Normalize(ToGround(attackerSpawnPosition - task)) * safety : task);
    attackerSquad->engagement = distance < assault ? EngagementType::FireAtWill : EngagementType::OnlyAlerted;
    if (distance < armsLength && !isBurning)
        leadTo->ActWithoutPlayer();
}

Ref<SpecOpsObjective> SpecOpsMode::FindNextTask(const Vector3& here) const
{
    Ref<SpecOpsObjective> nearest;
    for (const Ref<SpecOpsObjective>& objective : shownObjectives)
        if (objective->IsOpen() &&
            (!nearest || Length(objective->GetTarget() - here) < Length(nearest->GetTarget() - here)))
            nearest = objective;
    return nearest;
}

void SpecOpsMode::SendAttackers(const Vector3& goal)
{
    constexpr float samePlace = 8; // metres
    const Ref<Order>& order = attackerSquad->order;
    // A goal that has shifted by less than 8 metres keeps the present order, so a slowly moving
    // target doesn't bring a new order each time.
    if (order && Length(ToGround(order->overrideTargetPosition - goal)) < samePlace)
        return;
    Order& way = *new Order(OrderType::Move, {}, {}, true);
    way.SetOverrideTargetPosition(goal);
    attackerSquad->AssignOrder(way);
}

void SpecOpsMode::BoardHelicopter()
{
    // Skipped once the helicopter is the squad's vehicle, so later calls don't repeat the order.
    if (attackerSquad->squadVehicle != exfil->helicopter)
        attackerSquad->PlayerOrderEnterVehicle(*exfil->helicopter);
}
