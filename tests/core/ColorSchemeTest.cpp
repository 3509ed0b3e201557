/*
 * Pins the exact colours of teams, in tags and as values.
 */
#include "core/ColorScheme.h"

#include <gtest/gtest.h>

TEST(ColorScheme, TagsColourTexts)
{
    EXPECT_EQ(ColorScheme::RichTextColorTagOfTeam(0), "<color=#0000FF>");
    // Halfway to white is 127.5 of 255, cut to 127, hence 7F.
    EXPECT_EQ(ColorScheme::RichTextColorTagOfTeam(0, {1, 1, 1, 1}, 0.5f), "<color=#7F7FFF>");
    EXPECT_EQ(ColorScheme::RichTextColorTagOfTeam(-1), "<color=#BFBFBF>");
    EXPECT_EQ(ColorScheme::TeamColorBrighter(1), (Color{1, 0.4f, 0.4f, 1}));
}
