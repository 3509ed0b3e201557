#pragma once

#include "engine/scene/Behaviour.h"

#include <string>
#include <vector>

/// Part of a mission that waits for its turn: it reacts to triggers by their names.
class TriggeredComponent : public Behaviour
{
public:
    static void Describe(Class<TriggeredComponent>& type);

    bool OnGlobalTrigger(const std::string& trigger); // whether it has reacted
    virtual void OnTrigger(int triggerIndex);         // in its list

    std::vector<std::string> triggers;
    bool onlyTriggerOnce = false;

private:
    bool hasBeenTriggered = false;
};

/// Ends a mission.
class MissionEnd : public TriggeredComponent
{
public:
    static void Describe(Class<MissionEnd>& type);
    void OnTrigger(int triggerIndex) override;

    int winner = 0; // a team
};

/// Once its turn has come, it tells the mission that the player is in the trigger volume beside it.
class ArrivalTrigger : public TriggeredComponent
{
public:
    static void Describe(Class<ArrivalTrigger>& type);
    void OnTrigger(int triggerIndex) override;
    void Update() override;

    std::string trigger;

private:
    bool isWaiting = false;
};
