/*
 * Turns command line options into a level and the rules of a battle. AddTo binds the options to
 * the members, which the other methods read once the line has been parsed. GetLevel and
 * GetParameters build what the game starts with; names that can't be resolved end in a Refusal
 * that says what is wrong or which names exist.
 */
#include "game/BattleChoice.h"

#include "engine/content/Content.h"
#include "engine/files/File.h"
#include "engine/files/Json.h"
#include "engine/platform/CommandLine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/types/EnumNames.h"
#include "engine/ui/drawing/Texture.h"
#include "game/GameManager.h"
#include "maps/MapDescriptor.h"
#include "maps/construction/SceneConstructor.h"
#include "maps/properties/PropertyBinding.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <array>
#include <filesystem>

namespace
{
bool IsGiven(const std::string& option)
{
    // Tells whether an option was really typed, which the member can't show, as it may hold its
    // default.
    return std::ranges::find(CommandLine::arguments, option) != CommandLine::arguments.end();
}
} // namespace

void BattleChoice::AddTo(CommandLine& line)
{
    constexpr int most = 1000; // so many still get from one frame to the next
    line.Add("--level", level, "a level's name or a map file", "where they fight");
    line.Add("--mode", mode, "a game mode's name", "by which rules");
    line.Add("--soldiers", soldiers, 1, most, "how many fight, in both teams");
    line.AddChoice("--monsters", monsters, {"none", "zombies", "insects"},
                   "who comes instead of red soldiers");
    line.Add("--night", isNight, "in the dark");
    line.Add("--mod", mods, "a folder or file",
             "tries a mod out, as mods/sample-weapon, without those that are installed; or several");
    line.Add("--haunted", isHaunted, "in one of the nights in which more than the enemy is about");
}

MapEntry BattleChoice::GetLevel() const
{
    MapEntry entry = FindLevel(level);
    // Insects set both flags, zombies only the first.
    entry.isZombieMode = monsters != "none";
    entry.isChongziMode = monsters == "insects";
    return entry;
}

// Options that only go along with a battle, such as --monsters and --mod, don't ask for one by
// themselves.
bool BattleChoice::IsWanted() const
{
    return std::ranges::any_of(std::array{"--level", "--mode", "--soldiers", "--night", "--haunted"},
                               IsGiven);
}

void BattleChoice::TryOutMods() const
{
    // Option and path form one argument with a space between them, one for each mod. This has to
    // happen before the arguments are searched for mods.
    for (const std::string& mod : mods)
        CommandLine::arguments.push_back("-testcontentmod " + mod);
}

GameModeParameters BattleChoice::GetParameters() const
{
    // A copy: the manager's own parameters stay as they are, and whatever isn't set below is taken
    // over from them.
    GameModeParameters parameters = GameManager::GameParameters();
    // A mode prefab being tried out in the editor takes precedence over the default mode, but not
    // over one named with --mode.
    if (const Ref<GameObject>& triedOut = GameManager::instance->editorTestGameModePrefab;
        !triedOut || IsGiven("--mode"))
        parameters.gameModePrefab = FindMode(mode);
    parameters.actorCount = soldiers;
    // A haunted battle is at night even without --night.
    parameters.nightMode = isNight || isHaunted;
    parameters.halloweenMode = isHaunted;
    parameters.conquestBattalions = {3, 3};
    return parameters;
}

// The ending decides first: a name with a map's ending must be an existing file and is never
// looked up as a level. Other names must be a scene or a file under levels.
MapEntry BattleChoice::FindLevel(const std::string& name)
{
    if (name.ends_with(MapDescriptor::FILE_EXTENSION) || name.ends_with(".json") || name.ends_with(".cwl"))
    {
        if (!std::filesystem::is_regular_file(name))
            throw CommandLine::Refusal("there is no map file " + name);
        // Only a .json file is opened for this check; the other endings are taken as they are.
        if (name.ends_with(".json") && !ParseJson(ReadText(name), name).contains("terrain"))
            throw CommandLine::Refusal(name + " is a plan; build/release/levels makes a map of it");
        // The absolute path still holds if the working directory changes later.
        return SceneConstructor::InstantActionMapsEntry(std::filesystem::absolute(name), MapEditorMode::Play);
    }
    // Asked before the lookup, so that an unpacked folder gets this hint instead of the list of
    // levels.
    if (std::filesystem::exists(name + "/bundle.json"))
        throw CommandLine::Refusal(name + " is a folder; build/release/pack makes a file of it");
    if (!Scene::Exists(name) && Content::FindFile("levels/" + name + MapDescriptor::FILE_EXTENSION).empty())
        throw CommandLine::Refusal(fmt::format("there is no level {}, but there are {}", name,
                                               fmt::join(Content::List("levels"), ", ")));
    // The changed spelling is for the name alone; scene and picture are found by the name as
    // given.
    return {.name = PropertyBinding::TitleCase(name),
            .sceneName = name,
            .image = ObjectCast<Texture>(Content::Find("pictures/" + name))};
}

// Returns the prefab of the named mode, or throws a Refusal.
Ref<GameObject> BattleChoice::FindMode(const std::string& name)
{
    if (name == "SpecialOperations")
        return FindMode("SpecOps"); // by its full name as well
    std::vector<std::string> playable;
    // Names are collected during the search so that the refusal can list them. A mode without a
    // prefab is passed over, so even its correct name is refused.
    for (const EnumType::Value& type : NamesOf<GameModeType>())
        if (const Ref<GameObject> mode =
                GameManager::GetGameModePrefab(static_cast<GameModeType>(type.value)))
        {
            if (name == type.name)
                return mode;
            playable.emplace_back(type.name);
        }
    throw CommandLine::Refusal(
        fmt::format("there is no mode {}, but there are {}", name, fmt::join(playable, ", ")));
}
