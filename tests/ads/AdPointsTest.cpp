/*
 * Plays a level by holding keys and counts the log lines of the ad points, so the log alone shows
 * which moments came.
 */
#include "support/PlayedLevel.h"

#include "engine/platform/Log.h"

#include <gtest/gtest.h>

#include <algorithm>

TEST(AdPoints, ComeWithWhatThePlayerDoesButNotTooOften)
{
    const PlayedLevel level;
    LogRecorder log;
    const auto count = [&](const char* point) {
        // Whole texts are compared, so a longer line doesn't count.
        return std::ranges::count(log.texts, "播放广告" + std::string(point));
    };
    PlayedLevel::Hold(KeyCode::LeftShift, 14);
    EXPECT_EQ(count("14"), 1) << "he ran all the time";
    PlayedLevel::Hold(KeyCode::LeftShift, 2);
    // Fourteen seconds of running bring one, sixteen bring two.
    EXPECT_EQ(count("14"), 2);
    EXPECT_EQ(count("15"), 2) << "always both";

    PlayedLevel::Hold(KeyCode::R, 0.01f);
    EXPECT_GT(count("22"), 0);
    level.soldier->KillSilently();
    EXPECT_EQ(count("12"), 1);
    EXPECT_EQ(count("16"), 0) << "shown when the battle began";
}
