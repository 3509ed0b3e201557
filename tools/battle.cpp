/*
 * Runs one battle between bots without a window loop and prints its outcome as one line of JSON.
 * The options fill a Wishes, which Fight passes on to PlayBattle; that starts the game and the
 * level, attaches the records, steps the world until somebody wins or time is up, and prints. Time
 * is simulated in fixed steps, so a battle runs as fast as the processor allows. The result goes
 * to standard output while scores and tables go to standard error, which lets another program read
 * the result alone.
 */
#include "battle/BattlePhotographer.h"
#include "support/BattleRecord.h"
#include "support/Leader.h"
#include "support/OwnFolder.h"
#include "support/Project.h"
#include "support/VehicleRecord.h"
#include "support/WeaponRecord.h"

#include "battle/ActorManager.h"
#include "engine/files/Json.h"
#include "engine/files/Preferences.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/platform/CommandLine.h"
#include "engine/platform/Log.h"
#include "engine/scene/World.h"
#include "game/BattleChoice.h"
#include "game/Game.h"
#include "game/GameManager.h"
#include "maps/MapDescriptor.h"
#include "modes/GameModeBase.h"
#include "modes/haunted/SpookOpsMode.h"
#include "modes/specops/ExfilHelicopter.h"
#include "modes/specops/SpecOpsMode.h"
#include "places/SpawnPoint.h"
#include "scripting/console/ScriptConsole.h"
#include "soldiers/Fighter.h"
#include "ui/options/OptionDropdown.h"
#include "ui/options/OptionKey.h"
#include "weapons/projectiles/ProjectilePoolManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <ctime>
#include <iostream>
#include <limits>
#include <optional>

namespace
{
// What the command line asks for; an option that isn't given leaves the default here. Nothing
// changes it once the battle begins.
struct Wishes
{
    BattleChoice battle{.level = "TestField", .mode = "PointMatch"};
    PictureWishes picture;
    int seed = 1, difficulty = 1, length = 2, skill = 100;
    float minutes = 15, pictureEvery = 0; // seconds
    bool report = false, score = false, arsenal = false, hasPlayer = false;
};

// Every step is equally long, whatever the real time it takes. Steps that followed the clock would
// make the same seed end differently on a slower machine.
constexpr float frame = 1 / 60.0f; // seconds

void StartBattle(const Wishes& wishes, const LogRecorder& log)
{
    // This and the seed come before the first frame, since whatever the managers do at random when
    // they start must already be repeatable.
    Navigation::MakeRepeatable();
    Random::Seed(wishes.seed);
    World::RunFrame(frame); // the managers start

    GameModeParameters parameters = wishes.battle.GetParameters();
    // Without a player, the team of spectators is chosen, so that both sides are left to bots.
    parameters.playerTeam = wishes.hasPlayer ? 0 : GameManager::SPECTATOR_TEAM;
    if (wishes.hasPlayer)
        Infiltrator::Pack();
    parameters.gameLength = wishes.length;
    GameManager::StartLevel(wishes.battle.GetLevel(), parameters);

    // StartLevel only sets things going; the level is there after further frames, when ingame
    // turns true. Records that began earlier would count the loading as well.
    for (int frames = 0; !GameManager::instance->ingame; ++frames)
    {
        constexpr int longest = 10000;
        // 10000 frames are about 167 simulated seconds. A level that fails to load would otherwise
        // keep the program waiting for ever; the message carries the last failure or, if there was
        // none, the last text of the log.
        if (frames == longest)
            throw std::runtime_error("the level doesn't start: " +
                                     (log.failures.empty() ? log.texts.back() : log.failures.back().second));
        World::RunFrame(frame);
    }
}

Json PrintDeeds(const BattleRecord::Deeds& deeds)
{
    return {{"grenades", deeds.grenades},
            {"smokes", deeds.smokes},
            {"bandages", deeds.bandages},
            {"ammunition", deeds.ammunition},
            {"covers", deeds.covers},
            {"duckings", deeds.duckings},
            {"attacks", deeds.attacks},
            {"defences", deeds.defences},
            {"inFormation", ToJson(deeds.inFormation)},
            {"crowded", ToJson(deeds.crowded)}};
}

Json PrintVehicles(const VehicleRecord& record)
{
    // Set up as an object at once, so that a battle without vehicles still gives an object, only
    // an empty one.
    Json kinds = Json::object();
    for (const auto& [name, kind] : record.GetKinds())
        kinds[name] = {{"waiting", kind.waiting},
                       {"used", kind.used},
                       {"kills", kind.kills},
                       {"lost", kind.lost},
                       {"givenUp", kind.givenUp}};
    return kinds;
}

/// How a special operation went; nothing in other modes.
Json PrintOperation()
{
    const auto* const mode = dynamic_cast<const SpecOpsMode*>(&*GameModeBase::instance);
    if (!mode)
        return {};
    const auto& tasks = mode->activeObjectives;
    // A task counts as done as soon as it is no longer open. The helicopter may not exist, and
    // then nobody was fetched.
    return {{"tasks", tasks.size()},
            {"done", std::ranges::count_if(tasks, [](const auto& task) { return !task->IsOpen(); })},
            {"survivors", std::ranges::count_if(mode->attackerActors,
                                                [](const Ref<Fighter>& actor) { return !actor->dead; })},
            {"fetched", mode->exfil && mode->exfil->hasLeft}};
}

/// How far the player came in a haunted night; nothing in other modes.
Json PrintNight()
{
    const auto* const mode = dynamic_cast<const SpookOpsMode*>(&*GameModeBase::instance);
    if (!mode)
        return {};
    return {{"wavesCleared", mode->GetWavesCleared()}, {"skeletons", mode->skeletonKills}};
}

// Reads the winner, the clock and the pool from the running game, so it has to be called before
// the world is cleared.
void Print(const Wishes& wishes, const BattleRecord& record, const WeaponRecord& weapons,
           const VehicleRecord& vehicles, const LogRecorder& log, std::clock_t began)
{
    const Json line{{"level", wishes.battle.level},
                    {"mode", wishes.battle.mode},
                    {"seed", wishes.seed},
                    {"winner", GameModeBase::instance->winner},
                    {"simulatedSeconds", ToJson(GameManager::ElapsedGameTime())},
                    {"cpuSeconds", ToJson(static_cast<float>(std::clock() - began) / CLOCKS_PER_SEC)},
                    {"soldiers", wishes.battle.soldiers},
                    {"shots", record.shots},
                    {"hits", record.hits},
                    {"reloads", weapons.reloads},
                    {"pooledProjectiles", ProjectilePoolManager::instance->CountWaiting()},
                    {"kills", record.kills},
                    {"killedByComrades", record.killedByComrades},
                    {"captures", record.captures},
                    {"firstHitSeconds", ToJson(record.firstHit)},
                    {"belowGround", record.belowGround},
                    {"flung", record.flung},
                    {"vehicles", PrintVehicles(vehicles)},
                    {"deeds", PrintDeeds(record.GetDeeds())},
                    {"operation", PrintOperation()},
                    {"night", PrintNight()},
                    {"exceptions", log.exceptions.size()},
                    {"squadsWithoutOrder", record.squadsWithoutOrder},
                    {"runsInPlace", record.runsInPlace},
                    {"longestDeadSeconds", ToJson(record.longestDead)},
                    {"longestIdleSeconds", ToJson(record.GetLongestIdle())}};
    std::cout << PrintJson(line) << "\n";
}

/// For whoever follows the battle in a terminal.
void PrintScore(const BattleRecord& record)
{
    std::array<int, 2> places{};
    // Points that nobody holds have a negative owner and are left out; the others count for team 0
    // or 1.
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        if (point->owner >= 0)
            ++places.at(point->owner);
    // Rounds to the nearest second: 89.6 becomes 90 and is shown as 1:30.
    const int seconds = static_cast<int>(GameManager::ElapsedGameTime() + 0.5f);
    std::cerr << fmt::format("{:2}:{:02}", seconds / 60, seconds % 60);
    for (const int team : {0, 1})
        std::cerr << fmt::format("   {} {:2} alive, {} places, {:2} kills", team ? "red" : "blue",
                                 ActorManager::AliveActorsOnTeam(team).size(), places[team],
                                 record.kills[team]);
    std::cerr << std::endl;
}

// Steps the battle to its end. The photographer may be null, and then no pictures are taken. The
// leader acts before each frame, so that his decisions take effect in that very frame.
void RunBattle(const Wishes& wishes, const BattleRecord& record, BattlePhotographer* photographer)
{
    constexpr float scoreEvery = 10; // seconds
    // The first score is due at once, the first picture only after a whole interval.
    float nextPicture = wishes.pictureEvery, nextScore = 0;
    const auto now = [] { return GameManager::ElapsedGameTime(); };
    Leader leader(static_cast<float>(wishes.skill) / 100);
    // The limit is in simulated seconds, so 15 minutes are 900 of them, however long the computer
    // needs. With 0 minutes no frame is run at all.
    while (!GameModeBase::instance->HasEnded() && now() < wishes.minutes * 60)
    {
        leader.Act();
        World::RunFrame(frame);
        if (wishes.score && now() >= nextScore)
        {
            PrintScore(record);
            // Counted on from the planned moment and not from now, so that the delay of a frame
            // never adds up: the scores are due at 0, 10, 20 seconds. Pictures keep their rhythm
            // in the same way, and are numbered by the second that was planned.
            nextScore += scoreEvery;
        }
        if (photographer && wishes.pictureEvery > 0 && now() >= nextPicture)
        {
            photographer->Shoot(static_cast<int>(nextPicture));
            nextPicture += wishes.pictureEvery;
        }
    }
    // The picture of the end is taken even when no others were asked for, and goes without a
    // number.
    if (photographer)
        photographer->Shoot();
}

// Plays one battle from start to result. The order is part of the design: preferences and mods
// come before the game starts, records begin when the level is ready, and everything is printed
// while the world still exists.
void PlayBattle(const Wishes& wishes, const LogRecorder& log)
{
    // Difficulty reaches the game through the same stored preference that the options menu uses,
    // so it must be written before anything reads it.
    Preferences::SetInt(GetOptionKey(OptionDropdown::KEY_PREFIX, OptionDropdown::Difficulty),
                        wishes.difficulty);
    wishes.battle.TryOutMods();
    Game::Start(InProject("content"), false);
    MapDescriptor::ReadAhead(wishes.battle.GetLevel()); // while the managers are made
    Game::CreateManagers();
    // Stays empty unless a file for pictures was named. It is declared outside the condition
    // because it has to live until after the world is cleared.
    std::optional<BattlePhotographer> photographer;
    if (!wishes.picture.file.empty())
        photographer.emplace(wishes.picture);
    StartBattle(wishes, log);
    // The records are held by reference only and do their counting while the frames run, so they
    // must begin before RunBattle.
    const BattleRecord& record = BattleRecord::Begin();
    WeaponRecord& weapons = WeaponRecord::Begin();
    const VehicleRecord& vehicles = VehicleRecord::Begin();
    if (wishes.arsenal)
        weapons.HandOutAll();
    const std::clock_t began = std::clock(); // loading the level isn't fighting
    RunBattle(wishes, record, photographer ? &*photographer : nullptr);
    if (wishes.report)
        std::cerr << record.PrintReport() << weapons.PrintTable() << vehicles.PrintTable();
    Print(wishes, record, weapons, vehicles, log, began);
    World::Clear(); // what was drawn goes before the photographer
}

/// Keeps quiet until all is over, and then tells once what scripts have printed and what went wrong.
struct QuietLog
{
    // The lists are moved out before the recorder is destroyed, because they belong to it. Only
    // then is anything logged: with the recorder still in place, these lines would be caught again
    // instead of shown. As a destructor it also runs when the battle ends with an exception, so
    // the failures that led there aren't lost.
    ~QuietLog()
    {
        const auto texts = std::move(log->texts);
        const auto failures = std::move(log->failures);
        log.reset();
        // Of the ordinary texts only those from scripts are repeated; failures are all repeated,
        // each with its kind.
        for (const std::string& text : texts)
            if (text.starts_with("Lua: "))
                Log(text);
        for (const auto& [kind, text] : failures)
            Log(kind, text);
    }
    // Made in place together with its owner, so recording starts at once; it is optional so that
    // it can end before the owner does.
    std::optional<LogRecorder> log{std::in_place};
};

// Surrounds the battle with its folder and its log. Locals are destroyed in reverse order, so the
// log is told before the folder goes, and both happen even if the battle throws.
void Fight(const Wishes& wishes)
{
    const OwnFolder folder("battle");
    const QuietLog quiet;
    ScriptConsole::hasNoReader = true;
    PlayBattle(wishes, *quiet.log);
}
} // namespace

// The options are bound to the fields of wishes by reference, and are filled in when the line is
// run. The battle is therefore handed over as a function to be called afterwards, and wishes has
// to outlive that call.
int main(int count, char** arguments)
{
    Wishes wishes;
    CommandLine line("Lets two teams of bots fight, and prints how it went in one line of JSON.");
    wishes.battle.AddTo(line);
    line.Add("--seed", wishes.seed, 0, std::numeric_limits<int>::max(), "the same one gives the same battle");
    line.Add("--minutes", wishes.minutes, 0, 600, "it ends then if nobody has won");
    line.Add("--length", wishes.length, 0, 3, "how much there is to win, from little to endless");
    line.Add("--difficulty", wishes.difficulty, 0, 2, "how good the bots are");
    line.Add("--player", wishes.hasPlayer, "somebody leads the special operation with mouse and keys");
    line.Add("--skill", wishes.skill, 0, 100, "how quickly and how well he aims");
    line.Add("--arsenal", wishes.arsenal, "bots carry every weapon that there is");
    line.Add("--score", wishes.score, "prints it every ten seconds");
    line.Add("--report", wishes.report, "adds tables of what bots did and what their weapons hit");
    line.Add("--picture", wishes.picture.file, "a PNG file", "draws the end");
    // It takes effect only together with a picture file, since without a file name there is no
    // photographer.
    line.Add("--picture-every", wishes.pictureEvery, 0, 36000,
             "how many seconds pass between further pictures, 0 for none");
    line.Add("--eye", wishes.picture.eye,
             "from where pictures are taken, otherwise where enemies are closest");
    line.Add("--look", wishes.picture.look, "towards what");
    line.Add("--follow", wishes.picture.follow, "a vehicle", "takes them from behind it, as rubber-boat");
    line.Add("--labels", wishes.picture.showLabels, "writes above bots what their squads are up to");
    return line.Run(count, arguments, [&] { Fight(wishes); });
}
