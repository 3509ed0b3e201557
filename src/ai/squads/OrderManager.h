/*
 * Keeps what the squads of both teams could do as orders with priorities, filed by spawn point, by
 * team and apart for the player, so that a squad can be handed the highest one. Much of the
 * interface is static and reaches the lists through the single instance that Awake stores, so
 * Awake has to run first. The private finders take a mask of order types to narrow the choice.
 */
#pragma once

#include "ai/squads/Order.h"
#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"

#include <array>
#include <unordered_map>

class Sprite;
class SquadOrderPoint;
// Declared without its values, so the underlying type is int and the full definition has to agree.
enum class ObjectiveType;

/// Tells the squads of both teams what to do.
class OrderManager : public Behaviour
{
public:
    // The bases lie far apart: small bonuses such as 2 can't lift -100 up to the 4 of an attack,
    // let alone -9999999, while 1000 for repairs starts well above both attack and roam.
    static constexpr int ATTACK_BASE_PRIORITY = 4, DEFENSE_BASE_PRIORITY_NEVER_AUTO_DEFEND = -9999999,
                         DEFENSE_BASE_PRIORITY_NO_ENEMY_NEIGHBOR = -100,
                         DEFENSE_PRIORITY_ENEMY_NEIGHBOR_CAP = 2, DEFENSE_PRIORITY_UNDER_ATTACK_BONUS = 2,
                         REPAIR_BASE_PRIORITY = 1000, REPAIR_MODIFIER_MULTIPLIER = 1000000,
                         ROAM_BASE_PRIORITY = 10, ROAM_PER_VEHICLE_PRIORITY = 5;

    using Orders = std::vector<Ref<Order>>;

    static void Describe(Class<OrderManager>& type);
    // A manager that awakes later takes the place of the one before.
    void Awake() override { instance = *this; }
    void Update() override;

    void StartGame();
    static void RefreshAllOrders();
    static void NewOwnerOfSpawn(SpawnPoint& spawn);

    static void SetupDefaultOrders(bool attackOrders, bool defenseOrders, bool roamOrders, bool repairOrders);
    static Order& Make(OrderType type, const Ref<SpawnPoint>& source, const Ref<SpawnPoint>& target,
                       bool enabled);
    static Order& AddDefenseOrder(SpawnPoint& spawn);
    static Order& AddRepairOrder(SpawnPoint& spawn);
    static Order& AddRoamOrder(SpawnPoint& spawn);
    static Order& AddAttackOrder(SpawnPoint& source, SpawnPoint& target);
    static Order& AddMoveOrder(SpawnPoint& source, SpawnPoint& target);
    static void RegisterOrder(Order& order);
    // A point without orders gets an empty list here, as operator[] creates what it doesn't find.
    // The reference stays valid when other points are added, since an unordered_map doesn't move
    // its elements.
    static Orders& GetOrdersOfSpawnPoint(const Ref<SpawnPoint>& spawn)
    {
        return instance->ordersBySpawnPoint[spawn];
    }

    static void AddPlayerOrder(Order& order);
    static void RemovePlayerOrder(Order& order);
    static void SetForcePlayerOrders(bool force) { instance->forcePlayerOrders = force; }

    static Ref<Order> GetHighestPriorityOrder(int team); // for a squad that comes anew
    static Ref<Order> GetHighestPriorityOrderForExistingSquad(Squad& squad);

    static int GetBaseDefensePriority(const SpawnPoint& spawnPoint, bool hasEnemyNeighbor);

    /// What the player can point at to send his squad there.
    static SquadOrderPoint& CreateOrderPoint(Transform& parent, ObjectiveType type,
                                             const Ref<Sprite>& picture);

    static inline Ref<OrderManager> instance;

    Ref<SquadOrderPoint> orderPointPrefab;
    Ref<Sprite> pointOrderFlagTexture, pointOrderVehicleTexture;

private:
    using Filter = unsigned; // a bit for each type
    // All bits are set, so masking with it leaves out no type.
    static constexpr Filter any = ~0u;

    void RefreshNextPoint();
    void Refresh(SpawnPoint& spawn);
    static void RefreshAttacksFrom(SpawnPoint& spawn);
    // Not const, because it sorts the lists of the teams in place.
    void ShowOrders();
    Ref<Order> FindPlayersRoamOrder() const;
    static std::vector<Ref<SpawnPoint>> GetSpawnPointsOf(int team);
    void UpdateOrderLists();
    Ref<Order> FindPlayerOrder(int team, const SpawnPoint* source, Filter filter) const;
    Ref<Order> FindFromSpawnPoint(const Ref<SpawnPoint>& spawn, Filter filter);
    static Ref<Order> FindHighest(const Orders& orders, Filter filter);

    std::unordered_map<Ref<SpawnPoint>, Orders> ordersBySpawnPoint; // only looked up, never walked
    std::unordered_map<Ref<SpawnPoint>, Ref<Order>> defenseOrder, repairOrder, roamOrder;
    Orders made; // all of this battle
    Orders playerOrders;
    // Indexed by team number, 0 or 1. Don't rely on positions in these lists: the overlay reorders
    // them by priority.
    std::array<Orders, 2> ordersOfTeam;
    TimedAction updateNextSpawnPointAction{0.5f};
    std::size_t spawnPointIndex = 0;
    bool forcePlayerOrders = false, debug = false;
};
