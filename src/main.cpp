#include "engine/Engine.h"
#include "engine/math/Random.h"
#include "engine/platform/CommandLine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "game/BattleChoice.h"
#include "game/Game.h"
#include "game/GameManager.h"

#include <filesystem>
#include <random>

namespace
{
/// Beside the program, where it is installed; while it is being built, two folders above.
std::string FindContent()
{
    const std::filesystem::path program = std::filesystem::canonical("/proc/self/exe").parent_path();
    for (const auto& place : {program, program.parent_path().parent_path()})
        if (std::filesystem::exists(place / "content/managers.json"))
            return place / "content";
    throw std::runtime_error("the folder \"content\" is missing beside " + program.string());
}

/// As long as there is no menu, one battle follows the other. False: there was none at all.
bool PlayAgain()
{
    const GameManager& game = *GameManager::instance;
    if (game.gameStartTime > 0)
        GameManager::StartLevel(game.lastMapEntry, game.gameModeParameters);
    return game.gameStartTime > 0;
}

void Play(const BattleChoice& choice)
{
    Random::Seed(std::random_device()());
    Game::Start(FindContent());
    const MapEntry level = choice.GetLevel();
    const GameModeParameters parameters = choice.GetParameters();
    Engine::OpenWindow(1280, 720);
    World::RunFrame(0); // the managers start, and may have been told of a level
    if (!GameManager::instance->hasNonDefaultGameModeParameters)
        GameManager::StartLevel(level, parameters);
    bool hasFailed = false;
    Scene::OnLoaded().AddListener(*GameManager::instance, [&](const Ref<Scene>&) {
        if (!GameManager::IsInMainMenu() || PlayAgain())
            return;
        hasFailed = true;
        Engine::Quit();
    });
    Engine::Play();
    if (hasFailed)
        throw std::runtime_error("the battle couldn't begin; the lines above say why");
}
} // namespace

int main(int count, char** arguments)
{
    BattleChoice choice;
    CommandLine line("Starts a battle: two teams of soldiers, and you lead one of them.");
    choice.AddTo(line);
    GameManager::ListArguments(line);
    return line.Run(count, arguments, [&] { Play(choice); });
}
