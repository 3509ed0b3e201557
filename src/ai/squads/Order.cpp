/*
 * Works out what an order is worth and whether it can be taken now. The constructor sets the base
 * priority and finds out who can make the trip; squads then add their modifiers, and GetPriority
 * sums everything anew at each call. IsEnabled goes by the present state of both places as well as
 * by the flag, so its answer can change while the order stays as it is.
 */
#include "ai/squads/Order.h"

#include "ai/squads/OrderManager.h"
#include "ai/squads/Squad.h"
#include "ai/ways/SpawnPointNeighborManager.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/types/EnumNames.h"
#include "modes/GameModeBase.h"
#include "places/SpawnPoint.h"

#include <algorithm>

void Describe(Enum<OrderType>& type)
{
    type.Value("Attack", OrderType::Attack)
        .Value("Defend", OrderType::Defend)
        .Value("Roam", OrderType::Roam)
        .Value("Repair", OrderType::Repair)
        .Value("Move", OrderType::Move)
        .Value("PatrolBase", OrderType::PatrolBase)
        .Value("PatrolWaypoints", OrderType::PatrolWaypoints);
}

Order::Order(OrderType type, const Ref<SpawnPoint>& source, const Ref<SpawnPoint>& target, bool enabled)
    : type(type), source(source), target(target), enabled(enabled)
{
    // The other types start at 0 and leave the rest to whoever makes them. A Defend order needs a
    // target even here; its enemy neighbours are counted later, by OrderManager::Refresh.
    if (type == OrderType::Attack)
        basePriority = OrderManager::ATTACK_BASE_PRIORITY;
    else if (type == OrderType::Defend)
        basePriority = OrderManager::GetBaseDefensePriority(*target, false);
    if (!source || !target)
        return;
    // The target must admit the kind of vehicle, and cars and boats also need a connection by land
    // or water. Aircraft need none.
    const VehicleFilter& allowed = target->vehicleFilter;
    canWalk = SpawnPointNeighborManager::HasLandConnection(source, target);
    requiredVehicleFilter.landcraft = allowed.landcraft && canWalk;
    requiredVehicleFilter.watercraft =
        allowed.watercraft && SpawnPointNeighborManager::HasWaterConnection(source, target);
    requiredVehicleFilter.air = allowed.air;
    requiredVehicleFilter.airFastmover = allowed.airFastmover;
}

bool Order::SourceHasVehiclePassingFilter() const
{
    return static_cast<bool>(source->GetAvailableVehicle(requiredVehicleFilter, -1));
}

void Order::SetOverrideTargetPosition(const Vector3& position)
{
    overrideTargetPosition = position;
    hasOverrideTargetPosition = true;
}

// What one squad adds is kept in one sum: with a multiplier of 2, two calls with -1 make -4. The
// multiplier is applied on entry, so a later change leaves older sums alone.
void Order::ModifyPriority(const Squad& squad, int modifier)
{
    const auto known = std::ranges::find(squadPriorityModifiers, squad.number, &Modifier::squad);
    if (known == squadPriorityModifiers.end())
        squadPriorityModifiers.push_back({squad.number, modifier * modifierMultiplier});
    else
        known->value += modifier * modifierMultiplier;
}

// Drops the squad's whole sum, however many calls it came from.
void Order::ResetPriorityModifier(const Squad& squad)
{
    std::erase_if(squadPriorityModifiers,
                  [&](const Modifier& modifier) { return modifier.squad == squad.number; });
}

int Order::GetPriority()
{
    int priority = basePriority;
    for (const Modifier& modifier : squadPriorityModifiers)
        priority += modifier.value;
    if (type == OrderType::Defend && !target->IsSafe())
        priority += OrderManager::DEFENSE_PRIORITY_UNDER_ATTACK_BONUS;
    // The game mode has the last word, after all bonuses.
    return GameModeBase::instance ? GameModeBase::instance->ModifyOrderPriority(*this, priority) : priority;
}

bool Order::IsEnabled() const
{
    if (!source || !target || !source->GetGameObject().IsActive() || !target->GetGameObject().IsActive() ||
        target->isGhostSpawn)
        return false;
    // The enabled flag isn't asked for roaming; a waiting vehicle decides.
    if (type == OrderType::Roam)
        return static_cast<bool>(source->GetAvailableRoamingVehicle());
    if (source->isGhostSpawn && type != OrderType::Attack)
        return false;
    // An attack that can't be walked is open only while a fitting vehicle stands at the source.
    return enabled && (type != OrderType::Attack || canWalk || SourceHasVehiclePassingFilter());
}

std::string Order::ToString()
{
    return "Order " + NameOf(type) + (target ? " " + target->GetGameObject().name : "") + ", prio " +
           std::to_string(GetPriority()) + " (base " + std::to_string(basePriority) + " modified by " +
           std::to_string(squadPriorityModifiers.size()) + " squads)" + (enabled ? "" : " DISABLED");
}
