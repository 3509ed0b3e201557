/*
 * Checks how a capture point changes hands and where it lets soldiers appear. Recruits are set
 * down near a point, the level runs for a while, and the point's state is read back. Points are
 * taken from ActorManager's list by index and cast without a check, so these indices must hold
 * capture points.
 */
#include "support/Recruit.h"
#include "support/TestLevel.h"

#include "battle/ActorManager.h"
#include "places/CapturePoint.h"
#include "soldiers/Fighter.h"

#include <gtest/gtest.h>

struct Crowd
{
    int blue, red; // soldiers at red's base
    float seconds;
    int owner;
    float control;
};

TEST(CapturePoint, BelongsToWhoeverHoldsTheGround)
{
    // Equal numbers change nothing. With three against one, control is down to 0.325 after 5
    // seconds, nobody (-1) owns the base after 10, and team 0 holds it fully after 32.
    for (const Crowd& row : {Crowd{0, 0, 5, 1, 1}, Crowd{2, 2, 5, 1, 1}, Crowd{3, 1, 5, 1, 0.325f},
                             Crowd{3, 1, 10, -1, 0.13f}, Crowd{3, 1, 32, 0, 1}})
    {
        const TestLevel level;
        for (int i = 0; i < row.blue + row.red; ++i)
            Recruit::Add(i < row.blue ? 0 : 1, {static_cast<float>(i), 0, 40});
        TestLevel::Run(row.seconds);
        CapturePoint& base = static_cast<CapturePoint&>(*ActorManager::instance->spawnPoints.at(1));
        EXPECT_EQ(base.owner, row.owner) << row.blue << " against " << row.red << " for " << row.seconds;
        EXPECT_NEAR(base.control, row.control, 0.05f)
            << row.blue << " against " << row.red << " for " << row.seconds;
    }
}

TEST(CapturePoint, SendsNobodyToWhereItIsAttacked)
{
    const TestLevel level("front");
    CapturePoint& middle = static_cast<CapturePoint&>(*ActorManager::instance->spawnPoints.at(2));
    middle.SetOwner(0, true);
    Recruit::Add(1, {0, 0, 8});
    TestLevel::Run(0.2f);
    ASSERT_TRUE(middle.isContested);
    float nearest = 100;
    // One position far from the spot would prove little, so the nearest of fifty counts.
    for (int i = 0; i < 50; ++i)
        nearest = std::min(nearest, Distance(middle.GetSpawnPosition(), {0, 0, 15}));
    EXPECT_GT(nearest, 10);
}
