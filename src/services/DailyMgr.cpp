/*
 * Drops the daily task data as soon as the day of the year differs from the stored one. Awake
 * checks at once, Update whenever more than five seconds of real time have passed.
 */
#include "services/DailyMgr.h"

#include "engine/files/Preferences.h"
#include "engine/platform/Log.h"
#include "engine/scene/Time.h"
#include "services/RunForever.h"
#include "services/WallClock.h"

void DailyMgr::Awake()
{
    SingletonBehavior::Awake();
    CheckRefresh();
}

void DailyMgr::Update()
{
    constexpr double pause = 5; // seconds
    if (Time::realNow - lastCheckTime > pause)
        CheckRefresh();
}

void DailyMgr::CheckRefresh()
{
    lastCheckTime = Time::realNow;
    const int today = WallClock::GetDate().tm_yday + 1;
    // Days count from 1, so the -1 of a first run matches none and counts as a new day.
    if (Preferences::GetInt("lastDayOfYear", -1) == today)
        return;
    Preferences::SetInt("lastDayOfYear", today);
    Log("每日刷新的数据");
    RunForever::DeleteUpdateTaskData();
    Preferences::Save();
}
