#include "engine/Engine.h"
#include "engine/math/Random.h"
#include "engine/platform/CommandLine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "game/BattleChoice.h"
#include "game/Game.h"
#include "game/GameManager.h"

#include <filesystem>
#include <iostream>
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

/// What the options with two dashes ask for. Those with one are the game manager's.
struct Battle
{
    explicit Battle(const std::vector<std::string>& arguments)
    {
        for (std::size_t i = 1; i < arguments.size(); ++i)
            if (const std::string& option = arguments[i];
                !option.starts_with('-') || option.starts_with("--"))
            {
                if (option != "--level" && option != "--mode" && option != "--soldiers")
                    throw std::invalid_argument("there is no option " + option +
                                                ", but there are --level, --mode and --soldiers");
                if (++i == arguments.size())
                    throw std::invalid_argument(option + " needs a value");
                Read(option, arguments[i]);
            }
    }

    void Read(const std::string& option, const std::string& value)
    {
        if (option == "--level")
            level = BattleChoice::FindLevel(value);
        else if (option == "--mode")
            parameters.gameModePrefab = BattleChoice::FindMode(value);
        else
            parameters.actorCount = BattleChoice::ReadSoldiers(value);
    }

    MapEntry level = BattleChoice::FindLevel("island");
    GameModeParameters parameters = GameManager::GameParameters();
};

/// As long as there is no menu, one battle follows the other. False: there was none at all.
bool PlayAgain()
{
    const GameManager& game = *GameManager::instance;
    if (game.gameStartTime > 0)
        GameManager::StartLevel(game.lastMapEntry, game.gameModeParameters);
    return game.gameStartTime > 0;
}
} // namespace

int main(int count, char** arguments)
try
{
    CommandLine::arguments.assign(arguments, arguments + count);
    Random::Seed(std::random_device()());
    Game::Start(FindContent());
    const Battle battle(CommandLine::arguments);
    Engine::OpenWindow(1280, 720);
    World::RunFrame(0); // the managers start, and may have been told of a level
    if (!GameManager::instance->hasNonDefaultGameModeParameters)
        GameManager::StartLevel(battle.level, battle.parameters);
    int result = EXIT_SUCCESS;
    Scene::OnLoaded().AddListener(*GameManager::instance, [&](const Ref<Scene>&) {
        if (!GameManager::IsInMainMenu() || PlayAgain())
            return;
        result = EXIT_FAILURE; // the loading screen has said why
        Engine::Quit();
    });
    Engine::Play();
    return result;
}
catch (const std::exception& error)
{
    std::cerr << error.what() << "\n";
    return 1;
}
