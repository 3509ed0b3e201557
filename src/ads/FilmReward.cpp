/*
 * Shows the row while the publisher's first network has a reward film ready, and pays match
 * experience for watching it.
 */
#include "ads/FilmReward.h"

#include "ads/ADMgr.h"
#include "engine/scene/Class.h"
#include "services/PublisherSettings.h"
#include "services/RunForever.h"

void FilmReward::Describe(Class<FilmReward>& type)
{
    type.Field("row", &FilmReward::row);
    type.Field("experience", &FilmReward::experience);
    type.Method("Watch", &FilmReward::Watch);
}

void FilmReward::Update()
{
    const PublisherSettings& settings = PublisherSettings::ins;
    const bool areFilmsShown =
        settings.EnableADReward && !settings.OrderADReward.empty() && settings.OrderADReward[0] == "XM";
    row->SetActive(areFilmsShown && ADMgr::Instance->HasCached(ADMgr::FILM, EADStyle::RewardVideo));
}

void FilmReward::Watch()
{
    // Copies the amount, so the reward doesn't depend on this component still being there when the
    // film ends.
    ADMgr::Instance->ShowAdWithReward([pay = experience] { RunForever::SetMatchExp(pay); });
}
