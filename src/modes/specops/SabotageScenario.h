/*
 * Declares the crate task, whose tests below need nothing but the two counters that the source
 * file keeps.
 */
#pragma once

#include "modes/specops/SpecOpsScenario.h"

class Destructible;
class GameObject;

/// Ammunition that must not reach the enemy's weapons.
class SabotageScenario final : public SpecOpsScenario
{
public:
    using SpecOpsScenario::SpecOpsScenario;

    void Initialize(SpawnPoint& place) override;
    void Update() override;
    bool IsCompletedTest() override { return destroyedTargets >= targetsToDestroy; }
    // One lost crate is enough to be noticed, well before the task is done.
    bool DetectionTest() override { return destroyedTargets > 0; }
    std::string GetCompletedLine() const override;
    Vector3 GetPlaceToAct() const override;
    void ActWithoutPlayer() override;

    std::vector<Ref<Destructible>> targets; // those that still stand
    // Fixed once the crates are placed, while destroyedTargets only grows.
    int destroyedTargets = 0, targetsToDestroy = 0;

private:
    void RemoveExistingResupplyCrate() const;
    void PlaceTargets(const GameObject& crate);
    std::string GetObjectiveText() const;
};
