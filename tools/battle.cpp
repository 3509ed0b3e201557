// Lets two teams of bots fight, and prints how it went in one line of JSON:
// battle --level outpost --mode Skirmish --soldiers 50 --seed 7 --minutes 15 [--difficulty 0 to 2]
//        [--length 0 to 3] [--night] [--score] [--labels] [--report] [--arsenal]
//        [--picture end.png] [--picture-every SECONDS]
//        [--eye x,y,z --look x,y,z]
#include "battle/BattlePhotographer.h"
#include "support/BattleRecord.h"
#include "support/WeaponRecord.h"

#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "engine/files/Folders.h"
#include "engine/files/Json.h"
#include "engine/files/Preferences.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/platform/Log.h"
#include "engine/scene/World.h"
#include "game/BattleChoice.h"
#include "game/Game.h"
#include "game/GameManager.h"
#include "modes/VictoryUi.h"
#include "places/SpawnPoint.h"
#include "weapons/projectiles/ProjectilePoolManager.h"

#include <fmt/format.h>

#include <ctime>
#include <filesystem>
#include <iostream>
#include <optional>

namespace
{
struct Wishes
{
    std::string level = "TestField", mode = "PointMatch", picture;
    int soldiers = 50, difficulty = 1, length = 2;
    unsigned seed = 1;
    float minutes = 15, pictureEvery = 0; // seconds
    std::optional<Vector3> eye, look;
    bool report = false, isNight = false, score = false, labels = false;
    bool arsenal = false; // bots carry every weapon that there is
};

Vector3 ReadPlace(const std::string& text)
{
    Vector3 place;
    if (std::sscanf(text.c_str(), "%f,%f,%f", &place.x, &place.y, &place.z) != 3)
        throw std::invalid_argument(text + " isn't a place: x,y,z");
    return place;
}

Wishes ReadWishes(int count, char** arguments)
{
    Wishes wishes;
    for (int i = 1; i < count; ++i)
    {
        const std::string option = arguments[i];
        if (bool* const flag = option == "--report"    ? &wishes.report
                               : option == "--night"   ? &wishes.isNight
                               : option == "--score"   ? &wishes.score
                               : option == "--labels"  ? &wishes.labels
                               : option == "--arsenal" ? &wishes.arsenal
                                                       : nullptr)
        {
            *flag = true;
            continue;
        }
        if (++i == count)
            throw std::invalid_argument(option + " needs a value");
        const std::string value = arguments[i];
        if (option == "--level")
            wishes.level = value;
        else if (option == "--mode")
            wishes.mode = value;
        else if (option == "--soldiers")
            wishes.soldiers = BattleChoice::ReadSoldiers(value);
        else if (option == "--seed")
            wishes.seed = static_cast<unsigned>(std::stoul(value));
        else if (option == "--minutes")
            wishes.minutes = std::stof(value);
        else if (option == "--length")
            wishes.length = std::stoi(value);
        else if (option == "--difficulty")
            wishes.difficulty = std::stoi(value);
        else if (option == "--picture")
            wishes.picture = value;
        else if (option == "--picture-every")
            wishes.pictureEvery = std::stof(value);
        else if (option == "--eye")
            wishes.eye = ReadPlace(value);
        else if (option == "--look")
            wishes.look = ReadPlace(value);
        else
            throw std::invalid_argument("unknown option " + option);
    }
    return wishes;
}
} // namespace

namespace
{
/// The runner's own settings, so that the player's don't matter.
struct OwnFolder
{
    OwnFolder() { Folders::SetPersistent(path); }
    ~OwnFolder()
    {
        Preferences::Reload(); // nobody writes any more
        std::filesystem::remove_all(path);
    }

    std::string path =
        std::filesystem::temp_directory_path() / ("brackmoor-battle-" + std::to_string(getpid()));
};

constexpr float frame = 1 / 60.0f; // seconds

void StartBattle(const Wishes& wishes, const LogRecorder& log)
{
    Navigation::SetRepeatable(true);
    Random::Seed(wishes.seed);
    World::RunFrame(frame); // the managers start

    GameModeParameters parameters = GameManager::GameParameters();
    parameters.gameModePrefab = BattleChoice::FindMode(wishes.mode);
    parameters.playerTeam = GameManager::SPECTATOR_TEAM;
    parameters.actorCount = wishes.soldiers;
    parameters.gameLength = wishes.length;
    parameters.nightMode = wishes.isNight;
    GameManager::StartLevel(BattleChoice::FindLevel(wishes.level), parameters);

    for (int frames = 0; !GameManager::instance->ingame; ++frames)
    {
        constexpr int longest = 10000;
        if (frames == longest)
            throw std::runtime_error("the level doesn't start: " + log.texts.back());
        World::RunFrame(frame);
    }
    AiActorController::LoadParameters(wishes.difficulty); // now that the options have had their say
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

void Print(const Wishes& wishes, const BattleRecord& record, const WeaponRecord& weapons,
           const LogRecorder& log, std::clock_t began)
{
    const Json line{{"level", wishes.level},
                    {"mode", wishes.mode},
                    {"seed", wishes.seed},
                    {"winner", VictoryUi::instance->winner},
                    {"simulatedSeconds", ToJson(GameManager::ElapsedGameTime())},
                    {"cpuSeconds", ToJson(static_cast<float>(std::clock() - began) / CLOCKS_PER_SEC)},
                    {"soldiers", wishes.soldiers},
                    {"shots", record.shots},
                    {"hits", record.hits},
                    {"reloads", weapons.reloads},
                    {"pooledProjectiles", ProjectilePoolManager::instance->CountWaiting()},
                    {"kills", record.kills},
                    {"captures", record.captures},
                    {"vehiclesUsed", record.vehiclesUsed.size()},
                    {"deeds", PrintDeeds(record.GetDeeds())},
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
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        if (point->owner >= 0)
            ++places.at(point->owner);
    const int seconds = static_cast<int>(GameManager::ElapsedGameTime() + 0.5f);
    std::cerr << fmt::format("{:2}:{:02}", seconds / 60, seconds % 60);
    for (const int team : {0, 1})
        std::cerr << fmt::format("   {} {:2} alive, {} places, {:2} kills", team ? "red" : "blue",
                                 ActorManager::AliveActorsOnTeam(team).size(), places[team],
                                 record.kills[team]);
    std::cerr << std::endl;
}

void Fight(const Wishes& wishes, const LogRecorder& log)
{
    Game::Start(PROJECT_FOLDER "/content");
    std::optional<BattlePhotographer> photographer;
    if (!wishes.picture.empty())
        photographer.emplace(wishes.picture, wishes.eye, wishes.look, wishes.labels);
    StartBattle(wishes, log);
    const BattleRecord& record = BattleRecord::Begin();
    WeaponRecord& weapons = WeaponRecord::Begin();
    if (wishes.arsenal)
        weapons.HandOutAll();
    const std::clock_t began = std::clock(); // loading the level isn't fighting

    constexpr float scoreEvery = 10; // seconds
    float nextPicture = wishes.pictureEvery, nextScore = 0;
    const auto now = [] { return GameManager::ElapsedGameTime(); };
    while (!VictoryUi::GameHasEnded() && now() < wishes.minutes * 60)
    {
        World::RunFrame(frame);
        if (wishes.score && now() >= nextScore)
        {
            PrintScore(record);
            nextScore += scoreEvery;
        }
        if (photographer && wishes.pictureEvery > 0 && now() >= nextPicture)
        {
            photographer->Shoot(static_cast<int>(nextPicture));
            nextPicture += wishes.pictureEvery;
        }
    }
    if (photographer)
        photographer->Shoot();
    if (wishes.report)
        std::cerr << record.PrintReport() << weapons.PrintTable();
    Print(wishes, record, weapons, log, began);
    World::Clear(); // what was drawn goes before the photographer
}
} // namespace

int main(int count, char** arguments)
try
{
    const Wishes wishes = ReadWishes(count, arguments);
    const OwnFolder folder;
    std::vector<std::string> exceptions;
    {
        LogRecorder log;
        Fight(wishes, log);
        exceptions = log.exceptions;
    }
    for (const std::string& exception : exceptions)
        Log(LogKind::Exception, exception); // each is printed once
}
catch (const std::exception& error)
{
    std::cerr << error.what() << "\n";
    return 1;
}
