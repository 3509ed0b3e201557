#pragma once

#include "engine/platform/Log.h"
#include "engine/scene/Ref.h"

#include <gtest/gtest.h>

class Fighter;
class Weapon;
struct GameModeParameters;
struct MapDescriptorDataV1;
struct MapEntry;
struct Vector3;

/// A small flat level in which a battle has really started. Blue's base lies at z = -40, red's at z = 40.
/// Nobody is there until the test calls him. What fails in the game fails the test.
class TestLevel
{
public:
    /// In tests/content/scenes, or one of the game's own.
    explicit TestLevel(const std::string& scene = "flat");
    explicit TestLevel(const MapDescriptorDataV1& map); // through its file, as players load it
    TestLevel(const std::string& scene, const GameModeParameters& parameters);
    TestLevel(const MapDescriptorDataV1& map, const GameModeParameters& parameters);
    TestLevel(const MapEntry& map, const GameModeParameters& parameters);
    ~TestLevel()
    {
        Close();
        for (const std::string& exception : log.exceptions)
            ADD_FAILURE() << exception;
    }
    TestLevel(const TestLevel&) = delete;

    static void StartGame(); // all but a level
    /// A spectator, and no soldiers, vehicles or turrets of the level's own.
    static GameModeParameters GetParameters();

    static Fighter& AddSoldier(int team, const Vector3& position); // a bot, alive and facing the enemy's base
    /// Takes away whatever he has, and gives him this weapon ("ak47") or none.
    static Ref<Weapon> Arm(Fighter& soldier, const std::string& weapon = "");
    static void Run(float seconds);
    static void Restart(); // as players do

    LogRecorder log; // for exceptions that are part of the test

private:
    static void Close();
};
