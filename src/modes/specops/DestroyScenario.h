/*
 * Declares the task of blowing up a vehicle, together with the state of the single planting order
 * that may run at a time.
 */
#pragma once

#include "modes/specops/SpecOpsScenario.h"
#include "vehicles/SpawnTypes.h"

class AiActorController;
class Vehicle;
class VehicleSpawner;

/// A vehicle that must not leave its place any more. A charge does it.
class DestroyScenario final : public SpecOpsScenario
{
public:
    using SpecOpsScenario::SpecOpsScenario;

    void Initialize(SpawnPoint& place) override;
    void Update() override;
    bool IsCompletedTest() override;
    bool DetectionTest() override;
    std::string GetCompletedLine() const override;

    // Takes the same way as the player's order, with the same checks.
    void ActWithoutPlayer() override { OnIssuePlantExplosiveOrder(); }
    void OnIssuePlantExplosiveOrder();
    static Ref<VehicleSpawner> GetTargetSpawner(const SpawnPoint& spawn);
    static bool IsHighValueType(VehicleSpawnType type);

    Ref<Vehicle> targetVehicle;

private:
    bool CanIssuePlantExplosiveOrder() const;
    Vector3 GetMiddleOfTarget() const;
    void SendPlanter(AiActorController& bot);
    void SpawnC4() const;

    Ref<AiActorController> destroyOrderAi; // on his way with a charge
    // The middle of the vehicle, or the point on its hull if the ray found one.
    Vector3 destroyOrderPlantPoint;
    // False while he walks, true during the wait after the throw.
    bool destroyOrderHasPlanted = false;
    TimedAction getObjectivePathAction{1}, waitAfterPlantingAction{0.5f};
};
