/*
 * Checks how a pose picks its random mouth pictures and how the database turns sprite sizes into
 * relative heights. Both tests build their poses by hand.
 */
#include "support/TestWorld.h"

#include "engine/scene/Register.h"
#include "engine/ui/drawing/Sprite.h"
#include "ui/dialog/SpriteActorDatabase.h"

#include <gtest/gtest.h>

TEST(SpriteActorDatabase, TalkingNeverShowsTheSameMouthTwice)
{
    for (const bool isIdle : {false, true})
    {
        SpriteActorDatabase::Pose pose;
        pose.firstTalkFrameIsIdle = isIdle;
        for (int i = 0; i < 3; ++i)
            pose.talkOverlaySprites.emplace_back(*new Sprite);
        Ref<Sprite> last;
        for (int i = 0; i < 50; ++i)
        {
            const Ref<Sprite> now = pose.GetRandomTalkFrame();
            // With the idle frame barred only two of the three sprites are left, so they have to
            // alternate.
            EXPECT_FALSE(now == last || (isIdle && now == pose.talkOverlaySprites[0]));
            last = now;
        }
    }
}

TEST(SpriteActorDatabase, SmallPeopleStaySmall)
{
    auto& database = *new SpriteActorDatabase;
    for (const float height : {512, 256})
    {
        SpriteActorDatabase::Pose& pose = database.poses.emplace_back();
        pose.name = height > 300 ? "giant" : "dwarf";
        pose.baseSprite = *new Sprite;
        pose.baseSprite->size = {200, height};
    }
    // With no maximum set, the tallest sprite is the measure: 512 / 512 is 1 and 256 / 512 is 0.5.
    EXPECT_EQ(database.DefaultPose()->height, 1);
    EXPECT_EQ(database.GetPose("Dwarf")->height, 0.5f);
    // A maximum that is set replaces the tallest sprite, so the giant shrinks to 512 / 1024.
    database.sourceTextureMaxHeight = 1024;
    EXPECT_EQ(database.GetPose("giant")->height, 0.5f);
}
