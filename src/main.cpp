#include "core/Game.h"
#include "core/GameManager.h"
#include "engine/Engine.h"
#include "engine/files/Folders.h"
#include "engine/math/Random.h"
#include "engine/platform/CommandLine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"

#include <filesystem>
#include <iostream>
#include <random>

namespace
{
/// What follows a name among the arguments.
std::string FindOption(const std::string& name, const std::string& otherwise)
{
    const std::vector<std::string>& arguments = CommandLine::arguments;
    for (std::size_t i = 1; i + 1 < arguments.size(); ++i)
        if (arguments[i] == name)
            return arguments[i + 1];
    return otherwise;
}

/// Beside the program, where it is installed; while it is being built, two folders above.
std::string FindContent()
{
    const std::filesystem::path program = std::filesystem::canonical("/proc/self/exe").parent_path();
    for (const auto& place : {program, program.parent_path().parent_path()})
        if (std::filesystem::exists(place / "content/managers.json"))
            return place / "content";
    throw std::runtime_error("the folder \"content\" is missing beside " + program.string());
}

void StartBattle()
{
    GameModeParameters parameters = GameManager::GameParameters();
    parameters.gameModePrefab = GameManager::GetGameModePrefab(GameModeType::Skirmish);
    parameters.actorCount = std::stoi(FindOption("--soldiers", std::to_string(parameters.actorCount)));
    const std::string level = FindOption("--level", "island");
    const bool isFile = level.ends_with(".cwld") || level.ends_with(".json");
    GameManager::StartLevel({.sceneName = level, .isCustomMap = isFile}, parameters);
}
} // namespace

int main(int count, char** arguments)
try
{
    CommandLine::arguments.assign(arguments, arguments + count);
    Random::Seed(std::random_device()());
    Game::Start(FindContent());
    Engine::OpenWindow(1280, 720);
    World::RunFrame(0);                                          // the managers start
    if (!GameManager::instance->hasNonDefaultGameModeParameters) // the command line may have asked for a map
        StartBattle();
    Scene::OnLoaded().AddListener(*GameManager::instance, [](const Ref<Scene>&) {
        if (GameManager::IsInMainMenu() && !GameManager::instance->restartArmed)
            StartBattle(); // as long as there is no menu, one battle follows the other
    });
    Engine::Play();
}
catch (const std::exception& error)
{
    std::cerr << error.what() << "\n";
    return 1;
}
