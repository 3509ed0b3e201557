/*
 * Checks adverts from a publisher's settings to the cards on the screen, inside a battle that is
 * really played. AdvertisedBattle stores settings, announces them as the game would and counts the
 * adverts shown. Other tests read the text of an ad point, fetch settings from a local web server,
 * or make sure that nothing is called without them. Settings, bridge and roll are static, so they
 * are put back at the end.
 */
#include "core/PlayerMoments.h"
#include "engine/platform/Network.h"
#include "support/PlayedLevel.h"
#include "support/Project.h"

#include "ads/ADMgr.h"
#include "ads/AdCards.h"
#include "ads/AdManager.h"
#include "ads/AdMgrHelper.h"
#include "ads/AdPointText.h"
#include "engine/Engine.h"
#include "engine/files/File.h"
#include "engine/files/Preferences.h"
#include "engine/scene/World.h"
#include "engine/ui/Text.h"
#include "services/PublisherSettings.h"
#include "services/RunForever.h"
#include "support/WebServer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <thread>

namespace
{
/// A battle with the settings of a publisher.
struct AdvertisedBattle : PlayedLevel
{
    // The level is already running here. The settings are stored before they are announced, so
    // whoever listens finds them in place.
    explicit AdvertisedBattle(const std::string& settings)
    {
        PublisherSettings::ins = PublisherSettings::Read(settings);
        RunForever::onConfigured.Raise(settings);
        // The listener keeps a pointer to this battle, so it has to stay where it was built.
        ADMgr::Instance->onNews.AddListener(
            *ADMgr::Instance, [this](const AdNews& news) { shown += news.event == AdEvent::Show; });
    }
    // Runs before the level itself is taken down. It also resets the roll, so a test may set one
    // and leave it.
    ~AdvertisedBattle()
    {
        Bridge::installed.reset();
        PublisherSettings::ins = {};
        AdMgrHelper::roll = nullptr;
    }

    int shown = 0;
};

std::string GetSample()
{
    return ReadFile(InProject("content/streaming/sample-adverts.json"));
}
} // namespace

TEST(AdPointText, SaysWhatComesHowOften)
{
    // Three kinds with their chances, then the chances of their places. The first roll gives the
    // first kind up to 30, the second up to 50 and the third up to 60. Places are counted through
    // all kinds: 1 and 2, then 3 to 10, then from 11.
    const std::string text = "30#50,0;20#25,25,25,25,0,0,0,0;10#100,0,0,0,0,0,0,0";
    const struct
    {
        int first, second, place;
    } cases[]{{0, 49, 1}, {30, 50, 2}, {31, 0, 3}, {50, 99, 6}, {51, 99, 11}, {60, 0, 11}, {61, 0, 0}};
    const auto point = AdPointText::Read(text);
    ASSERT_TRUE(point);
    for (const auto& [first, second, place] : cases)
    {
        const auto kind = point->ChooseKind(first);
        // Places start at 1, so 0 can stand for no kind at all, as with a roll of 61.
        EXPECT_EQ(kind ? point->ChoosePlace(*kind, second) : 0, place) << first;
    }
    // Missing parts, too few places for a kind, a letter for a number, and a number too large for
    // an int: each makes the whole text invalid.
    for (const char* const wrong :
         {"", ";;", "30", "30#50,0;20#1,2,3", "a#50,0;20#25,25,25,25,0,0,0,0;10#1,1,1,1,1,1,1,1",
          "30#50;20#25,25,25,25,0,0,0,0;10#1,1,1,1,1,1,1,1",
          "30#50,0;20#25,25,25,25,0,0,0;10#1,1,1,1,1,1,1,1", "99999999999#1,1;0#;0#"})
        EXPECT_FALSE(AdPointText::Read(wrong)) << wrong;
}

TEST(Adverts, ShowCardsAtTheMomentsThatTheSettingsName)
{
    AdMgrHelper::roll = [] { return 40; }; // an interstitial, from the second place
    AdvertisedBattle battle(GetSample());
    playerMoments.onAmmoBoxTaken.Raise();
    Engine::Run(0.1f);
    ASSERT_TRUE(AdCards::instance->card->IsActive());
    EXPECT_EQ(AdCards::instance->cardText->text, "XMInterstitialADMgr 1004");
    Engine::Run(9);
    EXPECT_EQ(battle.shown, 2) << "that moment has two";
    EXPECT_FALSE(AdCards::instance->card->IsActive());

    // The managers stay as they are. Only the points are emptied, which shows that they are looked
    // up when the moment comes.
    PublisherSettings::ins.AdPoint = {};
    playerMoments.onAmmoBoxTaken.Raise();
    playerMoments.onLoadoutOpened.Raise();
    playerMoments.onResultShown.Raise();
    Engine::Run(1);
    EXPECT_EQ(battle.shown, 2) << "an empty setting silences them";
}

TEST(Adverts, AFilmIsWatchedOnceAndReplaced)
{
    AdvertisedBattle battle(GetSample());
    Engine::Run(1.5f); // one has been fetched
    int paid = 0;
    ADMgr::Instance->ShowAdWithReward([&] { ++paid; });
    // After 7 seconds the film is still running, after 12 it has been paid for, once.
    Engine::Run(7);
    EXPECT_EQ(paid, 0) << "he hasn't seen it to its end";
    Engine::Run(5);
    EXPECT_EQ(paid, 1);
    EXPECT_EQ(battle.shown, 1) << "the next one waits until somebody wants it";
    EXPECT_TRUE(ADMgr::Instance->HasCached(1103, EADStyle::RewardVideo));
}

TEST(Adverts, ThereAreNoneWithoutSettings)
{
    struct Silence : Bridge
    {
        // Says that it knows every library, so the game can't stay quiet merely because one is
        // missing. Any call then fails the test.
        bool Knows(const std::string&) const override { return true; }
        bool Call(const std::string&, const std::string& method, const std::vector<BridgeValue>&) override
        {
            ADD_FAILURE() << method;
            return false;
        }
    };
    const PlayedLevel level;
    Bridge::installed = std::make_unique<Silence>();
    PlayedLevel::Hold(KeyCode::LeftShift, 2);
    PlayedLevel::Hold(KeyCode::R, 0.1f);
    level.soldier->KillSilently();
    Engine::Run(3);
    EXPECT_TRUE(World::FindAll<AdManager>().empty());
    Bridge::installed.reset();
}

TEST(Adverts, FollowTheServerOnceItHasAnswered)
{
    const WebServer server(GetSample());
    const PlayedLevel level;
    EXPECT_TRUE(World::FindAll<AdManager>().empty());
    RunForever::ins->resourceHost = server.GetHost();
    Network::assumed = Reachability::Local;
    RunForever::CheckWeaponConfig();
    // Game time and real time advance together by 10 milliseconds, because the answer comes over a
    // real connection. It gives up after some 30 seconds, and the checks below then fail.
    for (int tries = 0; tries < 3000 && !AdCards::instance; ++tries)
    {
        World::RunFrame(0.01f);
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(World::FindAll<AdManager>().size(), 4u);
    EXPECT_FALSE(PublisherSettings::ins.AdPoint[41].empty());
    Bridge::installed.reset();
    Network::assumed.reset();
    PublisherSettings::ins = {};
}

TEST(Adverts, OddSettingsDoNoHarm)
{
    const struct
    {
        const char *settings, *what;
        // How many managers should exist afterwards. The first row has three names, but only one
        // becomes a manager.
        std::size_t managers;
    } cases[]{
        {R"({"version":"1","GADBanner":"unit 7","GADReward":"","XMBannerADMgr":{"SetPOSID":7}})",
         "texts that are called as managers are", 1},
        {R"({"version":"1","XMBannerADMgr":{"Destroy":"now"},"XMVideoADMgr":{}})", "an unknown operation", 1},
        {R"({"version":"1","XMBannerADMgr":"yes"})", "no object", 0},
        {R"({"version":"1","OpenDL":true,"XMBannerADMgr":{}})", "a player who hasn't agreed", 0},
        {R"({"version":"1","World":{"Clear":"all"}})", "nobody's name", 0}};
    for (const auto& [settings, what, managers] : cases)
    {
        // Has to come before the battle, since the row with a player who hasn't agreed depends on
        // it.
        Preferences::Delete("Privacy");
        const AdvertisedBattle battle(settings);
        EXPECT_EQ(World::FindAll<AdManager>().size(), managers) << what;
    }
}
