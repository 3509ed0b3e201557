/*
 * Checks two notices: the countdown after the network is lost, and the hint at a newer version.
 * The first is driven by an event and the assumed network, the second by a settings file named on
 * the command line. Both change global state, which is put back at the end.
 */
#include "support/TestLevel.h"

#include "engine/Engine.h"
#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/platform/CommandLine.h"
#include "engine/platform/Network.h"
#include "engine/scene/World.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "services/PublisherSettings.h"
#include "services/RunForever.h"
#include "services/panels/Tips.h"

#include <gtest/gtest.h>

TEST(Tips, LeadToTheMenuUnlessTheNetworkComesBack)
{
    for (const bool comesBack : {true, false})
    {
        const TestLevel level;
        Tips& tips = *World::Find<Tips>();
        Network::assumed = Reachability::None;
        RunForever::onNetLost.Raise();
        // The countdown starts at 10, so after 3.2 seconds it shows 7.
        Engine::Run(3.2f);
        EXPECT_EQ(tips.TipWord->text, "当前网络异常 (7s)...");
        if (comesBack)
            Network::assumed = Reachability::Carrier;
        // By now 4.2 seconds have passed. The notice must have noticed the returned network by
        // itself, without an event.
        Engine::Run(1);
        EXPECT_EQ(tips.bg->IsActive(), !comesBack);
        // Makes 11.2 seconds in all, more than the countdown takes. Without a network it has led
        // to the menu; with one the level goes on.
        Engine::Run(7);
        EXPECT_FALSE(tips.bg->IsActive());
        EXPECT_EQ(GameManager::IsInMainMenu(), !comesBack);
        Network::assumed.reset();
    }
}

TEST(Tips, SayThatThereIsANewVersion)
{
    const TestLevel level;
    // With no network the settings can only come from the file.
    Network::assumed = Reachability::None;
    const std::string file = Folders::GetPersistent() + "/settings-test.json";
    CommandLine::arguments.push_back(std::string(RunForever::SETTINGS_OPTION) + "=" + file);
    // The new version comes first, so the hint is already visible when 2.9 is read and has to
    // disappear again.
    for (const auto& [version, isNew] : {std::pair{"3.1", true}, {"2.9", false}, {"1", false}})
    {
        WriteFile(file, std::string(R"({"version":")") + version + "\"}");
        RunForever::CheckWeaponConfig();
        Engine::Run(0.1f);
        EXPECT_EQ(World::Find<Tip>()->bg->IsActive(), isNew) << version;
    }
    // Takes away the argument added above, which must still be the last one.
    CommandLine::arguments.pop_back();
    Network::assumed.reset();
    PublisherSettings::ins = {};
}
