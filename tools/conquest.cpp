/*
 * The game is started once, then campaigns are played one after another, each with a fresh state
 * and a new player. What they yield is added to one record, which is summed up at the end. The
 * JSON line goes to standard output, while the optional table goes to standard error, so the two
 * can be told apart. Log output is held back by recorders during play, and the exceptions found
 * are logged afterwards.
 */
#include "support/Commander.h"
#include "support/OwnFolder.h"
#include "support/Project.h"

#include "campaign/ConquestCampaign.h"
#include "engine/files/Json.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/platform/CommandLine.h"
#include "engine/platform/Log.h"
#include "engine/scene/World.h"
#include "game/Game.h"

#include <fmt/format.h>

#include <algorithm>
#include <iostream>
#include <limits>
#include <span>

namespace
{
struct Wishes
{
    int campaigns = 100, turns = 500, seed = 1, skill = 0;
    bool isEndless = false, fights = false, report = false;
};

/// Of all campaigns together.
struct Record
{
    // Turns played in all campaigns, not the limit for one.
    int turns = 0;
    // By team, 0 for blue and 1 for red: campaigns in which it was the first to become master.
    std::array<int, 2> masters{};
    std::vector<Commander::Battle> battles;
    std::vector<int> battlesInEach;
    std::vector<std::string> exceptions;
};

Commander MakePlayer(const Wishes& wishes)
{
    // Fought battles take precedence, so the skill has no effect together with them.
    if (wishes.fights)
        return Commander(Commander::Battles::Fought);
    return wishes.skill > 0 ? Commander(Commander::Battles::Rounds, wishes.skill) : Commander();
}

void Report(std::span<const Commander::Battle> battles)
{
    for (const Commander::Battle& battle : battles)
        std::cerr << fmt::format("{:<12}{:<12}{:<12}{}:{}     {}:{}{:9.0f}\n", battle.place, battle.level,
                                 battle.attacker ? "red" : "blue", battle.battalions[0], battle.battalions[1],
                                 battle.left[0], battle.left[1], battle.seconds);
}

void PlayCampaign(const Wishes& wishes, Record& record)
{
    const LogRecorder log;
    // The campaign state is static and would outlive the last campaign; it has to go before the
    // room is opened for the next.
    CampaignBase::cachedState.reset();
    Commander::OpenRoom();
    Commander player = MakePlayer(wishes);
    int master = -1;
    // Ends at the limit of turns or once there is a master, unless endless, when just the limit
    // counts.
    for (int turn = 0; turn < wishes.turns && (master < 0 || wishes.isEndless); ++turn)
    {
        // The player's list grows over the whole campaign, so its earlier size marks where this
        // turn's battles begin.
        const std::size_t earlier = player.battles.size();
        player.PlayTurn();
        if (wishes.report)
            Report(std::span(player.battles).subspan(earlier));
        // Asked until there is one and then kept: in an endless campaign a later change of hands
        // doesn't alter the record.
        if (master < 0)
            master = ConquestCampaign::Get().FindMaster();
        ++record.turns;
    }
    // A campaign that ran out of turns counts for neither side.
    if (master >= 0)
        ++record.masters.at(master);
    record.battles.insert(record.battles.end(), player.battles.begin(), player.battles.end());
    record.battlesInEach.push_back(static_cast<int>(player.battles.size()));
    record.exceptions.insert(record.exceptions.end(), log.exceptions.begin(), log.exceptions.end());
}

void Print(const Wishes& wishes, Record& record)
{
    const auto count = [&](const auto& isMeant) { return std::ranges::count_if(record.battles, isMeant); };
    const auto countFor = [&](int team) {
        return Json{
            {"attacks", count([&](const Commander::Battle& battle) { return battle.attacker == team; })},
            {"conquests", count([&](const Commander::Battle& battle) {
                 return battle.attacker == team && battle.winner == team;
             })},
            {"holdsBothHeadquarters", record.masters.at(team)}};
    };
    // Sorted so that positions in it are percentiles, which changes the record; the order of the
    // campaigns is lost.
    std::ranges::sort(record.battlesInEach);
    const std::size_t last = record.battlesInEach.size() - 1;
    // The pair leaves out the lowest and highest tenth or so. With 100 campaigns, last is 99 and
    // the entries are 9 and 90; with a single one, both are entry 0.
    const Json line{
        {"campaigns", wishes.campaigns},
        {"seed", wishes.seed},
        {"turns", record.turns},
        {"battles", record.battles.size()},
        {"battlesOfMost", {record.battlesInEach[last / 10], record.battlesInEach[last - last / 10]}},
        {"blue", countFor(0)},
        {"red", countFor(1)},
        {"exceptions", record.exceptions.size()}};
    std::cout << PrintJson(line) << "\n";
}

void Play(const Wishes& wishes)
{
    const OwnFolder folder("conquest");
    if (wishes.report)
        std::cerr << "place       level       attacker  blue:red    left  seconds\n";
    Record record;
    {
        // Lives until the end of this block. The exceptions are logged after it, when no recorder
        // of this function is left to catch them.
        const LogRecorder silence;
        Game::Start(InProject("content"));
        // Seeded once for the whole run, not for each campaign, so a campaign depends on those
        // before it and can't be repeated alone by its number.
        Random::Seed(wishes.seed);
        Navigation::MakeRepeatable();
        World::RunFrame(0); // the managers start
        for (int i = 0; i < wishes.campaigns; ++i)
            PlayCampaign(wishes, record);
        World::Clear();
    }
    for (const std::string& exception : record.exceptions)
        Log(LogKind::Exception, exception);
    Print(wishes, record);
}
} // namespace

int main(int count, char** arguments)
{
    Wishes wishes;
    CommandLine line(
        "Lets a simple player fight for the islands again and again, and prints how it went in one "
        "line of JSON.");
    // At least one, since Print reads entries of battlesInEach without checking for an empty list.
    line.Add("--campaigns", wishes.campaigns, 1, 100000, "how many he plays");
    line.Add("--turns", wishes.turns, 1, 1000000, "after so many he gives up");
    line.Add("--seed", wishes.seed, 0, std::numeric_limits<int>::max(),
             "the same one gives the same campaigns");
    line.Add("--skill", wishes.skill, 0, 100,
             "the percentage of rounds that he wins in battle; 0: he has every battle resolved");
    line.Add("--fight", wishes.fights, "bots fight every battle on its level, which takes a while");
    line.Add("--report", wishes.report, "adds a table of all battles");
    line.Add("--endless", wishes.isEndless, "he goes on when one side holds both headquarters");
    return line.Run(count, arguments, [&] { Play(wishes); });
}
