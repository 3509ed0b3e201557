/*
 * Opens the page for battles and gives the screen an upright, a nearly square and a very wide
 * shape, to see that the background leaves no edge bare.
 */
#include "support/Hands.h"
#include "support/Program.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "menus/PlayPanel.h"

#include <gtest/gtest.h>

TEST(PlayPanel, CoversEveryScreenWithTheMapsPicture)
{
    const Program program;
    KeyHands().Press("Home page/Safe/Battle");
    for (const Vector2& size : {Vector2{720, 1280}, {800, 600}, {2400, 1080}})
    {
        Screen::size = size;
        Canvas::ArrangeAll();
        Engine::Run(0.1f);
        // Arranged again, so that the bounds include whatever the frames have changed.
        Canvas::ArrangeAll();
        const Rect picture = RectOf(*PlayPanel::ins->bgImage).GetBounds();
        EXPECT_TRUE(picture.Contains({1, 1}) && picture.Contains(size - Vector2{1, 1})) << size.x;
    }
    // The size is shared by all tests.
    Screen::size = {1280, 720};
}
