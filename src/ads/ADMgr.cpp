/*
 * Sets up a manager for each kind of advert that the publisher's settings name, and passes
 * loading, showing and closing on to it. Managers are looked up by number in mAdMgrDic, while
 * mAllADType holds the order in which they are tried. Their news comes back through onNews, which
 * loads replacements and pays out the waiting reward. The listener logs the same news, holds one
 * postponed attempt to show an advert, and hands out queued rewards at intervals. ADMgr has to
 * awake before its listener, which subscribes to ADMgr::Instance at once.
 */
#include "ads/ADMgr.h"

#include "ads/AdCards.h"
#include "ads/AdManager.h"
#include "ads/AdMgrHelper.h"
#include "engine/files/Json.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/ui/Screen.h"
#include "services/PublisherSettings.h"
#include "services/RunForever.h"

#include <algorithm>
#include <random>
#include <sstream>
#include <utility>

namespace
{
const std::string defaultUser = "UUID";
} // namespace

void ADMgr::Describe(Class<ADMgr>& type)
{
    // OnConfigured gives this very name to Invoke, so the two have to agree.
    type.Method("AsyncLoadAD", &ADMgr::AsyncLoadAD);
}

void ADMgr::Awake()
{
    Instance = *this;
    RunForever::onConfigured.AddListener(*this,
                                         [this](const std::string& settings) { OnConfigured(settings); });
    onNews.AddListener(*this, [this](const AdNews& news) { OnNews(news); });
}

/// Some banners have to be placed anew when the screen turns.
void ADMgr::Update()
{
    // A square screen does not count as upright. As wasUpright starts as false, a screen that is
    // upright from the beginning makes every manager turn once, in the first update that finds
    // managers or not.
    const bool isUpright = Screen::size.y > Screen::size.x;
    if (std::exchange(wasUpright, isUpright) == isUpright)
        return;
    for (const auto& [type, manager] : mAdMgrDic)
        manager->Turn();
}

/// No network hears of a player who still has to agree.
void ADMgr::OnConfigured(const std::string& settings)
try
{
    if (!RunForever::HasConsent())
        return;
    // The cards have to be in place before InitSDK, so that they already get the calls made during
    // the setup.
    if (PublisherSettings::ins.SimulatedAds)
        AdCards::Install();
    Log("AD init ");
    InitSDK(settings);
    Invoke("AsyncLoadAD", 1);
}
catch (const std::exception& error)
{
    Log(LogKind::Error, std::string("AD init Err:") + error.what());
}

void ADMgr::InitSDK(const std::string& jsonConfig)
{
    // Once a setup has found a manager, further settings are ignored.
    if (mHasInitSDK || jsonConfig.empty())
        return;
    const Json settings = ParseJson(jsonConfig);
    for (const auto& [name, value] : settings.items())
    {
        if (!value.is_object() || !AdKind::Find(name)) // plain settings may have a manager's name
            continue;
        AdManager& manager = AdManager::Get(name);
        // All values are handed over before the manager's own InitSDK runs, because its steps may
        // use them. An operation that Configure refuses throws, which ends the whole setup and is
        // logged by OnConfigured.
        for (const auto& [operation, text] : value.items())
            manager.Configure(operation, text.is_string() ? text.get<std::string>() : PrintJson(text));
        manager.InitSDK();
        mAdMgrDic[manager.GetKind().type] = manager;
        mAllADType.push_back(manager.GetKind().type);
    }
    mHasInitSDK = !mAllADType.empty(); // settings without any leave room for later ones
}

// The manager is filed under the number that was asked for, which may differ from its kind's type.
// It does not join mAllADType, so ADShowBase and ADLoad(-1) pass it by unless ParseConfig adds the
// number.
void ADMgr::InitSDKByType(int sdkType)
{
    const AdKind* const kind = AdKind::FindNumber(sdkType);
    if (!kind)
        return Log("other ad sdk");
    AdManager& manager = AdManager::Get(kind->manager);
    manager.InitSDK();
    mAdMgrDic[sdkType] = manager;
}

// Only adds numbers and makes no managers; a number without one is skipped later on. An empty text
// adds nothing, but an empty word as in "1101,,1103" makes stoi throw.
void ADMgr::ParseConfig(const std::string& config)
{
    std::istringstream words(config);
    for (std::string word; std::getline(words, word, ',');)
        mAllADType.push_back(std::stoi(word));
}

/// A film that was watched is replaced, and whoever failed tries again.
void ADMgr::OnNews(const AdNews& news)
{
    // Only a load after a failure is marked as a retry, through the last argument.
    if (news.event == AdEvent::Complete || news.event == AdEvent::LoadFail)
        LoadAD(news.type, defaultUser, news.event == AdEvent::LoadFail);
    // The action is taken out before it is called. So it runs only once, and it may itself ask for
    // another film with a new reward. The end of any other kind of advert leaves it waiting.
    if (const Ref<AdManager> manager = Find(news.type); news.event == AdEvent::Complete && rewardAction &&
                                                        manager &&
                                                        manager->GetKind().style == EADStyle::RewardVideo)
        std::exchange(rewardAction, {})();
}

void ADMgr::ShowAdWithReward(std::function<void()> reward)
{
    if (!PublisherSettings::ins.EnableADReward)
        return reward(); // there are no films
    // There is room for one reward: a second request replaces one that still waits.
    rewardAction = std::move(reward);
    AdMgrHelper::ShowReward(0);
}

Ref<AdManager> ADMgr::Find(int sdkType) const
{
    const auto found = mAdMgrDic.find(sdkType);
    return found == mAdMgrDic.end() ? nullptr : found->second;
}

void ADMgr::LoadAD(int sdkType, const std::string& userId, bool useCount)
{
    if (const Ref<AdManager> manager = Find(sdkType))
        manager->ADLoad(userId, useCount);
}

void ADMgr::LoadAD(int sdkType)
{
    // Checked first, so that an unknown type uses up no number. The first user is "2", as the
    // counter starts at 1 and is raised before use.
    if (Find(sdkType))
        LoadAD(sdkType, std::to_string(++id_gen), false);
}

void ADMgr::ADLoad(int sdkType)
{
    if (!mHasInitSDK)
        return;
    // The loop runs over a copy of the list, so it doesn't matter if a load changes mAllADType.
    for (const int type : sdkType == -1 ? mAllADType : std::vector{sdkType})
        if (!HasCached(type, EADStyle::None))
            LoadAD(type, defaultUser, false);
}

void ADMgr::LoadADAutoAll()
{
    for (const auto& [type, manager] : mAdMgrDic)
        try
        {
            LoadAD(type);
        }
        catch (const std::exception&) // the others are loaded all the same
        {
        }
}

void ADMgr::AsyncLoadAD()
{
    constexpr int mostUsers = 9999999;
    std::random_device source; // battles have chances of their own
    LoadAD(FILM, std::to_string(std::uniform_int_distribution(1, mostUsers)(source)), false);
}

bool ADMgr::HasCached(int sdkType, EADStyle style) const
{
    const Ref<AdManager> manager = Find(sdkType);
    // EADStyle::None stands for any style here.
    return manager && (style == EADStyle::None || style == manager->GetKind().style) && manager->HasCached();
}

bool ADMgr::HasCached(EADStyle style) const
{
    return mHasInitSDK && std::ranges::any_of(mAllADType, [&](int type) { return HasCached(type, style); });
}

EADStyle ADMgr::GetADStyle(int sdkType) const
{
    const Ref<AdManager> manager = Find(sdkType);
    return manager ? manager->GetKind().style : EADStyle::RewardVideo;
}

bool ADMgr::ShowADByADType(int sdkType) const
{
    const Ref<AdManager> manager = Find(sdkType);
    return manager && manager->ADShow();
}

void ADMgr::ADForceClose(int sdkType) const
{
    if (const Ref<AdManager> manager = Find(sdkType))
        manager->ADClose();
}

// The later attempt calls ShowFirst and not this method, so it never registers another one. A
// success clears an attempt that is still pending, or a second advert would follow.
void ADMgr::ADShowBase(EADStyle style)
{
    if (!mHasInitSDK)
        return;
    if (ShowFirst(style))
        ADMgrListener::Instance->Clear();
    else
        ADMgrListener::Instance->Register([this, style] { ShowFirst(style); });
}

bool ADMgr::ShowFirst(EADStyle style)
{
    for (const int type : mAllADType)
    {
        // GetADStyle calls an unknown type a film, hence the separate check that there is a
        // manager.
        if (!Find(type) || GetADStyle(type) != style)
            continue;
        // Whatever isn't ready is loaded in passing. If the first of two films is missing and the
        // second is ready, the first is loaded and the second shown; types after that one are not
        // touched.
        if (!HasCached(type, style))
            LoadAD(type, defaultUser, false);
        else if (ShowADByADType(type))
            return true;
    }
    return false;
}

void ADMgrListener::Awake()
{
    Instance = *this;
    ADMgr::Instance->onNews.AddListener(*this, [](const AdNews& news) {
        // The event's value is the index, so the labels have to keep the order of AdEvent, and a
        // new event needs a label.
        constexpr const char* labels[]{"Show",   "Close",   "Complete", "LoadFail",
                                       "LoadOk", "Clicked", "Skiped"};
        Log(std::string("OnAD") + labels[static_cast<int>(news.event)] + ":" + news.typeName +
            " Msg:" + news.message);
    });
}

void ADMgrListener::Update()
{
    constexpr double untilRetry = 1, betweenRewards = 0.7; // seconds
    // Emptied before the call, so that the callback may register a new one without losing it.
    if (m_ShowADCallback && Time::realNow - m_ShowADTime > untilRetry)
        std::exchange(m_ShowADCallback, {})();
    if (requests.empty() || Time::realNow - m_RewardTime <= betweenRewards)
        return;
    m_RewardTime = Time::realNow;
    onReward.Raise(requests.front());
    requests.pop_front();
}

// A new callback replaces the waiting one and starts the second anew.
void ADMgrListener::Register(std::function<void()> callback)
{
    m_ShowADTime = Time::realNow;
    m_ShowADCallback = std::move(callback);
}

void ADMgrListener::RequestReward(int adSdkType)
{
    requests.push_back(adSdkType);
    // The first request in an empty queue starts the clock. Three requests at the same moment are
    // thus answered after about 0.7, 1.4 and 2.1 seconds.
    if (requests.size() == 1)
        m_RewardTime = Time::realNow;
}
