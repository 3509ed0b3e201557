/*
 * Checks how a ForcedAiTarget draws the fire of bots and how it behaves in a blast. Both tests put
 * a dummy of this kind into the default level, add a soldier near it and let the level run or set
 * off an explosion.
 */
#include "support/TestLevel.h"

#include "ai/bots/ForcedAiTarget.h"
#include "battle/ActorManager.h"
#include "soldiers/Fighter.h"
#include "weapons/ExplosionConfiguration.h"

#include <gtest/gtest.h>

TEST(ForcedAiTarget, BotsShootAtItForAsLongAsTheyCanHarmIt)
{
    for (const ArmorRating armor : {ArmorRating::SmallArms, ArmorRating::AntiTank})
    {
        const TestLevel level;
        auto& target = GameObject::Create("Dummy").AddComponent<ForcedAiTarget>();
        target.GetTransform().SetPosition({0, 1.2f, 0});
        target.team = 1;
        target.armorRating = armor;
        Fighter& soldier = TestLevel::AddSoldier(0, {0, 0, -25});
        TestLevel::Run(5);
        // The bot's target has to depend on the armour alone, as all else is the same in both
        // turns. The dummy survives either way.
        const bool isHarmed = armor == ArmorRating::SmallArms;
        EXPECT_EQ(soldier.controller->HasSpottedTarget(), isHarmed);
        EXPECT_FALSE(target.dead);
    }
}

TEST(ForcedAiTarget, ShieldsNobodyFromABlast)
{
    const TestLevel level;
    auto& target = GameObject::Create("Dummy").AddComponent<ForcedAiTarget>();
    target.GetTransform().SetPosition({0, 1.2f, 0});
    TestLevel::Run(0.2f);
    const Fighter& soldier = TestLevel::AddSoldier(1, {2, 0, 0}); // after it in every list
    // The blast is about 1.4 m from the soldier over the ground, far within the range of 9, so the
    // dummy beside it mustn't use it up.
    ActorManager::Explode({}, {1, 0.5f, 1}, {.damage = 500, .damageRange = 9, .balanceRange = 9},
                          ArmorRating::AntiTank, false);
    EXPECT_TRUE(soldier.dead);
}
