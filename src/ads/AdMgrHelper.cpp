/*
 * Chooses an advert and hands it to the manager of its network. ShowADS takes a numbered moment,
 * reads the publisher's text for it, rolls once for the kind and once for the place, and has that
 * kind's manager load the place. The methods for a single kind end in ShowOrLoad, most of them
 * after asking a switch and the publisher's order. Load turns a name with a number into a type for
 * ADMgr. Both ShowOrLoad and Load use ADMgr::Instance without a test, so it must be set before
 * they have to load.
 */
#include "ads/AdMgrHelper.h"

#include "ads/ADMgr.h"
#include "ads/AdManager.h"
#include "ads/AdPointText.h"
#include "engine/platform/Log.h"
#include "services/PublisherSettings.h"

#include <algorithm>
#include <random>

namespace
{
constexpr int banner = 1101;

/// Battles have dice of their own, so that they repeat whatever is advertised.
int Roll()
{
    // Static, so it is seeded once, at the first roll without a hook, and goes on from there
    // afterwards.
    static std::minstd_rand source(std::random_device{}());
    return AdMgrHelper::roll ? AdMgrHelper::roll() : std::uniform_int_distribution(0, 99)(source);
}

/// One that is ready is shown, or else the next one is fetched.
bool ShowOrLoad(const char* manager, int sdkType)
{
    // The answer tells the caller which of the two happened: true for shown now, false for a load
    // that was only begun. ADMgr is given the type number, because it does the loading here and
    // not the manager.
    AdManager& advert = AdManager::Get(manager);
    if (advert.HasCached())
    {
        advert.ADShow();
        return true;
    }
    ADMgr::Instance->LoadAD(sdkType);
    return false;
}

bool IsAmong(std::initializer_list<int> types, int type)
{
    return std::ranges::find(types, type) != types.end();
}

// The bounds are tested before the order is read, so a negative place or one past the end simply
// answers false. With the order "GDT", "XM" place 1 is true and place 0 is not.
bool IsFirstChoice(const std::vector<std::string>& order, int place)
{
    return place >= 0 && place < static_cast<int>(order.size()) && order[place] == "XM";
}
} // namespace

void AdMgrHelper::ShowADS(int point)
{
    const PublisherSettings& settings = PublisherSettings::ins;
    if (settings.WeaponsAD)
        return;
    Log("播放广告" + std::to_string(point));
    // Points count from 1, so entry 0 is never used. The two bounds must stay in front of the look
    // at the text, which would otherwise read outside the list.
    if (point < 1 || point >= static_cast<int>(settings.AdPoint.size()) || settings.AdPoint[point].empty())
        return;
    Log(point == 1 ? "config.AdPos1===" + settings.AdPos[1] : "config.AdPos===" + settings.AdPoint[point]);
    const std::optional<AdPointText> text = AdPointText::Read(settings.AdPoint[point]);
    // The second roll is made only if the first one chose a kind. A test that sets `roll` is
    // therefore asked twice at most, first for the kind and then for the place.
    const std::optional<AdPointText::Kind> kind = text ? text->ChooseKind(Roll()) : std::nullopt;
    const int place = kind ? text->ChoosePlace(*kind, Roll()) : 0;
    if (place == 0)
        return;
    // Indexed by AdPointText::Kind, so the order has to stay Banner, Interstitial, Native.
    constexpr const char* managers[]{"XMBannerADMgr", "XMInterstitialADMgr", "XMNativeADMgr"};
    AdManager::Get(managers[*kind]).ADLoadNew(settings.AdPos[place]);
}

bool AdMgrHelper::IsRewardType(int type)
{
    return IsAmong({101, 201, 301, 401, 502, 602, 701, 802}, type);
}

bool AdMgrHelper::IsBannerType(int type)
{
    return IsAmong({103, 303, 403, 503, 703}, type);
}

bool AdMgrHelper::IsFullScreenType(int type)
{
    return IsAmong({102, 202, 302, 402, 601, 702, 501}, type);
}

bool AdMgrHelper::ShowBanner(int Num)
{
    const PublisherSettings& settings = PublisherSettings::ins;
    if (!settings.EnableADBanner)
        return false;
    Log("bofangbanner2");
    // The order is asked first: if this place isn't "XM", nothing is shown and nothing is loaded
    // either.
    return IsFirstChoice(settings.OrderADBanner, Num) && ShowOrLoad("XMBannerADMgr", banner);
}

bool AdMgrHelper::ShowReward(int Num)
{
    const PublisherSettings& settings = PublisherSettings::ins;
    return settings.EnableADReward && IsFirstChoice(settings.OrderADReward, Num) &&
           ShowOrLoad("XMVideoADMgr", 1103);
}

bool AdMgrHelper::ShowInterstitial(int /*Num*/)
{
    const PublisherSettings& settings = PublisherSettings::ins;
    // The caller's number is ignored; only the first network of the order counts.
    return settings.EnableNewChaPing && IsFirstChoice(settings.OrderADFullScreen, 0) &&
           ShowOrLoad("XMInterstitialADMgr", 1102);
}

bool AdMgrHelper::ShowNative(int /*Num*/)
{
    return ShowOrLoad("XMInterstitialADMgr", 1102);
}

bool AdMgrHelper::ShowSplash(int /*Num*/)
{
    return ShowOrLoad("XMKaiPingADMgr", 1110);
}

/// Half of the natives bring a banner with them.
bool AdMgrHelper::Load(const std::string& function)
{
    constexpr struct
    {
        std::string_view name;
        int first, count; // of their types
        const char* line;
    } families[]{{"ShowInter", 1118, 3, "显示插屏"},
                 {"ShowVideo", 1112, 6, "显示激励"},
                 {"ShowNative", 1105, 5, "显示插屏"}};
    for (const auto& [name, first, count, line] : families)
        for (int i = 0; i < count; ++i)
        {
            // Names count from 1 and types from `first`: "ShowVideo3" is found at i = 2 and loads
            // 1112 + 2 = 1114. A name outside the families, such as "ShowInter4", falls through to
            // false.
            if (function != std::string(name) + std::to_string(i + 1))
                continue;
            // Rolls go from 0 to 99, so 0 to 49 bring the banner. It is requested in addition to
            // the native, which is loaded in either case.
            if (name == "ShowNative" && Roll() < 50)
            {
                Log("显示Bannner");
                ADMgr::Instance->LoadAD(banner);
            }
            Log(line);
            ADMgr::Instance->LoadAD(first + i);
            return true;
        }
    return false;
}
