#include "ads/AdMgrHelper.h"

#include "engine/platform/Log.h"

void AdMgrHelper::ShowADS(int point)
{
    Log("播放广告" + std::to_string(point));
}
