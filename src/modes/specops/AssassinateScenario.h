#pragma once

#include "modes/specops/SpecOpsScenario.h"

/// One of the guards is an officer, who must not survive.
class AssassinateScenario final : public SpecOpsScenario
{
public:
    using SpecOpsScenario::SpecOpsScenario;

    void Initialize(SpawnPoint& place) override;
    void Update() override;
    bool IsCompletedTest() override;
    std::string GetCompletedLine() const override;
    Vector3 GetPlaceToAct() const override;

    Ref<Actor> targetActor;
    bool targetIdentified = false; // the player has looked him in the face

private:
    bool IsInView() const;

    TimedAction identifyAction{1};
};
