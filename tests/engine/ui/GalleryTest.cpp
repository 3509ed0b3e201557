/*
 * Tours a gallery of widgets off screen and checks both the state this leaves them in and the
 * picture they give, then counts the batches that two battle screens need. The tour runs twice
 * with an emptied world between, so state that outlives World::Clear shows up as a difference.
 * Both tests first start the engine on the project's content.
 */
#include "support/Gallery.h"
#include "support/OffScreen.h"
#include "support/Project.h"
#include "support/Screens.h"

#include "engine/Engine.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"

#include <gtest/gtest.h>

TEST(Gallery, EveryWidgetWorksWithMouseAndFingers)
{
    Engine::Start(InProject("content"));
    // Screen and gallery live only as long as one visit, so the second builds them anew; the
    // picture is read before they go.
    const auto visit = [] {
        OffScreen screen(1280, 720);
        Gallery gallery;
        gallery.Tour();
        EXPECT_FALSE(gallery.Find("Left/Reload").GetComponent<Toggle>().IsOn());
        EXPECT_TRUE(gallery.Find("Left/Difficulty/Hard").GetComponent<Toggle>().IsOn());
        EXPECT_FALSE(gallery.Find("Left/Difficulty/Easy").GetComponent<Toggle>().IsOn());
        EXPECT_NEAR(gallery.Find("Left/Volume").GetComponent<Slider>().GetValue(), 0.72f, 0.01f);
        EXPECT_EQ(gallery.Find("Left/Soldiers").GetComponent<Slider>().GetValue(), 8);
        EXPECT_EQ(gallery.Find("Left/Search").GetComponent<InputField>().GetText(), "港口 7");
        EXPECT_EQ(gallery.Find("Left/Story").GetComponent<InputField>().GetText(),
                  "港口 7\n两队士兵争夺一座岛上的港口，天亮之前必须守住。");
        EXPECT_LT(gallery.Find("Right/Maps").GetComponent<ScrollRect>().GetNormalizedPosition().y, 0.9f);
        EXPECT_EQ(gallery.Find("Right/Weapon").GetComponent<Dropdown>().GetValue(), 1); // it is still open

        DrawList list;
        DrawCanvases(list);
        screen.Draw(list);
        return screen.Read();
    };
    const std::vector<unsigned char> first = visit();
    World::Clear();
    EXPECT_TRUE(visit() == first); // to the last pixel
    World::Clear();
}

TEST(Gallery, TheScreensOfABattleTakeFewDrawCalls)
{
    Engine::Start(InProject("content"));
    for (GameObject& (*open)() : {OpenBattleScreen, OpenDeploymentScreen})
    {
        open();
        Canvas::ArrangeAll();
        DrawList list;
        DrawCanvases(list);
        EXPECT_EQ(list.batches.size(), 1u);
        // One batch would also do for a nearly empty screen; the number of vertices shows that
        // there is something on it.
        EXPECT_GT(list.vertices.size(), 400u);
        World::Clear();
    }
}
