#include "ads/Register.h"

#include "ads/AdPoints.h"
#include "engine/scene/Register.h"

void RegisterAds()
{
    Register<AdPoints>();
}
