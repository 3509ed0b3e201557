/*
 * Keeps the player's experience, kills and weapons for the online mode in the preferences and
 * derives level and title from the experience. The setters add to what is stored and save at once;
 * the level is worked out anew at each request.
 */
#include "engine/files/Preferences.h"
#include "localisation/Texts.h"
#include "services/RunForever.h"

#include <algorithm>

namespace
{
constexpr int firstStep = 100, step = 200; // experience to the second level, and to each further one

// There must be a name for each level up to HIGHEST_LEVEL, or the rest of the array would be null.
constexpr const char* soldierRank[RunForever::HIGHEST_LEVEL]{
    "列兵1", "列兵2", "三等兵", "二等兵", "一等兵",  "下士1",   "下士2",   "下士3",   "中士1",  "中士2",
    "中士3", "上士1", "上士2",  "上士3",  "军士长4", "军士长3", "军士长2", "军士长1", "少尉3",  "少尉2",
    "少尉1", "中尉3", "中尉2",  "中尉1",  "上尉3",   "上尉2",   "上尉1",   "将军",    "大将军", "元帅"};

constexpr int beginning = 50; // of experience

void Add(const std::string& key, int more, int standard = 0, int most = 0x7fffffff)
{
    Preferences::Add(key, more, standard, most);
    Preferences::Save();
}
} // namespace

int RunForever::GetExperience()
{
    return Preferences::GetInt("Exp", beginning);
}

void RunForever::SetExperience(int more)
{
    // The standard has to be the one that GetExperience uses, so that both start from the same 50.
    Add("Exp", more, beginning);
}

int RunForever::GetLevel()
{
    const int experience = GetExperience();
    // Less than 100 is dealt with first, because the division rounds towards zero: 50 would give 2
    // + (-50) / 200 = 2 instead of 1. From there on, 100 to 299 is level 2 and 300 is level 3.
    if (experience < firstStep)
        return experience < 0 ? 0 : 1;
    return std::min(2 + (experience - firstStep) / step, HIGHEST_LEVEL);
}

std::string RunForever::GetLevelTitle()
{
    const int level = GetLevel();
    if (level < 1)
        return "";
    return Texts::GetValue("等級") + std::to_string(level) + "     " +
           Texts::GetValue(soldierRank[level - 1]);
}

void RunForever::SetPrimaryKillCount(int more)
{
    Add("PrimaryKill", more, 0, MOST_PRIMARY_KILLS);
}

int RunForever::GetPrimaryKillCount()
{
    return Preferences::GetInt("PrimaryKill");
}

void RunForever::SetBombKillCount(int more)
{
    Add("BombKill", more, 0, MOST_BOMB_KILLS);
}

int RunForever::GetBombKillCount()
{
    return Preferences::GetInt("BombKill");
}

void RunForever::SetMatchExp(int more)
{
    Add("MacthExp", more);
}

int RunForever::GetMatchExp()
{
    return Preferences::GetInt("MacthExp");
}

void RunForever::SetMatchWeapon(const std::string& name)
{
    // The 0 means nothing: GetMacthWeapon asks only whether the key exists.
    Preferences::SetInt("wp_ma_" + name, 0);
    Preferences::Save();
}

bool RunForever::GetMacthWeapon(const std::string& name)
{
    return Preferences::Has("wp_ma_" + name);
}

void RunForever::DeleteUpdateTaskData()
{
    // Experience, MacthExp and the weapons stay. Nothing is saved here; DailyMgr does that after
    // the call.
    for (const char* const key : {"PrimaryKill", "BombKill", "Task0", "Task1", "Task2"})
        Preferences::Delete(key);
}
