/*
 * Turns the program's arguments into actions on the running game. GameManager::Start splits an
 * argument into name and parameter, and HandleArgument looks the name up in one constant table and
 * calls the function stored beside it. ListArguments builds the help from the same table, so an
 * option added there is both understood and listed. Arguments act one after the other: with
 * -testcontentmod before -map, the level starts with the mod's mode.
 */
#include "battle/GameModeParameters.h"
#include "core/ModFailures.h"
#include "core/SuperKey.h"
#include "engine/files/Text.h"
#include "engine/platform/CommandLine.h"
#include "engine/platform/Log.h"
#include "engine/platform/Memory.h"
#include "game/GameManager.h"
#include "maps/construction/SceneConstructor.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"

#include <algorithm>
#include <utility>

namespace
{
/// An option and its parameter are one argument of the program: "-map outpost" in quotation marks.
struct Argument
{
    const char *name, *form; // of the parameter; empty: there is none
    const char* help;
    // A plain function pointer, so the lambdas in the table can capture nothing and get the game
    // handed in.
    void (*handle)(GameManager& game, const std::string& parameter);
};

// Sets the default rules again before the level starts, so nothing of an earlier choice is left in
// the fields they cover. After -testcontentmod these defaults have an actorCount of 0.
void Play(GameManager& game, const std::string& parameter, const char* what, const MapEntry& entry)
{
    Log(what + parameter);
    game.SetupDefaultGameParameters();
    GameManager::StartLevel(entry, *game.gameModeParameters);
}

const Argument known[]{
    {"-map", "a level's name", "starts there",
     [](GameManager& game, const std::string& name) { Play(game, name, "Load map: ", {.sceneName = name}); }},
    {"-custommap", "a map file", "starts there",
     [](GameManager& game, const std::string& file) {
         Play(game, file, "Load custom map: ", {.sceneName = file, .isCustomMap = true});
     }},
    {"-editmap", "a map file", "opens the editor",
     [](GameManager& game, const std::string& file) {
         Play(game, file,
              "Load custom map: ", SceneConstructor::InstantActionMapsEntry(file, MapEditorMode::Edit));
     }},
    {"-generatenavcache", "a file", "keeps the next level's ways",
     [](GameManager& game, const std::string& file) {
         Log("Generate cache mode enabled");
         game.navCacheWritebackPath = file;
         // Sets both flags: the ways are generated without content mods.
         game.generateNavCache = ModManager::instance->noContentMods = true;
     }},
    {"-nocontentmods", "", "leaves out all mods",
     [](GameManager&, const std::string&) { ModManager::instance->noContentMods = true; }},
    {"-noworkshopmods", "", "leaves out downloaded mods",
     [](GameManager&, const std::string&) { ModManager::instance->noWorkshopMods = true; }},
    {"-testcontentmod", "a mod's file", "tries a mod out, without all others",
     [](GameManager& game, const std::string& file) { game.TestContentMod(file); }},
    {"-testsession", "any name", "lets an editor debug the scripts that reloadable.json lists",
     [](GameManager&, const std::string&) { GameManager::onTestSession.Raise(); }},
    {"-testsessionid", "any name", "the same",
     [](GameManager&, const std::string&) { GameManager::onTestSession.Raise(); }},
    {"-cheats", "", "offers a panel with cheats in battle",
     [](GameManager&, const std::string&) { SuperKey::isOffered = true; }},
    {"-modstagingpath", "a folder", "finds mods that are being made",
     [](GameManager&, const std::string& folder) { ModManager::instance->modStagingPathOverride = folder; }},
};
} // namespace

void GameManager::ListArguments(CommandLine& line)
{
    for (const Argument& argument : known)
        line.AddWhole(argument.name, argument.form, argument.help);
}

void GameManager::HandleArgument(const std::string& argument, const std::string& parameter)
{
    // The argument is lowered before it is compared, so a name in the table must be written in
    // lower case. An unknown name is ignored without a message.
    if (const auto found = std::ranges::find(known, ToLower(argument), &Argument::name);
        found != std::end(known))
        found->handle(*this, parameter);
}

void GameManager::TestContentMod(const std::string& bundle)
{
    // exchange gives back the old value, so this block runs for the first mod alone. A second
    // -testcontentmod adds its mod to the first instead of clearing it away.
    if (!std::exchange(testContentModMode, true))
    {
        ModManager::instance->noContentMods = true;
        ModManager::ClearContentModData();
        teamInfo.LoadOfficial();
    }
    const int before = Memory::GetUsed();
    const Ref<ModInformation> mod = ModManager::LoadSingleModContentBundle(bundle);
    TellModder(LogKind::Info, "Loaded content mod: " + bundle +
                                  ", memory usage: " + std::to_string(Memory::GetUsed() - before) + " MB");
    teamInfo.AdditiveLoadSingleMod(*mod);
    // The last mode in the list becomes the current one. It is also kept in
    // editorTestGameModePrefab, because SetupDefaultGameParameters would otherwise put the default
    // mode back.
    if (const auto& modes = ModManager::instance->gameModes; !modes.empty())
        gameModeParameters->gameModePrefab = editorTestGameModePrefab = modes.back();
}
