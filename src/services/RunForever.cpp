#include "services/RunForever.h"

#include "ads/AdMgrHelper.h"
#include "engine/files/Preferences.h"
#include "engine/platform/Log.h"

#include <algorithm>

void RunForever::SetPrimaryKillCount(int count)
{
    Preferences::SetInt("PrimaryKill", std::min(Preferences::GetInt("PrimaryKill") + count, 20));
    Preferences::Save();
}

void RunForever::AdvertiseRunning()
{
    if (!NativeRun.TrueDone())
        return;
    NativeRun.Start();
    Log("持续奔跑");
    AdMgrHelper::ShowADS(14);
    AdMgrHelper::ShowADS(15);
}
