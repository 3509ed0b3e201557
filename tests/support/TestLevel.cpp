/*
 * Brings up the game with its test content and loads one level, given as a scene name, a map
 * descriptor or a ready map entry. The shorter constructors delegate until there is a MapEntry;
 * the last one starts the level and runs frames until the battle is on. GetParameters also starts
 * the game, so a test that brings parameters of its own must have called it or StartGame before.
 */
#include "support/TestLevel.h"

#include "support/Project.h"

#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "game/Game.h"
#include "game/GameManager.h"
#include "maps/MapDescriptor.h"
#include "maps/construction/SceneConstructor.h"
#include "soldiers/Actor.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

#include <stdexcept>

namespace
{
// Runs frames by hand until the game manager reports the battle. After 10000 of them, about 167
// seconds of game time, it throws, so that a broken level fails the test instead of hanging it.
void WaitForStart()
{
    constexpr int longest = 10000; // frames
    for (int frames = 0; !GameManager::instance->ingame; ++frames)
    {
        if (frames == longest)
            throw std::runtime_error("the level doesn't start");
        World::RunFrame(1 / 60.0f);
    }
}

MapEntry FindMap(const std::string& scene)
{
    // A level file or scene that is found under the plain name wins over a test scene of the same
    // name.
    const bool isBuiltIn =
        !Content::FindFile("levels/" + scene + MapDescriptor::FILE_EXTENSION).empty() || Scene::Exists(scene);
    return {.sceneName = isBuiltIn ? scene : "content:tests/scenes/" + scene};
}

MapEntry WriteMap(const MapDescriptorDataV1& map)
{
    const std::string file = MapDescriptor::GetFilePathToSave("Test");
    MapDescriptor::Write(file, map);
    return SceneConstructor::InstantActionMapsEntry(file, MapEditorMode::Play);
}
} // namespace

TestLevel::TestLevel(const std::string& scene) : TestLevel(scene, GetParameters()) {}

TestLevel::TestLevel(const MapDescriptorDataV1& map) : TestLevel(map, GetParameters()) {}

TestLevel::TestLevel(const std::string& scene, const GameModeParameters& parameters)
    : TestLevel(FindMap(scene), parameters)
{
}

TestLevel::TestLevel(const MapDescriptorDataV1& map, const GameModeParameters& parameters)
    : TestLevel(WriteMap(map), parameters)
{
}

TestLevel::TestLevel(const MapEntry& map, const GameModeParameters& parameters)
{
    GameManager::StartLevel(map, parameters);
    WaitForStart();
}

void TestLevel::Close()
{
    World::Clear();
}

void TestLevel::StartGame()
{
    Game::Start(InProject("content"));
    Content::AddFolder("tests", InProject("tests/content"));
    // A step of zero runs a frame without letting game time pass.
    World::RunFrame(0); // the managers start
    Navigation::MakeRepeatable();
}

GameModeParameters TestLevel::GetParameters()
{
    StartGame();
    GameModeParameters parameters;
    parameters.gameModePrefab = GameManager::GetGameModePrefab(GameModeType::PointMatch);
    parameters.playerTeam = GameManager::SPECTATOR_TEAM;
    parameters.noVehicles = parameters.noTurrets = true;
    return parameters;
}

Fighter& TestLevel::AddSoldier(int team, const Vector3& position)
{
    Actor& actor = ActorManager::instance->CreateAIActor(team);
    // Team 0 looks along +z, any other team along -z.
    actor.SpawnAt(position, Quaternion::Euler({0, team == 0 ? 0.0f : 180.0f, 0}));
    return actor;
}

Ref<Weapon> TestLevel::Arm(Fighter& soldier, const std::string& weapon)
{
    for (int slot = 0; slot < 5; ++slot)
        soldier.DropWeapon(slot);
    return weapon.empty()
               ? Ref<Weapon>()
               : soldier.EquipNewWeaponEntry(Content::Get<WeaponEntry>("catalogue/" + weapon), 0, true);
}

void TestLevel::Run(float seconds)
{
    Engine::Run(seconds);
}

void TestLevel::Restart()
{
    GameManager::RestartLevel();
    // WaitForStart returns at once while ingame is set, so the restart gets a frame to take hold
    // first.
    World::RunFrame(1 / 60.0f);
    WaitForStart();
}
