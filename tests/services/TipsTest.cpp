#include "support/TestLevel.h"

#include "engine/Engine.h"
#include "engine/platform/Network.h"
#include "engine/scene/World.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "services/panels/Tips.h"

#include <gtest/gtest.h>

TEST(Tips, LeadToTheMenuUnlessTheNetworkComesBack)
{
    for (const bool comesBack : {true, false})
    {
        const TestLevel level;
        Tips& tips = *World::Find<Tips>();
        Network::assumed = Reachability::None;
        tips.Call("ShowTipWord");
        tips.Call("StopTipWord");
        Engine::Run(3.2f);
        EXPECT_EQ(tips.TipWord->text, "当前网络异常 (7s)...");
        if (comesBack)
            Network::assumed = Reachability::Carrier;
        Engine::Run(1);
        EXPECT_EQ(tips.bg->IsActive(), !comesBack);
        Engine::Run(7);
        EXPECT_FALSE(tips.bg->IsActive());
        EXPECT_EQ(GameManager::IsInMainMenu(), !comesBack);
        Network::assumed.reset();
    }
}
