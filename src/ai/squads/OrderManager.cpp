/*
 * Keeps the orders of a battle, rates them anew while it runs and picks the best one for a team or
 * squad. The Add functions file orders under their source, and those for defence, repair and
 * roaming in a map of their own too, where Refresh finds them. Update refreshes one spawn point at
 * a time, while a change of owner is dealt with at once by NewOwnerOfSpawn. UpdateOrderLists
 * groups the orders by the team that holds their source, so it must run after orders are added or
 * places change hands; otherwise GetHighestPriorityOrder works from old lists.
 */
#include "ai/squads/OrderManager.h"

#include "ai/squads/Squad.h"
#include "ai/ways/SpawnPointNeighborManager.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/input/Input.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "vehicles/TurretSpawner.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"

#include <algorithm>
#include <stdexcept>

namespace
{
// One bit for each type, so that a Filter can hold several: Attack is 1, Defend 2, Roam 4.
constexpr unsigned BitOf(OrderType type)
{
    return 1u << static_cast<int>(type);
}
} // namespace

// Gives only the part that depends on the strategy; Refresh adds the number of enemy neighbours to
// it.
int OrderManager::GetBaseDefensePriority(const SpawnPoint& spawnPoint, bool hasEnemyNeighbor)
{
    switch (spawnPoint.defenseStrategy)
    {
    case DefenseStrategy::NeverAutoDefend:
        return DEFENSE_BASE_PRIORITY_NEVER_AUTO_DEFEND;
    case DefenseStrategy::AlwaysAutoDefend:
        return 0;
    // An available turret takes the place of the enemy neighbour that the default asks for.
    case DefenseStrategy::AlwaysManTurrets:
        return spawnPoint.HasAnyAvailableTurrets() ? 0 : DEFENSE_BASE_PRIORITY_NO_ENEMY_NEIGHBOR;
    default:
        return hasEnemyNeighbor ? 0 : DEFENSE_BASE_PRIORITY_NO_ENEMY_NEIGHBOR;
    }
}

Order& OrderManager::Make(OrderType type, const Ref<SpawnPoint>& source, const Ref<SpawnPoint>& target,
                          bool enabled)
{
    // The list made is what StartGame destroys the orders by, so each order created here has to go
    // into it.
    return *instance->made.emplace_back(*new Order(type, source, target, enabled));
}

void OrderManager::StartGame()
{
    // The orders are destroyed while made still lists them. The maps and lists below refer to the
    // same orders and must be emptied along with it.
    for (const Ref<Order>& order : made)
        DestroyNow(*order);
    made.clear();
    ordersBySpawnPoint.clear();
    defenseOrder.clear();
    repairOrder.clear();
    roamOrder.clear();
    playerOrders.clear();
    ordersOfTeam = {};
    forcePlayerOrders = false;
    spawnPointIndex = 0;
    updateNextSpawnPointAction.Start();
}

void OrderManager::Update()
{
    // The comparison flips debug in the frame when the key goes down and keeps it otherwise.
    // Outside a battle it is switched off.
    debug = CurrentBattle::instance->ingame && debug != Input::GetKeyDown(KeyCode::F9);
    if (debug)
        ShowOrders();
    if (CurrentBattle::IsIngame() && updateNextSpawnPointAction.TrueDone())
        RefreshNextPoint();
}

/// One point after the other, so that it never takes long.
void OrderManager::RefreshNextPoint()
{
    const std::vector<Ref<SpawnPoint>>& spawns = ActorManager::instance->spawnPoints;
    if (spawns.empty())
        return;
    // Moves on before it refreshes: of five points the first round takes 1, 2, 3, 4 and then 0.
    spawnPointIndex = (spawnPointIndex + 1) % spawns.size();
    Refresh(*spawns[spawnPointIndex]);
    updateNextSpawnPointAction.Start();
}

void OrderManager::Refresh(SpawnPoint& spawn)
{
    // Places with an owner below 0 belong to nobody and are no threat. Only incoming neighbours
    // count, as those are the ones an attack can come from.
    const auto enemies =
        static_cast<int>(std::ranges::count_if(spawn.incomingNeighbors, [&](const Ref<SpawnPoint>& other) {
            return other->owner >= 0 && other->owner != spawn.owner;
        }));
    // The cap keeps a place with many hostile neighbours from outweighing everything else.
    if (const Ref<Order>& order = defenseOrder[spawn])
        order->basePriority = std::min(enemies, DEFENSE_PRIORITY_ENEMY_NEIGHBOR_CAP) +
                              GetBaseDefensePriority(spawn, enemies > 0);
    // Open only while there is a destroyed turret that can still be repaired.
    if (const Ref<Order>& order = repairOrder[spawn])
        order->enabled = std::ranges::any_of(spawn.turretSpawners, [](const Ref<TurretSpawner>& spawner) {
            const Ref<Vehicle> turret = spawner->GetActiveTurret();
            return turret && turret->dead && turret->canBeRepairedAfterDeath;
        });
    // The priority is left as it was while no vehicle waits, which does no harm, since FindHighest
    // passes over such an order. Two vehicles add ROAM_PER_VEHICLE_PRIORITY twice.
    if (const Ref<Order>& order = roamOrder[spawn]; order && order->IsEnabled())
        order->basePriority =
            ROAM_BASE_PRIORITY + ROAM_PER_VEHICLE_PRIORITY *
                                     static_cast<int>(std::ranges::count_if(
                                         spawn.vehicleSpawners, &VehicleSpawner::HasAvailableRoamingVehicle,
                                         &Ref<VehicleSpawner>::operator*));
}

/// Nobody attacks what his own team holds.
void OrderManager::RefreshAttacksFrom(SpawnPoint& spawn)
{
    // Only the owners are compared; whether anybody can get there is left to Order::IsEnabled.
    for (const Ref<Order>& order : GetOrdersOfSpawnPoint(spawn))
        if (order->type == OrderType::Attack)
            order->enabled = order->target->owner != spawn.owner;
}

void OrderManager::RefreshAllOrders()
{
    for (const Ref<SpawnPoint>& spawn : ActorManager::instance->spawnPoints)
    {
        instance->Refresh(*spawn);
        RefreshAttacksFrom(*spawn);
    }
    // Comes last, when each place has been gone through; the lists themselves depend on the owners
    // alone.
    instance->UpdateOrderLists();
}

// Does nothing without an instance, so owners may be set before there is one.
void OrderManager::NewOwnerOfSpawn(SpawnPoint& spawn)
{
    if (!instance)
        return;
    RefreshAttacksFrom(spawn);
    // The attacks on this place are filed under its neighbours, so their orders change with its
    // owner as well.
    for (const Ref<SpawnPoint>& neighbor : spawn.allNeighbors)
        RefreshAttacksFrom(*neighbor);
    // The player's orders are kept in a list of their own, which the calls above don't go through.
    for (const Ref<Order>& order : instance->playerOrders)
        if (order->type == OrderType::Attack && order->target == Ref<SpawnPoint>(spawn))
            order->enabled = spawn.owner != CurrentBattle::PlayerTeam();
    instance->UpdateOrderLists();
}

/// Of equal orders the first one is taken. Maps name the places from one base to the other, so each team
/// begins at the other's end; else one of them would always set out farther from the fight.
std::vector<Ref<SpawnPoint>> OrderManager::GetSpawnPointsOf(int team)
{
    std::vector<Ref<SpawnPoint>> own;
    std::ranges::copy_if(ActorManager::instance->spawnPoints, std::back_inserter(own),
                         [team](const Ref<SpawnPoint>& spawn) { return spawn->owner == team; });
    if (team == 0)
        std::ranges::reverse(own);
    return own;
}

// Builds both lists from scratch, so a captured place takes its orders along to the new team.
// Orders from places that neither team holds are in neither list.
void OrderManager::UpdateOrderLists()
{
    ordersOfTeam = {};
    for (const int team : {0, 1})
        for (const Ref<SpawnPoint>& spawn : GetSpawnPointsOf(team))
            std::ranges::copy(ordersBySpawnPoint[spawn], std::back_inserter(ordersOfTeam.at(team)));
}

// Makes attack orders for each outgoing neighbour, whoever holds it now. They start disabled, and
// RefreshAttacksFrom opens them by comparing the owners, so a later change of hands needs no new
// orders.
void OrderManager::SetupDefaultOrders(bool attackOrders, bool defenseOrders, bool roamOrders,
                                      bool repairOrders)
{
    for (const Ref<SpawnPoint>& spawn : ActorManager::instance->spawnPoints)
    {
        if (defenseOrders)
            AddDefenseOrder(*spawn);
        if (repairOrders)
            AddRepairOrder(*spawn);
        if (roamOrders)
            AddRoamOrder(*spawn);
        if (attackOrders)
            for (const Ref<SpawnPoint>& neighbor : spawn->outgoingNeighbors)
                AddAttackOrder(*spawn, *neighbor);
    }
    instance->UpdateOrderLists();
}

// Source and target are the same place. The constructor's base priority holds until Refresh has
// counted the enemy neighbours.
Order& OrderManager::AddDefenseOrder(SpawnPoint& spawn)
{
    Order& order = Make(OrderType::Defend, spawn, spawn, true);
    instance->defenseOrder[spawn] = order;
    RegisterOrder(order);
    return order;
}

// Starts disabled until Refresh finds something to repair. The multiplier scales what each squad
// adds, so that the work of one counts differently here than with other orders.
Order& OrderManager::AddRepairOrder(SpawnPoint& spawn)
{
    Order& order = Make(OrderType::Repair, spawn, spawn, false);
    order.basePriority = REPAIR_BASE_PRIORITY;
    order.modifierMultiplier = REPAIR_MODIFIER_MULTIPLIER;
    instance->repairOrder[spawn] = order;
    RegisterOrder(order);
    return order;
}

/// Counts while a vehicle waits there for somebody to roam with it.
Order& OrderManager::AddRoamOrder(SpawnPoint& spawn)
{
    Order& order = Make(OrderType::Roam, spawn, spawn, false);
    instance->roamOrder[spawn] = order;
    RegisterOrder(order);
    return order;
}

Order& OrderManager::AddAttackOrder(SpawnPoint& source, SpawnPoint& target)
{
    Order& order = Make(OrderType::Attack, source, target, false);
    // The link can only take away from what the constructor allowed. If it leads over water alone,
    // walking and landcraft are ruled out, and boats remain if the target admits them. Without
    // link data the constructor's findings stand.
    if (const SpawnPointNeighbor* const link = SpawnPointNeighborManager::GetNeighborInfo(source, target))
    {
        order.canWalk &= link->landConnection;
        order.requiredVehicleFilter.landcraft &= link->landConnection;
        order.requiredVehicleFilter.watercraft &= link->waterConnection;
    }
    RegisterOrder(order);
    return order;
}

// Enabled from the start, but a team's list shows it only after the next UpdateOrderLists.
Order& OrderManager::AddMoveOrder(SpawnPoint& source, SpawnPoint& target)
{
    Order& order = Make(OrderType::Move, source, target, true);
    RegisterOrder(order);
    return order;
}

// The source is the key under which orders are filed and found again, so an order without one is
// refused.
void OrderManager::RegisterOrder(Order& order)
{
    if (!order.source)
        throw std::runtime_error("Order does not have a valid source value");
    instance->ordersBySpawnPoint[order.source].push_back(order);
}

// Doesn't file the order under its source: it is found through FindPlayerOrder, which is asked
// before the general lists.
void OrderManager::AddPlayerOrder(Order& order)
{
    order.isIssuedByPlayer = true;
    instance->playerOrders.push_back(order);
}

// Only takes it off the list; the order itself isn't destroyed here.
void OrderManager::RemovePlayerOrder(Order& order)
{
    std::erase(instance->playerOrders, Ref<Order>(order));
}

Ref<Order> OrderManager::FindHighest(const Orders& orders, Filter filter)
{
    Ref<Order> best;
    int most = 0;
    for (const Ref<Order>& order : orders)
    {
        if (!order->IsEnabled() || !(filter & BitOf(order->type)))
            continue;
        // The first order that passes is taken even if its priority is below 0, and later ones
        // must be strictly better: of -3, 2 and 2 the second wins. No match gives an empty Ref.
        if (const int priority = order->GetPriority(); !best || priority > most)
        {
            best = order;
            most = priority;
        }
    }
    return best;
}

/// The player's own orders come first, unless enough squads follow them already.
Ref<Order> OrderManager::FindPlayerOrder(int team, const SpawnPoint* source, Filter filter) const
{
    if (team != CurrentBattle::PlayerTeam())
        return {};
    Orders candidates;
    std::ranges::copy_if(playerOrders, std::back_inserter(candidates), [&](const Ref<Order>& order) {
        // Without a source, the orders from all places that the team holds at this moment are
        // considered.
        return source ? &*order->source == source : order->source->owner == team;
    });
    const Ref<Order> best = FindHighest(candidates, filter);
    // Squads at work push the priority down; at 0 or less the search falls back to the general
    // orders, unless the player's are forced.
    return best && (forcePlayerOrders || best->GetPriority() > 0) ? best : Ref<Order>();
}

// Player orders are looked for on behalf of the place's present owner, so the other team's places
// go straight to the general list.
Ref<Order> OrderManager::FindFromSpawnPoint(const Ref<SpawnPoint>& spawn, Filter filter)
{
    if (const Ref<Order> order = FindPlayerOrder(spawn->owner, &*spawn, filter))
        return order;
    return FindHighest(ordersBySpawnPoint[spawn], filter);
}

// Takes the first open one in the order of the spawn points, without comparing priorities.
Ref<Order> OrderManager::FindPlayersRoamOrder() const
{
    for (const Ref<SpawnPoint>& spawn : ActorManager::instance->spawnPoints)
        if (const auto order = roamOrder.find(spawn); spawn->owner == CurrentBattle::PlayerTeam() &&
                                                      order != roamOrder.end() && order->second->IsEnabled())
            return order->second;
    return {};
}

// Once the player has given orders, waiting vehicles on his side are manned first, then his orders
// are followed, and only then does the general list count.
Ref<Order> OrderManager::GetHighestPriorityOrder(int team)
{
    if (team == CurrentBattle::PlayerTeam() && !instance->playerOrders.empty())
        if (const Ref<Order> order = instance->FindPlayersRoamOrder())
            return order;
    if (const Ref<Order> order = instance->FindPlayerOrder(team, nullptr, any))
        return order;
    return FindHighest(instance->ordersOfTeam.at(team), any);
}

Ref<Order> OrderManager::GetHighestPriorityOrderForExistingSquad(Squad& squad)
{
    // Starts with every type and strikes out what this squad can't use: roaming if it has a
    // vehicle already, defence if that vehicle isn't meant for it.
    Filter filter = any;
    if (squad.squadVehicle)
        filter &= ~BitOf(OrderType::Roam);
    if (squad.squadVehicle && !squad.squadVehicle->aiUseToDefendPoint)
        filter &= ~BitOf(OrderType::Defend);
    // Repairs are for a bot on his own who carries the tool.
    if (squad.members.size() != 1 || !squad.HasRepairTool())
        filter &= ~BitOf(OrderType::Repair);
    constexpr float farthest = 150; // metres that anybody walks for a vehicle
    const Filter onFoot = filter & ~BitOf(OrderType::Roam);
    const Vector3 place = squad.leader->actor->Position();
    // The nearest place of his own team is asked first. Its best order is taken if the priority is
    // at least 0; otherwise the squad looks farther around.
    if (const Ref<SpawnPoint> nearest = ActorManager::ClosestSpawnPointOwnedBy(place, squad.team))
        if (const Ref<Order> order = instance->FindFromSpawnPoint(
                nearest, Distance(place, nearest->GetTransform().GetPosition()) < farthest ? filter : onFoot);
            order && order->GetPriority() >= 0)
            return order;
    // Roaming is left out from here on, since these places may be far away and their vehicles
    // would have to be fetched on foot.
    filter = onFoot;
    Orders proposals;
    for (const Ref<SpawnPoint>& spawn : GetSpawnPointsOf(squad.team))
    {
        if (!squad.CanReachSpawnPoint(*spawn))
            continue;
        // A squad defends only the place it reached last or a neighbour of it, so that it doesn't
        // cross the map for that. One that has reached none yet gets no defence order from this
        // loop.
        const bool isNear =
            squad.lastReachedSpawnPoint &&
            (spawn == squad.lastReachedSpawnPoint || squad.lastReachedSpawnPoint->IsNeighborTo(*spawn));
        // Each place proposes a single order, and the player's comes before its general ones even
        // if those rate higher. Between the places, priority alone decides.
        if (const Ref<Order> order =
                instance->FindFromSpawnPoint(spawn, isNear ? filter : filter & ~BitOf(OrderType::Defend)))
            proposals.push_back(order);
    }
    // Can be empty, when no place within reach has anything to offer.
    return FindHighest(proposals, filter);
}
