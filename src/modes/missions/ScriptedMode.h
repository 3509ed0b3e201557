#pragma once

#include "modes/GameModeBase.h"

class ActorSpawner;
class TriggeredComponent;

/// A mission: nothing happens but what the level itself sets off, one trigger after the other.
class ScriptedMode : public GameModeBase
{
public:
    static void Describe(Class<ScriptedMode>&) {}

    void Awake() override;
    void StartGame() override;
    bool FitsLevel() const override { return true; }
    bool BringsBack() const override { return false; }
    void PlayerAcceptedLoadoutFirstTime() override {} // spawners bring everybody
    void ActorDied(Actor& actor, const Vector3& position, bool wasSilentKill) override;
    LoadoutSet GetLoadout(Actor&) override { return lastLoadout; }

    /// How many have reacted. Capitals don't matter. In other modes nobody does.
    static int Trigger(const std::string& trigger);
    void StartTrigger() { Trigger("start"); }

    static Actor& SpawnBot(const Vector3& position, const ActorSpawner& spawner);
    static Actor& SpawnPlayer(const Vector3& position, const ActorSpawner& spawner);

private:
    std::vector<Ref<TriggeredComponent>> triggeredComponents;
    static inline LoadoutSet lastLoadout; // of whoever came last
};

/// Names the only mode in which its level can be played.
class LevelMode : public Behaviour
{
public:
    static void Describe(Class<LevelMode>& type);

    Ref<GameObject> gameModePrefab;
};
