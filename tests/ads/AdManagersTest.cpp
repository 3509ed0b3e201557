#include "support/TestLevel.h"

#include "ads/ADMgr.h"
#include "ads/AdManager.h"
#include "engine/Engine.h"
#include "engine/files/Preferences.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <sstream>

namespace
{
/// Writes down what it is asked for, and answers what the test wants.
struct Recorder : Bridge
{
    bool Knows(const std::string& library) const override
    {
        return isThere && library != "com.zvk.xiaomi.XiaoMiBridge";
    }
    bool Call(const std::string& library, const std::string& method,
              const std::vector<BridgeValue>& values) override
    {
        std::string call = method;
        for (const BridgeValue& value : values)
            call += value.index() == 0   ? " " + std::get<std::string>(value)
                    : value.index() == 1 ? " #" + std::to_string(std::get<int>(value))
                    : value.index() == 2 ? (std::get<bool>(value) ? " yes" : " no")
                                         : " activity";
        calls.push_back(call);
        lastLibrary = library;
        if (fails)
            throw std::runtime_error("broken");
        return answer;
    }
    std::string Take()
    {
        std::string all;
        for (const std::string& call : calls)
            all += (all.empty() ? "" : " | ") + call;
        calls.clear();
        return all;
    }

    std::vector<std::string> calls;
    std::string lastLibrary;
    bool answer = false, fails = false, isThere = true;
};

/// The game with networks that only take notes.
struct Networks
{
    Networks()
    {
        Preferences::DeleteAll();
        TestLevel::GetParameters();
        Bridge::installed.reset(bridge = new Recorder);
        ADMgr::Instance->onNews.AddListener(*ADMgr::Instance, [this](const AdNews& news) {
            constexpr const char* names[]{"Show",   "Close",   "Complete", "LoadFail",
                                          "LoadOk", "Clicked", "Skiped"};
            heard += std::string(names[static_cast<int>(news.event)]) + ":" + news.message + " ";
        });
    }
    ~Networks()
    {
        Bridge::installed.reset();
        World::Clear();
    }

    std::string Say(AdManager& manager, const std::string& message)
    {
        heard.clear();
        EXPECT_TRUE(manager.OnMessage(message, "why"))
            << manager.GetKind().manager << " doesn't know " << message;
        return heard.empty() ? "" : heard.substr(0, heard.size() - 1);
    }

    Recorder* bridge;
    std::string heard;
    LogRecorder log;
};

struct Row
{
    const char* manager;
    int type;
    EADStyle style;
    const char *load, *show, *ask; // calls; S stands for the place
    bool loadsIfNoneIsReady = false;
};

constexpr EADStyle banner = EADStyle::Banner, inter = EADStyle::Interstitial, film = EADStyle::RewardVideo,
                   full = EADStyle::FullScreenVideo;

const Row rows[]{
    {"XMBannerADMgr", 1101, banner, "LoadBannerAd S", "ShowBannerAd", "hasBannerCache"},
    {"XMInterstitialADMgr", 1102, inter, "LoadInter S yes", "ShowInterstitialAd", "hasInterstitialCache",
     true},
    {"XMInterstitialADMgr1", 1118, inter, "LoadInter S yes", "ShowInterstitial", "hasInterstitialCache",
     true},
    {"XMInterstitialADMgr2", 1119, inter, "LoadInter S yes", "ShowInterstitial", "hasInterstitialCache",
     true},
    {"XMInterstitialADMgr3", 1120, inter, "LoadInter S yes", "ShowInterstitial", "hasInterstitialCache",
     true},
    {"XMHalfFullMrg", 1111, inter, "LoadInterstitial S", "ShowInterstitial", "hasInterstitialCache", true},
    {"XMKaiPingADMgr", 1110, full, "LoadSplash S", "LoadSplash S", "hasNativeCache", true},
    {"XMNativeADMgr", 1104, full, "LoadNewNativeAD S", "ShowNewNativeAD", "hasNewNativeCache", true},
    {"XMNativeADMgr1", 1105, full, "LoadNativeAd S", "ShowNewNativeAD", "hasNewNativeCache", true},
    {"XMNativeADMgr2", 1106, full, "LoadNativeAd S", "ShowNewNativeAD", "hasNewNativeCache", true},
    {"XMNativeADMgr3", 1107, full, "LoadNativeAd S", "ShowNewNativeAD", "hasNewNativeCache", true},
    {"XMNativeADMgr4", 1108, full, "LoadNativeAd S", "ShowNewNativeAD", "hasNewNativeCache", true},
    {"XMNativeADMgr5", 1109, full, "LoadNativeAd S", "ShowNewNativeAD", "hasNewNativeCache", true},
    {"XMNative1Mgr", 1105, full, "LoadNativeAd S", "ShowNativeAD", "hasNativeCache", true},
    {"XMNative2Mgr", 1106, full, "LoadNativeAd S", "ShowNativeAD", "hasNativeCache", true},
    {"XMNative3Mgr", 1107, full, "LoadNativeAd S", "ShowNativeAD", "hasNativeCache", true},
    {"XMNative4Mgr", 1108, full, "LoadNativeAd S", "ShowNativeAD", "hasNativeCache", true},
    {"XMNative5Mgr", 1109, full, "LoadNativeAd S", "ShowNativeAD", "hasNativeCache", true},
    {"XMVideoADMgr", 1103, film, "LoadReward S", "ShowRewardAd", "hasVideoCache", true},
    {"XMVideoADMgr1", 1112, film, "LoadReward1 S", "ShowRewardAd", "hasVideoCache", true},
    {"XMVideoADMgr2", 1113, film, "LoadReward2 S", "ShowRewardAd", "hasVideoCache", true},
    {"XMVideoADMgr3", 1114, film, "LoadReward3 S", "ShowRewardAd", "hasVideoCache", true},
    {"XMVideoADMgr4", 1115, film, "LoadReward4 S", "ShowRewardAd", "hasVideoCache", true},
    {"XMVideoADMgr5", 1116, film, "LoadReward5 S", "ShowRewardAd", "hasVideoCache", true},
    {"XMVideoADMgr6", 1117, film, "LoadReward6 S", "ShowRewardAd", "hasVideoCache", true},
    {"CSJRewardADMgr", 401, film, "loadAd S #2 Mara", "showAd", "hasCached"},
    {"CSJFullscreenADMgr", 402, full, "loadFullScreenAd S #2", "showFullScreenAd",
     "hasFullScreenCachedFinished"},
    {"CSJBannerADMgr", 403, banner, "loadBanner S", "showBanner", "hasBannerCachedFinished"},
    {"CSJInterstitialADMgr", 404, inter, "loadInteraction S", "showInteractionAd", "hasInteractionFinished"},
    {"CSJNewInterstitialADMgr", 405, inter, "loadNewInteraction S #2", "showNewInteractionAd",
     "hasNewInteractionCachedFinished"},
    {"GDTRewardADMgr", 701, film, "loadRewardAd S Mara", "showRewardAd", "hasCachedFinished"},
    {"GDTInterADMgr", 702, full, "loadInter S", "showInter", "hasInterCachedFinished"},
    {"GDTBannerADMgr", 703, banner, "loadBanner S", "showBanner", "hasBannerCachedFinished"},
    {"ADUnionVideoADMgr", 502, film, "adLoadVideoAd S", "adShowVideoAd", "hasVideoAdCachedFinished", true},
    {"ADUnionInterstitialADMgr", 1003, full, "adLoadInterstitialAd S", "adShowInterstitialAd",
     "hasInterstitialCachedFinished", true},
    {"ADUnionBannerADMgr", 503, banner, "adLoadBanner S", "adShowBanner", "hasBannerCachedFinished"},
    {"LGRewardADMgr", 201, film, "loadVideoAd S #2 Mara", "showVideoAd", "hasVideoCachedFinished"},
    {"LGFullscreenADMgr", 202, full, "loadFullScreenAd S #2", "showFullScreenAd",
     "hasFullScreenCachedFinished"},
    {"MetaAdBannerMgr", 803, banner, "adLoadBannerAd S", "adShowBannerAd", "hasBannerAdCachedFinished", true},
    {"MetaAdFullscreenMgr", 804, full, "adLoadFullAd S", "adShowFullAd", "hasFullAdCachedFinished", true},
    {"MetaAdInterstitialADMgr", 801, inter, "adLoadInterstitialAd S", "adShowInterstitialAd",
     "hasInterstitialAdCachedFinished", true},
    {"MetaAdInterstitialMgr", 801, inter, "adLoadInterstitialAd S", "adShowInterstitialAd",
     "hasInterstitialAdCachedFinished", true},
    {"MetaAdVideoADMgr", 802, film, "adLoadVideoAd S", "adShowVideoAd", "hasVideoAdCachedFinished", true},
    {"IronSourceInterstitialADMgr", 601, full, "AdloadInterstitialAd", "adShowInterstitialAd",
     "hasInterstitialCachedFinished"},
    {"IronSourceVideoADMgr", 602, film, "AdLoadVideoAd", "adShowVideoAd", "hasVideoAdCachedFinished"}};

std::string With(std::string text, const std::string& slot)
{
    if (const std::size_t at = text.find(" S"); at != std::string::npos)
        text.replace(at + 1, 1, slot);
    return text;
}
} // namespace

TEST(AdManagers, AskTheirNetworkForWhatItKnows)
{
    Networks networks;
    Recorder& bridge = *networks.bridge;
    for (const Row& row : rows)
    {
        SCOPED_TRACE(row.manager);
        AdManager& manager = AdManager::Get(row.manager);
        EXPECT_EQ(manager.GetKind().type, row.type);
        EXPECT_EQ(manager.GetKind().style, row.style);
        manager.ADLoad("Mara", false);
        EXPECT_FALSE(manager.ADShow() || manager.HasCached());
        EXPECT_EQ(bridge.Take(), "") << "nobody has started it";

        manager.InitSDK();
        EXPECT_NE(bridge.Take().find(" activity "), std::string::npos);
        const std::string load = With(row.load, manager.GetSlot()), show = With(row.show, manager.GetSlot());
        manager.ADLoad("Mara", false);
        EXPECT_EQ(bridge.Take(), load);

        bridge.answer = true;
        EXPECT_TRUE(manager.HasCached());
        EXPECT_EQ(bridge.Take(), row.ask);
        EXPECT_TRUE(manager.ADShow());
        EXPECT_EQ(bridge.Take(), row.loadsIfNoneIsReady ? std::string(row.ask) + " | " + show : show);
        bridge.answer = false;
        manager.ADShow();
        EXPECT_EQ(bridge.Take(), row.loadsIfNoneIsReady ? std::string(row.ask) + " | " + load : show);
    }
}

TEST(AdManagers, TellTheGameWhatTheirNetworkSays)
{
    struct Case
    {
        const char *manager, *messages, *events; // each message, and what the game hears of it
        int rewards = 0;
    };
    const Case cases[]{
        {"XMBannerADMgr",
         "BannerShow BannerClose OnADComplete BannerLoadError BannerLoadOk BannerClick BannerShowFail",
         "Show:ADVIDEO_SHOW,,Complete:ADVideoComplete,,LoadOk:ADVIDEO_LOAD_SUCCESS,,"},
        {"XMInterstitialADMgr",
         "InterShow InterClosed OnADComplete InterLoadError InterLoadOk InterClicked InterShowFail "
         "InterAdRenderFailed InterAdSkipped OnAdLoadError",
         "Show:ADVIDEO_SHOW,,Complete:ADVideoComplete,,LoadOk:ADVIDEO_LOAD_SUCCESS,,,,,"},
        {"XMKaiPingADMgr",
         "SplashShow SplashClose OnADComplete LoadError SplashSkip SplashClicked SplashLoadError",
         "Show:ADVIDEO_SHOW,,Complete:ADVideoComplete,,,,"},
        {"XMNativeADMgr", "AdShow InterClosed OnADComplete LoadError LoadOk AdClick ADError", ",,,,,,"},
        {"XMNativeADMgr1", "AdShow InterClosed OnADComplete LoadOk",
         "Show:ADVIDEO_SHOW,,Complete:ADVideoComplete,LoadOk:ADVIDEO_LOAD_SUCCESS"},
        {"XMVideoADMgr", "RewardAdShow RewardAdComplete RewardAdReward RewardAdClosed",
         "Show:ADVIDEO_SHOW,Complete:ADVideoComplete,Complete:ADVideoComplete,"},
        {"XMVideoADMgr3", "RewardAdShow OnAdReward RewardAdReward RewardAdClosed",
         "Show:ADVIDEO_SHOW,Complete:ADVideoComplete,,"},
        {"CSJRewardADMgr", "TTADLoadOk TTADVideoShow TTADVideoSkip TTADVideoClose TTADVideoClose",
         ",Show:ADVIDEO_SHOW,Complete:ADVideoComplete,Close:ADVIDEO_CLOSE,Close:ADVIDEO_CLOSE", 1},
        {"CSJNewInterstitialADMgr", "TTNewInterADVideoComplete TTNewInterADVideoClose",
         "Complete:ADVideoComplete,Close:ADVIDEO_CLOSE", 1},
        {"CSJBannerADMgr", "OnADShow OnADComplete OnADClose OnADLoadOk",
         "Show:,Complete:,Close:ADVIDEO_CLOSE,LoadOk:ADVIDEO_LOAD_SUCCESS"},
        {"CSJInterstitialADMgr",
         "TTInterADVideoShow TTInterADVideoComplete OnADClose OnADLoadOk TTInterADVideoClicked",
         "Show:,Complete:ADVideoComplete,Close:ADVIDEO_CLOSE,LoadOk:ADVIDEO_LOAD_SUCCESS,"},
        {"GDTRewardADMgr", "OnADShow OnADComplete OnADClose", "Show:,Complete:,Close:ADVIDEO_CLOSE"},
        {"ADUnionInterstitialADMgr",
         "AdInterstitialLoaded AdInterstitialShow AdInterstitialComplete AdInterstitialClosed",
         ",Show:ADVIDEO_SHOW,Complete:ADVideoComplete,Close:ADVIDEO_CLOSE", 1},
        {"ADUnionBannerADMgr", "OnADLoadOk OnADShow OnADClose",
         "LoadOk:ADVIDEO_LOAD_SUCCESS,Show:ADVIDEO_SHOW,"},
        {"LGFullscreenADMgr", "OnADLoadOk OnADShow OnADSkiped OnADClose",
         "LoadOk:ADVIDEO_LOAD_SUCCESS,Show:ADVIDEO_SHOW,Complete:ADVideoComplete,Close:ADVIDEO_CLOSE", 1},
        {"MetaAdFullscreenMgr", "MetaAdFullAdLoaded MetaAdFullAdShow MetaAdFullAdSkip MetaAdFullAdClosed",
         ",Show:ADVIDEO_SHOW,Skiped:ADVIDEO_SKIP,Close:ADVIDEO_CLOSE"},
        {"MetaAdVideoADMgr", "MetaAdVideoAdShow MetaAdVideoAdComplete MetaAdVideoAdClosed",
         "Show:ADVIDEO_SHOW,Complete:ADVideoComplete,Close:ADVIDEO_CLOSE", 1},
        {"IronSourceInterstitialADMgr",
         "onInterstitialAdReady onInterstitialAdOpened onInterstitialAdShowSucceeded onInterstitialAdClosed",
         ",Show:ADVIDEO_SHOW,Complete:ADVideoComplete,Close:ADVIDEO_CLOSE", 1},
        {"GADInterstitial", "OnADLoadOk OnADShow OnADVideoSkiped OnADClose",
         ",Show:ADVIDEO_SHOW,Complete:ADVideoComplete,Close:ADVIDEO_CLOSE", 1},
        {"GADBanner", "OnADLoadOk OnADLoadFail", "LoadOk:ADVIDEO_LOAD_SUCCESS,"},
        {"FBReward", "DidLoad DidClose", ",Close:ADVIDEO_CLOSE Complete:ADVideoComplete"},
        {"FBInterstitial", "DidLoad DidClose DidClose ActivityDestroyed",
         "LoadOk:ADVIDEO_LOAD_SUCCESS,Close:ADVIDEO_CLOSE Complete:ADVideoComplete,"
         "Close:ADVIDEO_CLOSE Complete:ADVideoComplete,",
         1},
        {"FBBanner", "DidLoadInvalid DidLoad", ",LoadOk:ADVIDEO_LOAD_SUCCESS"}};
    Networks networks;
    int rewards = 0;
    ADMgrListener::Instance->onReward.AddListener(*ADMgrListener::Instance, [&](int) { ++rewards; });
    for (const Case& row : cases)
    {
        SCOPED_TRACE(row.manager);
        AdManager& manager = AdManager::Get(row.manager);
        std::istringstream messages(row.messages);
        std::string message, events;
        for (const char* comma = ""; messages >> message; comma = ",")
            events += comma + networks.Say(manager, message);
        EXPECT_EQ(events, row.events);
        Engine::Run(2);
        EXPECT_EQ(std::exchange(rewards, 0), row.rewards);
        EXPECT_FALSE(manager.OnMessage("Nonsense", ""));
    }
}

TEST(AdManagers, SurviveNetworksThatFailOrAreMissing)
{
    const struct
    {
        const char *manager, *missing, *broken;
        bool letsOut; // what fails while it loads
    } cases[]{
        {"XMBannerADMgr", "Can't find XiaoMiADBridge", "XMBannerADMgr init error: broken", false},
        {"XMVideoADMgr2", "Can't find XiaoMiADBridge", "XiaoMiADBridge init error: broken", false},
        {"CSJRewardADMgr", "[TTADMgr] init sdk fail.", "[TTADMgr] init sdk fail: broken", true},
        {"GDTInterADMgr", "Can't find GDTADBridge", "GDTInterADMgr init error: broken", false},
        {"ADUnionVideoADMgr", "Can't find AdUnionBridge", "ADUnionVideoADMgr init error: broken", false},
        {"LGRewardADMgr", "LGRewardADMgr init sdk fail.", "LGRewardADMgr init sdk fail: broken", true},
        {"MetaAdVideoADMgr", "Can't find MetaAdBridge", "MetaAdVideoADMgr init error: broken", false},
        {"IronSourceVideoADMgr", "[IronSourceVideoADMgr] init sdk fail.",
         "[IronSourceVideoADMgr] init sdk fail: broken", true}};
    const Networks networks;
    Recorder& bridge = *networks.bridge;
    for (const auto& [name, missing, broken, letsOut] : cases)
    {
        SCOPED_TRACE(name);
        AdManager& manager = AdManager::Get(name);
        const auto hasSaid = [&](const std::string& text) {
            return std::ranges::any_of(networks.log.texts,
                                       [&](const auto& line) { return line.ends_with(text); });
        };
        bridge.isThere = false;
        manager.InitSDK();
        EXPECT_TRUE(hasSaid(missing));
        bridge.isThere = bridge.fails = true;
        manager.InitSDK();
        EXPECT_TRUE(hasSaid(broken));
        EXPECT_FALSE(manager.HasCached());
        if (letsOut)
            EXPECT_THROW(manager.ADLoad("Mara", false), std::runtime_error);
        else
            EXPECT_NO_THROW(manager.ADLoad("Mara", false));
        bridge.fails = false;
    }
}

TEST(AdManagers, GiveUpAfterFiveTriesWhereTheyCount)
{
    const Networks networks;
    AdManager& manager = AdManager::Get("MetaAdBannerMgr");
    manager.InitSDK();
    networks.bridge->Take();
    for (int tries = 0; tries < 8; ++tries)
        manager.ADLoad("Mara", tries > 0);
    EXPECT_EQ(networks.bridge->calls.size(), 5u) << "the first one and four more";
    manager.ADLoad("Mara", false);
    EXPECT_EQ(networks.bridge->calls.size(), 6u);
}
