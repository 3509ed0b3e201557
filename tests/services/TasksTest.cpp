/*
 * Follows the player's progress across restarts and days: daily tasks, the league with its
 * weapons, rewards for matches, and ranks. Player fixes the clock and starts the game, and a
 * further StartAt stands for a new start on the same preferences, so what a test finds afterwards
 * has been saved. RunForever's setters for kills and experience add to what is there instead of
 * replacing it, and the tests build their sums on that.
 */
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "support/TestLevel.h"

#include "engine/Engine.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "engine/ui/Text.h"
#include "game/Game.h"
#include "localisation/Texts.h"
#include "services/RunForever.h"
#include "services/TaskSystem.h"
#include "services/WallClock.h"
#include "services/panels/DailyTask.h"
#include "services/panels/SuperLeague.h"
#include "services/panels/SuperLeagueEntry.h"
#include "services/panels/SuperMatch.h"
#include "weapons/WeaponManager.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
// In seconds. Noon is half a day after a whole number of days, so the next midnight is at noon +
// 12 * hour, which the rows below count on.
constexpr std::time_t hour = 60 * 60, day = 24 * hour, noon = 20000 * day + 12 * hour;

/// A player who starts the game at a certain time.
struct Player
{
    Player()
    {
        Preferences::DeleteAll();
        StartAt(noon);
    }
    // The world goes first, so that nothing in it can still write preferences after they are
    // deleted. Exceptions from clearing it are reported too.
    ~Player()
    {
        World::Clear();
        Preferences::DeleteAll();
        WallClock::set.reset();
        for (const std::string& exception : log.exceptions)
            ADD_FAILURE() << exception;
    }

    /// The last one was killed, and left what was saved.
    static void StartAt(std::time_t time)
    {
        // The clock is set before anything is created, since the managers already compare days as
        // they start. The world is then emptied and only the managers are made anew, without
        // touching the preferences.
        WallClock::set = time;
        TestLevel::StartGame();
        World::Clear();
        Game::CreateManagers();
        Engine::Run(0.1f);
    }
    // The id must exist. The task belongs to the present TaskSystem, so it has to be fetched again
    // after each StartAt.
    static Task& GetTask(int id) { return *std::ranges::find(TaskSystem::ins->tasks, id, &Task::id); }
    static SuperLeague& OpenLeague()
    {
        // The panel is found only after the menu is loaded and the object switched on, and each
        // step gets a few frames to settle.
        Scene::Load("MainMenu");
        Engine::Run(0.1f);
        Scene::FindObject("League")->SetActive(true);
        Engine::Run(0.1f);
        return *World::Find<SuperLeague>();
    }

    LogRecorder log;
};
} // namespace

// What matters is the calendar day, not the hours that have passed: a minute can separate two
// days, and a clock set back by an hour stays within one. After 365 days the day and month are the
// same again, yet the tasks begin anew.
TEST(Tasks, AreKeptForADayAndBeginAnewOnEveryOther)
{
    const struct
    {
        const char* when;
        std::time_t first, second;
        bool isKept;
    } cases[]{
        {"an hour later", noon, noon + hour, true},
        {"a minute after midnight and a minute later", noon + 12 * hour + 30, noon + 12 * hour + 90, true},
        {"a minute before midnight", noon, noon + 12 * hour - 60, true},
        {"a minute after midnight", noon, noon + 12 * hour + 60, false},
        {"a year later", noon, noon + 365 * day, false},
        {"with the clock set back by an hour", noon, noon - hour, true},
        {"with the clock set back by a day", noon, noon - day, false}};
    for (const auto& [when, first, second, isKept] : cases)
    {
        SCOPED_TRACE(when);
        const Player player;
        // Player has already started at noon and saved that day. It must go, or the first start of
        // a row would itself be a later one.
        Preferences::DeleteAll();
        Player::StartAt(first);
        EXPECT_EQ(Player::GetTask(1).taskSave.status, Completed) << "he has come";
        TaskSystem::ins->AddTaskProgress(TaskType::KillEnmy, 4);
        // The count stops at 20, so 25 kills are kept as 20.
        RunForever::SetPrimaryKillCount(25);
        Player::StartAt(second);
        EXPECT_EQ(Player::GetTask(3).taskSave.progress, isKept ? 4 : 0);
        EXPECT_EQ(RunForever::GetPrimaryKillCount(), isKept ? 20 : 0);
        // Coming counts once a day: a second start on the same day doesn't make it 2, and a new
        // day makes it 1 again.
        EXPECT_EQ(Player::GetTask(1).taskSave.progress, 1);
        // Four kills complete nothing, so the badge shows just the task for having come.
        EXPECT_EQ(Preferences::GetInt("TaskNum"), 1);
    }
}

TEST(Tasks, TheBadgeCountsWhatCanBeTaken)
{
    const Player player;
    // One by one, so that the badge has to keep up with each step. Forty kills leave three tasks
    // to be taken, and the badge goes 3, 2, 1, 0.
    for (int kills = 0; kills < 40; ++kills)
        TaskSystem::ins->AddTaskProgress(TaskType::KillEnmy, 1);
    for (int left = 3; left > 0; --left)
    {
        EXPECT_EQ(Preferences::GetInt("TaskNum"), left);
        TaskSystem::ins->ClaimRewards(*std::ranges::find(
            TaskSystem::ins->tasks, int(Completed), [](const Task& task) { return task.taskSave.status; }));
    }
    EXPECT_EQ(Preferences::GetInt("TaskNum"), 0);
}

TEST(Tasks, PayOnceAlsoToWhoeverIsKilledAtThatMoment)
{
    const Player player;
    // Ten kills complete task 3. After its reward it is in progress again, whereas task 1 is done
    // for the day.
    TaskSystem::ins->AddTaskProgress(TaskType::KillEnmy, 10);
    const struct
    {
        int id, pays, statusAfter;
    } cases[]{{3, 30, InProgress}, {1, 50, Claimed}};
    for (const auto& [id, pays, statusAfter] : cases)
    {
        const int before = SuperLeague::GetExp();
        TaskSystem::ins->ClaimRewards(Player::GetTask(id));
        // Drops whatever was changed but not saved. Both the payment and the new status must
        // therefore have been saved within ClaimRewards: without the one he would lose his reward,
        // without the other he would get it twice.
        Preferences::Reload(); // what was saved is all that there is
        Player::StartAt(noon + hour);
        EXPECT_EQ(SuperLeague::GetExp() - before, pays);
        EXPECT_EQ(Player::GetTask(id).taskSave.status, statusAfter);
        // Claims again after the restart; the sum must still be the 30 or 50 of the first time.
        TaskSystem::ins->ClaimRewards(Player::GetTask(id));
        EXPECT_EQ(SuperLeague::GetExp() - before, pays) << "nothing is left to be taken";
    }
}

/// One stays open while he starts another, also after midnight.
TEST(Tasks, TwoGamesBringHimFurtherTogether)
{
    const Player player;
    // Held directly, as TaskSystem::ins may mean another one once there is a second.
    const Ref<TaskSystem> first = TaskSystem::ins;
    for (const std::time_t start : {noon, noon + day})
    {
        WallClock::set = start;
        TaskSystem& second = GameObject::Create("Second game").AddComponent<TaskSystem>();
        // On the second day this list still holds the progress of the first, which must not be
        // carried over.
        second.tasks = first->tasks;
        Engine::Run(0.1f);
        first->AddTaskProgress(TaskType::KillEnmy, 1);
        second.AddTaskProgress(TaskType::KillEnmy, 2);
        // This game has added 1 + 1 and the other 2 in between. It gets to 4 only by taking up
        // what the other has saved. The second day gives 4 again, not 8, though the first game was
        // never restarted.
        first->AddTaskProgress(TaskType::KillEnmy, 1);
        EXPECT_EQ(std::ranges::find(first->tasks, 3, &Task::id)->taskSave.progress, 4);
    }
}

// Texts that are empty, cut off, of the wrong type or with the wrong values. Each must lead to a
// fresh start, and without a logged exception, since Player turns those into failures.
TEST(Tasks, DamagedRecordsAreNoObstacle)
{
    const Player player;
    for (const char* const saved : {"", "{", "[]", R"({"taskSaves":7})",
                                    R"({"taskSaves":[{"progress":"many"},{},{},{},{},{},{"progress":9}]})"})
    {
        Preferences::SetText("SavedTasks", saved);
        Player::StartAt(noon + hour);
        EXPECT_EQ(Player::GetTask(3).taskSave.progress, 0) << saved;
    }
}

TEST(League, LeadsFromTasksToNewWeapons)
{
    const Player player;
    SuperLeague& league = Player::OpenLeague();
    // Looks the entry up anew each time, because the entries belong to the open panel. The level
    // must exist.
    const auto find = [](int level) {
        const auto all = World::FindAll<SuperLeagueEntry>();
        return *std::ranges::find(all, level, [](const auto& entry) { return entry->unlockLevel; });
    };
    const Ref<WeaponEntry> mace = WeaponManager::GetWeaponEntryByName(find(1)->reward),
                           pistol = WeaponManager::GetWeaponEntryByName(find(3)->reward);
    EXPECT_FALSE(mace->IsWon());
    league.OnLeagueClick(*find(1));
    EXPECT_TRUE(mace->IsWon());
    league.OnLeagueClick(*find(3));
    EXPECT_FALSE(pistol->IsWon()) << "he isn't there yet";
    // Level 3 takes 300 points: with 299 its button is still hidden, and the next point shows it.
    SuperLeague::AddExp(299);
    Engine::Run(0.1f);
    EXPECT_FALSE(find(3)->getButton->IsActive());
    SuperLeague::AddExp(1);
    Engine::Run(0.1f);
    EXPECT_TRUE(find(3)->getButton->IsActive());
    EXPECT_TRUE(find(1)->gotMask->IsActive());
    // Unlike daily tasks, the level and the weapons won outlast any number of days.
    Player::StartAt(noon + 400 * day);
    EXPECT_TRUE(mace->IsWon());
    EXPECT_EQ(SuperLeague::GetLevel(), 3);
}

TEST(League, PaysDailyTasksOnceADay)
{
    const Player player;
    DailyTaskScreen& league = Player::OpenLeague();
    // Adds to the count, so these 9 and the 1 below make the 10 that the task demands.
    RunForever::SetBombKillCount(9);
    Engine::Run(0.1f);
    const Ref<DailyTask> grenades = league.m_Tasks.at(DailyTask::BombKillTask);
    EXPECT_FALSE(grenades->receiveBtn->GetGameObject().IsActive());
    RunForever::SetBombKillCount(1);
    for (int days = 1; days < 3; ++days)
    {
        Engine::Run(0.1f);
        // The first click chooses the task and the second takes the points. Doing both twice must
        // pay 50 just once, which makes 50 after the first day and 100 after the second.
        for (int tries = 0; tries < 2; ++tries)
        {
            league.OnClickGetTaskExpShowMsg(DailyTask::BombKillTask);
            league.OnClickSingleEXP();
            Engine::Run(0.1f);
        }
        EXPECT_EQ(SuperLeague::GetExp(), 50 * days);
        EXPECT_TRUE(grenades->receiveImg->IsActive());
        // The clock moves on while the game runs, without a restart. The day's kills go back to 0,
        // and ten new ones earn the reward again.
        WallClock::set = noon + days * day;
        Engine::Run(6); // the game notices by itself
        EXPECT_EQ(RunForever::GetBombKillCount(), 0);
        RunForever::SetBombKillCount(10);
    }
}

TEST(MatchRewards, AreTakenOnceWhenTheyAreReached)
{
    const Player player;
    Scene::Load("MainMenu");
    Engine::Run(0.1f);
    Scene::FindObject("Match rewards")->SetActive(true);
    SuperMatch& match = *World::Find<SuperMatch>();
    // Gives the panel a moment to catch up before it looks at the button.
    const auto isOffered = [&](int index) {
        Engine::Run(0.1f);
        return match.m_rewards.at(index)->GetTransform().FindChild("Take")->GetGameObject().IsActive();
    };
    const Ref<WeaponEntry> launcher = WeaponManager::GetWeaponEntryByName(match.rewards.at(2).name);
    EXPECT_FALSE(isOffered(0));
    RunForever::SetMatchExp(299);
    EXPECT_TRUE(isOffered(1));
    EXPECT_FALSE(isOffered(2));
    EXPECT_EQ(match.progress->text, "299/300");
    // A click on a reward that isn't reached yet must give nothing, even if it gets through.
    match.OnClickGetReward(2);
    EXPECT_FALSE(launcher->IsWon());
    // 299 + 1 = 300, which reaches the third reward.
    RunForever::SetMatchExp(1);
    // The second round finds both rewards taken, so the experience stays at 150 instead of going
    // to 300.
    for (int tries = 0; tries < 2; ++tries)
    {
        match.OnClickGetReward(1);
        match.OnClickGetReward(2);
        EXPECT_EQ(RunForever::GetExperience(), 150);
        EXPECT_TRUE(launcher->IsWon());
        EXPECT_FALSE(isOffered(2));
    }
}

// Tries both sides of a threshold, 299 and 300, and the upper end: beyond 5899 the level stays at
// 30.
TEST(Rank, FollowsExperience)
{
    const Player player;
    const struct
    {
        int experience, level;
        const char* title;
    } cases[]{{50, 1, "等級1     列兵1"},   {100, 2, "等級2     列兵2"},   {299, 2, "等級2     列兵2"},
              {300, 3, "等級3     三等兵"}, {5899, 30, "等級30     元帅"}, {1000000, 30, "等級30     元帅"}};
    for (const auto& [experience, level, title] : cases)
    {
        // SetExperience adds, so it gets the difference: from 50 to 100 it is given 50. In the
        // loop below the first difference is negative and takes the million away again.
        RunForever::SetExperience(experience - RunForever::GetExperience());
        EXPECT_EQ(RunForever::GetLevel(), level) << experience;
        EXPECT_EQ(RunForever::GetLevelTitle(), title);
    }
    Texts::SetupLanguage("en");
    for (int experience = 0; experience < 6000; experience += 200) // one for each level
    {
        RunForever::SetExperience(experience - RunForever::GetExperience());
        EXPECT_FALSE(Texts::HasChinese(RunForever::GetLevelTitle())) << experience;
    }
    // The language is global, and other tests expect Chinese texts.
    Texts::SetupLanguage("cn");
}
