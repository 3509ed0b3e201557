#pragma once

#include "modes/GameModeBase.h"

/// Everything belongs to the player, and his comrades come back with him.
class TestMode : public GameModeBase
{
public:
    static void Describe(Class<TestMode>&) {}

    void Start() override;
    void Update() override { SpawnDeadActors(); }
    void StartGame() override;
    bool FitsLevel() const override { return true; }
    void PlayerAcceptedLoadoutFirstTime() override;
    void SpawnActorList(ActorList actorsToSpawn, int team) override;
};
