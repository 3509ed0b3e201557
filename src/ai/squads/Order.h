#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"
#include "engine/scene/types/EnumType.h"
#include "vehicles/VehicleFilter.h"

#include <string>
#include <vector>

class SpawnPoint;
class Squad;

enum class OrderType
{
    Attack,
    Defend,
    Roam,
    Repair,
    Move,
    PatrolBase,
    PatrolWaypoints
};
void Describe(Enum<OrderType>& type);

/// A standing task between two spawn points. Squads that work on it make it less urgent for the others.
class Order : public Object
{
public:
    Order(OrderType type, const Ref<SpawnPoint>& source, const Ref<SpawnPoint>& target, bool enabled);

    void SetOverrideTargetPosition(const Vector3& position);
    void DropOverrideTargetPosition() { hasOverrideTargetPosition = false; }
    void ModifyPriority(const Squad& squad, int modifier);
    void ResetPriorityModifier(const Squad& squad);
    int GetPriority();
    bool IsEnabled() const;
    bool SourceHasVehiclePassingFilter() const;
    std::string ToString();

    OrderType type;
    Ref<SpawnPoint> source, target;
    Ref<Squad> targetSquad;
    bool hasOverrideTargetPosition = false;
    Vector3 overrideTargetPosition;
    int basePriority = 0, modifierMultiplier = 1;
    bool enabled = true, canWalk = true, isIssuedByPlayer = false;
    VehicleFilter requiredVehicleFilter; // what can make the trip
    std::vector<Vector3> waypoints;

private:
    struct Modifier
    {
        int squad, value; // by the squad's number
    };
    std::vector<Modifier> squadPriorityModifiers;
};
