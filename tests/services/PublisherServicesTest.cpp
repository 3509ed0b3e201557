/*
 * Checks when the publisher's statistics services may be called. A Bridge that merely writes down
 * the calls takes the place of the real one, so the order and number of calls can be compared as
 * one string. Nothing may be called until there are keys and the player has agreed, and starting
 * the services happens once however often the settings arrive.
 */
#include "support/PlayedLevel.h"

#include "core/PlayerMoments.h"
#include "engine/files/Preferences.h"
#include "engine/scene/World.h"
#include "modes/GameModeBase.h"
#include "services/Bridge.h"
#include "services/PublisherServices.h"
#include "services/PublisherSettings.h"
#include "services/RunForever.h"

#include <gtest/gtest.h>

TEST(PublisherServices, HearOfThePlayerOnceTheyHaveAKeyAndHeHasAgreed)
{
    // Claims to know everything, so that no call is held back for want of a library, and answers
    // each call with false.
    struct Notes : Bridge
    {
        explicit Notes(std::string& calls) : calls(calls) {}
        bool Knows(const std::string&) const override { return true; }
        bool Call(const std::string& library, const std::string& method,
                  const std::vector<BridgeValue>&) override
        {
            calls += library + "." + method + " ";
            return false;
        }
        // Refers to the string of the test, which therefore has to live until the bridge is
        // uninstalled.
        std::string& calls;
    };
    const PlayedLevel level;
    std::string calls;
    Bridge::installed = std::make_unique<Notes>(calls);
    // The consent is stored or deleted before the event is raised, since it is the listeners of
    // onConfigured that look for it.
    const auto configure = [](bool hasAgreed) {
        PublisherSettings::ins.OpenDL = true;
        hasAgreed ? Preferences::SetText("Privacy", "Agreement") : Preferences::Delete("Privacy");
        RunForever::onConfigured.Raise(std::string("{}"));
    };
    configure(true);
    EXPECT_EQ(calls, "") << "there are no keys";
    // Sets both keys at once; until here the consent alone has started nothing.
    UmengSDKHost::ins->appKey = World::Find<TalkingDateMangger>()->appId = "0123";
    configure(false);
    // Raised without consent, and it isn't made up for later: the list below holds a single
    // Umeng.Event, from the second time.
    playerMoments.onLeagueReward.Raise();
    EXPECT_EQ(calls, "") << "he hasn't agreed";
    configure(true);
    // The second time must leave no trace, so both services appear in the list as started once.
    configure(true);
    playerMoments.onLeagueReward.Raise();
    // Team 1 wins, which is reported as a lost level.
    GameModeBase::instance->Win(1);
    EXPECT_EQ(calls, "Umeng.StartWithAppKeyAndChannelId Umeng.SetLogEnabled TalkingData.Init Umeng.Event "
                     "Umeng.FailLevel ");
    calls.clear();
    UmengSDKHost::ins->SetUserLevel(3);
    World::Find<TalkingDateMangger>()->ReportNewPlayer();
    World::Find<TalkingDateMangger>()->Login();
    EXPECT_EQ(calls, "Umeng.SetUserLevel Umeng.Use TalkingData.OnRegister TalkingData.OnLogin ");
    calls.clear();
    playerMoments.onQuitting.Raise();
    EXPECT_EQ(calls, "com.zvk.xiaomi.XiaoMiBridge.setExitClickListener ") << "it asks whether he means it";
    // Has to happen before the test ends: the installed bridge is global and would keep a
    // reference to a string that is gone.
    Bridge::installed.reset();
    Preferences::Delete("Privacy");
    PublisherSettings::ins = {};
}
