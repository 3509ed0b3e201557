/*
 * Reads a run from the command line, starts the game off screen with it, and carries out the given
 * steps one after the other. main ties each option to a field of one Wishes, and Play gets it once
 * the line has been read. Play turns all words into steps before it sets anything up, then
 * prepares folder, screen and preferences, starts the game, and opens an edited map, a scene or a
 * battle. The order matters: preferences come before the start, the seed after the managers, and
 * the first step only once the player can act.
 */
#include "engine/files/Preferences.h"
#include "player/Photographer.h"
#include "player/Steps.h"
#include "services/RunForever.h"
#include "support/Infiltrator.h"
#include "support/OffScreen.h"
#include "support/OwnFolder.h"
#include "support/Project.h"

#include "battle/ActorManager.h"
#include "engine/Engine.h"
#include "engine/audio/Voices.h"
#include "engine/content/Content.h"
#include "engine/files/Folders.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/platform/CommandLine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "engine/ui/Screen.h"
#include "game/BattleChoice.h"
#include "game/Game.h"
#include "game/GameManager.h"
#include "maps/EditedMap.h"
#include "maps/MapDescriptor.h"
#include "maps/construction/SceneConstructor.h"
#include "modes/specops/SpecOpsMode.h"
#include "player/FpsActorController.h"
#include "scripting/console/ScriptConsole.h"
#include "soldiers/Fighter.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/options/OptionDropdown.h"
#include "ui/options/OptionKey.h"

#include <filesystem>
#include <limits>
#include <optional>

namespace
{
struct Wishes
{
    BattleChoice battle{.level = "outpost", .soldiers = 30};
    std::string scene, editedMap, settings, home, language = "cn";
    int seed = 1, difficulty = 1;
    ScreenSize screen;
    std::vector<std::string> steps;
};

void StartBattle(const BattleChoice& choice)
{
    // This comes before the level is started, and for no other mode.
    if (choice.mode == "SpecOps")
        Infiltrator::Pack();
    GameManager::StartLevel(choice.GetLevel(), choice.GetParameters());
    constexpr int longest = 10000; // frames
    // Either a living player or, in a special operation, the shown arrival counts as begun, since
    // there the arrival may come before he lives.
    const auto hasBegun = [] {     // a film may come first
        const auto* const operation =
            GameModeBase::instance ? dynamic_cast<const SpecOpsMode*>(&*GameModeBase::instance) : nullptr;
        const Ref<Fighter>& player = ActorManager::instance->player;
        return (player && !player->dead) || (operation && operation->isArrivalShown);
    };
    // Waits at most 10000 frames of 0.02 s, so 200 seconds of game time; then the steps follow in
    // any case.
    for (int frames = 0; frames < longest && !hasBegun(); ++frames)
    {
        Engine::Run(0.02f);
        // Nobody is there to choose weapons, so the loadout is closed whenever it opens during the
        // wait.
        if (LoadoutUi::IsOpen())
            FpsActorController::instance->CloseLoadout();
    }
}

void OpenEditor(const std::string& map)
{
    constexpr int longest = 10000; // frames
    SceneConstructor::GotoLoadingScreen(map, MapEditorMode::Edit, false);
    for (int frames = 0; frames < longest && !EditedMap::IsAvailable(); ++frames)
        Engine::Run(0.02f);
    Engine::Run(0.1f);
}

void Play(const Wishes& wishes)
{
    std::vector<Step> steps;
    // ReadStep throws for a word it doesn't know, so a misspelt step ends the run here, before the
    // game has been started.
    std::ranges::transform(wishes.steps, std::back_inserter(steps), ReadStep);
    // Optional because it is made only without --home, yet has to live until Play returns.
    std::optional<OwnFolder> folder;
    if (wishes.home.empty())
        folder.emplace("player");
    else
        Folders::SetPersistent(std::filesystem::absolute(wishes.home));
    // Declared after the folder and so destroyed before it.
    const OffScreen screen(wishes.screen);
    ScriptConsole::hasNoReader = true;
    if (!wishes.settings.empty())
        CommandLine::arguments.push_back(std::string(RunForever::SETTINGS_OPTION) + " " + wishes.settings);
    wishes.battle.TryOutMods();
    Preferences::SetInt(GetOptionKey(OptionDropdown::KEY_PREFIX, OptionDropdown::Difficulty),
                        wishes.difficulty);
    Preferences::SetText("Greeted", "yes"); // or the news would cover the menu
    Game::Start(InProject("content"), false);
    if (wishes.scene.empty() && wishes.editedMap.empty())
        MapDescriptor::ReadAhead(wishes.battle.GetLevel()); // while the managers are made
    Game::CreateManagers();
    Content::AddFolder("tests", InProject("tests/content"));
    // Seeding this late means that numbers drawn while the managers were made can't shift those of
    // the battle.
    Random::Seed(wishes.seed);
    World::RunFrame(0);
    GameManager::SetupLanguage(wishes.language);
    Navigation::MakeRepeatable();
    // One photographer serves all steps, so they share its painter and its picture.
    Photographer photographer;
    // An edited map wins over a scene if both are given, and the battle is left out for either.
    if (!wishes.editedMap.empty())
        OpenEditor(wishes.editedMap);
    else if (!wishes.scene.empty())
    {
        Scene::Load(wishes.scene);
        Engine::Run(0.1f);
    }
    else
        StartBattle(wishes.battle);
    for (const Step& step : steps)
        step(photographer);
    // The world goes while the photographer, the screen and the folder still exist; these are
    // destroyed when Play returns.
    World::Clear();
    Voices::Close();
}
} // namespace

int main(int count, char** arguments)
{
    // The initial values are the defaults for options that aren't given. It must outlive line.Run,
    // as Play gets it through a reference.
    Wishes wishes;
    CommandLine line(
        "Plays a battle with injected input and draws what the player sees: player +W 2 -W walk.png");
    wishes.battle.AddTo(line);
    wishes.screen.AddTo(line);
    line.Add("--scene", wishes.scene, "a scene's name", "opens it instead of a battle, as CommandRoom");
    line.Add("--edit", wishes.editedMap, "a level's name or a map file", "opens it in the editor");
    line.Add("--settings", wishes.settings, "a file", "takes the publisher's settings from there");
    line.Add("--home", wishes.home, "a folder",
             "keeps there what he wins and sets; without it he begins anew each time");
    line.Add("--seed", wishes.seed, 0, std::numeric_limits<int>::max(), "the same one gives the same battle");
    line.Add("--difficulty", wishes.difficulty, 0, 2, "how good the bots are");
    line.AddChoice("--language", wishes.language, {"cn", "en", "ft"}, "of all texts");
    line.AddWords("STEP", wishes.steps, "what he does, one after the other" + DescribeSteps());
    return line.Run(count, arguments, [&] { Play(wishes); });
}
