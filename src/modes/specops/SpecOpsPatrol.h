#pragma once

#include "ai/ways/PathfindingBoxType.h"
#include "core/TimedAction.h"
#include "engine/math/Quaternion.h"
#include "modes/specops/SpecOpsObjective.h"

#include <vector>

class Actor;
class Order;
class SpawnPoint;
class Squad;
class Vehicle;

/// Guards who walk, drive or sail their rounds. A flare calls them, and who is seen is hunted.
class SpecOpsPatrol final : public SpecOpsObjective
{
public:
    SpecOpsPatrol(PathfindingBoxType type, std::vector<Vector3> route, SpecOpsMode& specOps);

    void Spawn();
    void InitializeObjective();
    bool IsCompletedTest() override;
    void Update() override;
    void InvestigateFlare(SpawnPoint& spawn);
    std::string GetVehicleName() const; // empty: they walk

    const PathfindingBoxType type;
    Ref<Squad> squad;
    Ref<Order> patrolOrder, investigateOrder;
    bool searchAndDestroy = false; // for the rest of the battle

private:
    void ShuffleWaypointStart(std::vector<Vector3>& route) const;
    Ref<Vehicle> SpawnVehicle() const;
    Ref<Actor> SpawnMember(bool seesAllAround) const;
    void UpdateInvestigation();
    void ReturnToPatrol();
    void SearchAndDestroy();
    void ReportApproach();

    Vector3 squadSpawnPoint;
    Quaternion squadSpawnRotation;
    TimedAction eyesReportTimeout{120}, completeInvestigationAction{10};
    bool isCompletingInvestigation = false, isInReportRange = false;
};
