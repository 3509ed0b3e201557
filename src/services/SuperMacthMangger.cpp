/*
 * Adds up game time and derives whole minutes from it, 119 seconds giving 1, until the limit
 * disables it.
 */
#include "services/SuperMacthMangger.h"

#include "engine/platform/Log.h"
#include "engine/scene/Time.h"

void SuperMacthMangger::Update()
{
    constexpr int minute = 60;
    CountTime += Time::delta;
    OnlineMin = static_cast<int>(CountTime) / minute;
    if (OnlineMin < MOST_MINUTES)
        return;
    OnlineMin = MOST_MINUTES;
    Log("完成");
    SetEnabled(false);
}
