/*
 * Registers the components of the adverts with the scene engine, so that it knows their types.
 */
#include "ads/Register.h"

#include "ads/ADMgr.h"
#include "ads/AdCards.h"
#include "ads/AdManager.h"
#include "ads/AdPauses.h"
#include "ads/AdPoints.h"
#include "ads/FilmReward.h"
#include "engine/scene/Register.h"

void RegisterAds()
{
    Register<AdPoints>();
    Register<AdPauses>();
    Register<AdManager>();
    Register<ADMgr>();
    Register<ADMgrListener>();
    Register<AdCards>();
    Register<FilmReward>();
}
