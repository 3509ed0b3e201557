/*
 * Writes the enabled orders of both teams in two columns over a darkened screen, and the spawn
 * points with their navmesh areas along the left edge. It reads the state of the game but also
 * leaves each team's list sorted by priority.
 */
#include "ai/squads/OrderManager.h"
#include "battle/ActorManager.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/Screen.h"
#include "places/SpawnPoint.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>

/// All that the teams could do, the most urgent first, and where the points stand.
void OrderManager::ShowOrders()
{
    constexpr float line = 20; // pixels
    Overlay::Fill(Color{0, 0, 0, 0.6f});
    for (const int team : {0, 1})
    {
        const float x = team == 0 ? 3 : Screen::size.x / 2;
        float y = 3;
        Overlay::Write(x, y, fmt::format("Team {} orders", team));
        // Orders of equal priority keep their places, so their lines don't swap from one call to
        // the next.
        std::ranges::stable_sort(ordersOfTeam.at(team), std::greater(),
                                 [](const Ref<Order>& order) { return order->GetPriority(); });
        for (const Ref<Order>& order : ordersOfTeam.at(team))
            if (order->IsEnabled())
                Overlay::Write(x, y += line, order->ToString());
    }
    // Starts at the edge opposite the orders and works towards them: 1080 high gives 1060, 1040
    // and so on.
    float y = Screen::size.y;
    for (const Ref<SpawnPoint>& spawn : ActorManager::instance->spawnPoints)
        Overlay::Write(3, y -= line,
                       fmt::format("{} inf area {}, car area {}, boat area: {}", spawn->shortName,
                                   spawn->closestInfantryNavmeshArea, spawn->closestCarNavmeshArea,
                                   spawn->closestBoatNavmeshArea));
}
