#pragma once

#include "support/StandIn.h"

class DestroyScenario;
class SabotageScenario;
class SpecOpsMode;

/// Leads a special operation as somebody would who knows how: quietly, from afar, one task after the other.
class Infiltrator : public StandIn
{
public:
    Infiltrator() { hipRange = 12; }
    static void Pack(); // before the battle: what he takes along
    void Act();         // before each frame

private:
    void Decide(const SpecOpsMode& mode, const Fighter& player);
    static std::vector<Vector3> FindWatchers(const Fighter& player); // their eyes
    static Vector3 FindShelter(const Vector3& from, const std::vector<Vector3>& watchers);
    bool Hide(const Fighter& player);
    bool FightVehicle(const Fighter& player);
    void Work(const SpecOpsMode& mode, const Fighter& player);
    void Board(const SpecOpsMode& mode, const Fighter& player);
    void PlantCharge(const DestroyScenario& task, const Fighter& player);
    void BlowUp(const SabotageScenario& task, const Fighter& player);
    void Approach(const Vector3& place, const Fighter& player);
    void StayAway(const Vector3& danger, const Fighter& player);

    Vector3 hidingPlace;
    bool pullsTrigger = false, usesHands = false;
};
