#pragma once

#include "support/StandIn.h"

class DestroyScenario;
class SabotageScenario;
class SpecOpsMode;

/// Leads a special operation as somebody would who knows how: quietly, from afar, one task after the other.
class Infiltrator : public StandIn
{
public:
    static void Pack(); // before the battle: what he takes along
    void Act();         // before each frame

private:
    void Decide(const SpecOpsMode& mode, const Actor& player);
    bool Hide(const Actor& player);
    bool FightVehicle(const Actor& player);
    void Work(const SpecOpsMode& mode, const Actor& player);
    void Board(const SpecOpsMode& mode, const Actor& player);
    void PlantCharge(const DestroyScenario& task, const Actor& player);
    void BlowUp(const SabotageScenario& task, const Actor& player);
    void FireRocket(const Vector3& goal, const Actor& player);
    void Approach(const Vector3& place, const Actor& player);
    void StayAway(const Vector3& danger, const Actor& player);

    Vector3 hidingPlace;
    bool isHiding = false, pullsTrigger = false, usesHands = false;
};
