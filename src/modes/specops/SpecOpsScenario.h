#pragma once

#include "core/TimedAction.h"
#include "modes/specops/SpecOpsObjective.h"

#include <vector>

class Actor;
class SpawnPoint;
class Squad;

/// A task at one place. Its guards stand there at ease until something alarms them.
class SpecOpsScenario : public SpecOpsObjective
{
public:
    using SpecOpsObjective::SpecOpsObjective;

    bool CompleteObjective() override;
    void Update() override;
    virtual void Initialize(SpawnPoint& place);
    virtual bool DetectionTest() { return false; } // what alarms the guards besides what they see
    virtual void OnAllDefendersDead();
    virtual std::string GetCompletedLine() const = 0; // what the squad says then

    bool HasBeenDetected() const; // somebody has alarmed them
    Vector3 SpawnPointObjectivePosition() const;

    std::vector<Ref<Actor>> actors; // in the order in which they came
    Ref<Squad> squad;
    Ref<SpawnPoint> spawn;
    bool defenderSpottedByAttackers = false; // and told

private:
    void SpawnActors(int count);
    void DetectAttackers();
    void MakeAlert();
    void FireFlare();
    void StartRoaming();

    TimedAction allowRoamDelayAction{30}, prepareFireFlareAction{10};
    bool allDefendersAreDead = false;
};
