#pragma once

#include "modes/GameModeParameters.h"

#include <string>

class Actor;
struct Vector3;

/// A small flat level in which a battle has really started. Blue's base lies at z = -40, red's at z = 40.
/// Nobody is there until the test calls him.
class TestLevel
{
public:
    explicit TestLevel(const std::string& scene = "flat"); // in tests/content/scenes
    TestLevel(const std::string& scene, const GameModeParameters& parameters);
    ~TestLevel();
    TestLevel(const TestLevel&) = delete;

    /// A spectator, and no soldiers, vehicles or turrets of the level's own.
    static GameModeParameters GetParameters();

    static Actor& AddSoldier(int team, const Vector3& position); // a bot, alive and facing the enemy's base
    static void Run(float seconds);
    static void Restart(); // through the menu, as players do
};
