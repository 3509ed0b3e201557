#include "Commit.h"

#include "engine/Engine.h"
#include "engine/files/Folders.h"
#include "engine/math/Random.h"
#include "engine/platform/CommandLine.h"
#include "engine/platform/LogFile.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "game/BattleChoice.h"
#include "game/Game.h"
#include "game/GameManager.h"
#include "localisation/ChangeLangButtons.h"
#include "maps/MapDescriptor.h"
#include "services/RunForever.h"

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

void Start(const std::string& language, bool hasManagers = true)
{
    LogFile::Open(Folders::GetPersistent(), COMMIT);
    Game::Start(FindContent(), hasManagers);
    if (!language.empty())
        ChangeLangButtons::Choose(language);
}

/// With the main menu, unless somebody has asked for a battle.
void Play(const BattleChoice& choice, const std::string& language)
{
    Random::Seed(std::random_device()());
    choice.TryOutMods();
    Start(language, false);
    const MapEntry level = choice.GetLevel();
    if (choice.IsWanted())
        MapDescriptor::ReadAhead(level); // while the managers are made and the window opens
    Game::CreateManagers();
    BattleChoice::FindMode(choice.mode); // refuses one that there isn't
    Engine::OpenWindow();
    World::RunFrame(0); // the managers start, and may have been told of a level
    if (choice.IsWanted())
        GameManager::StartLevel(level, choice.GetParameters());
    else if (!GameManager::instance->hasNonDefaultGameModeParameters)
        Scene::Load("Splash");
    Engine::Play();
}

/// For whoever writes a game mode: its scene has all that it needs.
void TryOutMode(const std::string& scene, const std::string& language)
{
    Start(language, false);
    Engine::OpenWindow();
    Scene::Load(scene);
    Engine::Play();
}
} // namespace

int main(int count, char** arguments)
{
    BattleChoice choice;
    std::string scene, language;
    CommandLine line(
        "Two teams of soldiers fight, and you lead one of them. Without options the menu opens.");
    choice.AddTo(line);
    line.Add("--scene", scene, "a scene's name", "tries out the game mode in it, as ModeTest");
    line.AddChoice("--language", language, {"cn", "en", "ft"}, "of all texts, from now on");
    GameManager::ListArguments(line);
    line.AddWhole(RunForever::SETTINGS_OPTION, "a file", "takes the publisher's settings from there");
    return line.Run(count, arguments,
                    [&] { scene.empty() ? Play(choice, language) : TryOutMode(scene, language); });
}
