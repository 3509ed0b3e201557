/*
 * Ties the rows of the map's menu to squad orders through one table of a row name, a test and an
 * action. FillMenu hooks up the buttons once, ShowPointDropdown applies the tests each time the
 * menu opens, and Issue carries out what was picked. The actions read what StrategyUi stored about
 * the clicked point.
 */
#include "battle/CurrentBattle.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "player/orders/SquadPointUi.h"
#include "ui/map/StrategyUi.h"

#include <stdexcept>

namespace
{
struct MapOrder
{
    const char* row; // of the menu in ui/strategy.json
    bool (*isOffered)(const StrategyUi& map);
    void (*issue)(const StrategyUi& map);
};

bool IsOurs(const StrategyUi& map)
{
    return map.clickedSpawnPoint && map.clickedSpawnPoint->owner == CurrentBattle::PlayerTeam();
}

/// Whatever the squad can be told on its map.
const MapOrder orders[] = {
    {"Go", [](const StrategyUi&) { return true; },
     [](const StrategyUi& map) { FpsActorController::instance->SquadOrderGoto(map.clickedWorldPoint); }},
    {"Attack", [](const StrategyUi& map) { return map.clickedSpawnPoint && !IsOurs(map); },
     [](const StrategyUi& map) { FpsActorController::instance->SquadOrderAttack(*map.clickedSpawnPoint); }},
    {"Defend", IsOurs,
     [](const StrategyUi& map) { FpsActorController::instance->SquadOrderDefend(*map.clickedSpawnPoint); }}};
} // namespace

GameObject& StrategyUi::GetRow(const std::string& order) const
{
    Transform* const row = pointDropdown->FindChild(order);
    if (!row)
        throw std::logic_error("the map's menu has no row " + order);
    return row->GetGameObject();
}

void StrategyUi::FillMenu()
{
    // The table is static, so the listener may hold its entry by reference.
    for (const MapOrder& order : orders)
        GetRow(order.row).GetComponent<Button>().onClick.AddListener(*this, [this, &order] {
            // Without a point, the stored place is left over from an earlier click and mustn't be
            // used.
            if (hasPoint)
                Issue(order.issue);
        });
}

void StrategyUi::ShowPointDropdown()
{
    pointDropdown->GetGameObject().SetActive(true);
    for (const MapOrder& order : orders)
        GetRow(order.row).SetActive(order.isOffered(*this));
}

/// The menu closes with every choice.
void StrategyUi::Issue(void (*order)(const StrategyUi& map))
{
    if (!MayOrder())
        return;
    SquadPointUi::PlayCommitOrderQuick();
    // Runs while the clicked point still stands; Update hides the mark and the menu once hasPoint
    // is false.
    order(*this);
    hasPoint = false;
}

void StrategyUi::IssueOrderGoto()
{
    // Relies on Go being the first entry of the table.
    Issue(orders[0].issue);
}

void StrategyUi::RegroupClicked()
{
    if (!MayOrder())
        return;
    // Regrouping needs no place on the map, so hasPoint isn't asked.
    FpsActorController::instance->SquadOrderRegroup();
    hasPoint = false;
}
