#pragma once

#include "modes/specops/SpecOpsScenario.h"

/// A place that nobody may hold any more: it is taken, or its guards fall.
class ClearScenario final : public SpecOpsScenario
{
public:
    using SpecOpsScenario::SpecOpsScenario;

    void Initialize(SpawnPoint& place) override;
    bool IsCompletedTest() override;
    bool DetectionTest() override;
    void OnAllDefendersDead() override {} // that is said anyway
    std::string GetCompletedLine() const override;
};
