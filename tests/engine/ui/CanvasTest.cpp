/*
 * Checks the canvas from layout to drawing: where rectangles end up, how fades and tweens run,
 * where texts break, how the glyph atlas refills, and which icon shapes are refused. The tests
 * open a piece of JSON on a canvas of 1000 by 500, change it, run frames of a tenth of a second
 * and read back bounds, values or the draw list. Several of them go through a table of cases and
 * clear the world after each row, so that one row's objects don't reach the next.
 */
#include "support/CanvasTest.h"

#include "engine/files/ContentError.h"
#include "engine/math/Color.h"
#include "engine/platform/Log.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/Tween.h"
#include "engine/ui/drawing/Atlas.h"
#include "engine/ui/drawing/DrawList.h"
#include "engine/ui/drawing/Sprite.h"
#include "engine/ui/drawing/TextBlock.h"

#include <gtest/gtest.h>

TEST_F(CanvasTest, RectanglesHangOnTheirAnchors)
{
    struct Case
    {
        const char* rectangle;
        void (*change)(RectTransform&);
        const char* bounds; // x, y, width, height
    };
    const auto nothing = [](RectTransform&) {};
    // Bounds count from the lower left corner. At the top right, 1000 - 15 - 100 gives 885 and 500
    // - 20 - 50 gives 430. With stretched anchors the size is added to the anchored area, so -20
    // leaves 980 of the width. Without anchors a rectangle sits in the middle, and scale and
    // rotation work about its centre: 100 by 50 at double size starts at 400, 200.
    for (const Case& row : {
             Case{R"("anchor":"BL","pivot":"BL","position":[15,20],"size":[100,50])", nothing,
                  "15 20 100 50 "},
             Case{R"("anchor":"TR","pivot":"TR","position":[-15,-20],"size":[100,50])", nothing,
                  "885 430 100 50 "},
             Case{R"("anchor":"fill","size":[-20,-10])", nothing, "10 5 980 490 "},
             Case{R"("anchor":[0,0,0.25,1],"size":[0,0])", nothing, "0 0 250 500 "},
             Case{R"("size":[100,50],"scale":[2,2,2])", nothing, "400 200 200 100 "},
             Case{R"("size":[100,50],"rotation":[0,0,90])", nothing, "475 200 50 100 "},
             Case{R"("size":[100,50])",
                  [](RectTransform& r) {
                      // Moves only the upper right corner, to 250, 125 from the centre at 500,
                      // 250. The lower left one stays at 450, 225, which leaves 300 by 150.
                      r.SetOffsetMax({250, 125});
                  },
                  "450 225 300 150 "},
             Case{R"("anchor":"fill","size":[0,0])", [](RectTransform& r) { r.SetSize(0, 300); },
                  "350 0 300 500 "},
             Case{R"("size":[10,10])",
                  [](RectTransform& r) {
                      // This position is in the canvas and not relative to the anchor: the centre
                      // goes to 70, 80 and the corner to 65, 75.
                      r.SetPosition({70, 80, 0});
                  },
                  "65 75 10 10 "},
             Case{R"("size":[10,10])",
                  [](RectTransform& r) {
                      // The offset from the anchor is kept, so the rectangle moves along with it
                      // and its centre ends up in the canvas's corner.
                      r.SetAnchors({0, 0}, {0, 0});
                  },
                  "-5 -5 10 10 "},
         })
    {
        // A row holds only the inside of the object; the braces and the name are added here.
        Open("{\"name\":\"Rect\"," + std::string(row.rectangle) + "}");
        row.change(Find("Rect"));
        EXPECT_EQ(Where("Rect"), row.bounds) << row.rectangle;
        World::Clear();
    }
}

TEST_F(CanvasTest, WhatIsNoRectangleShowsNothing)
{
    const LogRecorder log;
    GameObject& plain = GameObject::Create("Crate");
    // An object created in code has a plain Transform, and the image reports that in the log
    // during the next frame instead of being drawn.
    plain.AddComponent<Image>();
    World::RunFrame(0.02f);
    EXPECT_NE(log.texts.at(0).find("Crate needs a RectTransform"), std::string::npos) << log.texts.at(0);
    DestroyNow(plain);
}

TEST_F(CanvasTest, FadesMultiplyTheColourAndFollowTheirClock)
{
    struct Case
    {
        const char* when;
        void (*begin)(Image&);
        float alphas[3]; // after 0.1, 0.5 and 1.1 seconds
    };
    // A fade to 0 over 1 second has 0.9 left after 0.1. In the row with a replacement, the first
    // fade takes no time and jumps to 0, and the second then climbs to 1 in half a second,
    // reaching 0.1 / 0.5 = 0.2 at the first look. A hidden image doesn't wait for its 9 seconds.
    for (const Case& row : {
             Case{"over game time", [](Image& i) { i.CrossFadeAlpha(0, 1, false); }, {0.9f, 0.5f, 0}},
             Case{"while the game is paused",
                  [](Image& i) { Time::scale = 0, i.CrossFadeAlpha(0, 1, false); },
                  {1, 1, 1}},
             Case{"paused, over real time",
                  [](Image& i) { Time::scale = 0, i.CrossFadeAlpha(0, 1, true); },
                  {0.9f, 0.5f, 0}},
             Case{"a new one replaces it",
                  [](Image& i) { i.CrossFadeAlpha(0, 0, false), i.CrossFadeAlpha(1, 0.5f, false); },
                  {0.2f, 1, 1}},
             Case{"only its colours",
                  [](Image& i) {
                      // The last argument leaves the alpha out, so it stays 1 although the target
                      // colour has 0.
                      i.CrossFadeColor({0, 0, 0, 0}, 1, false, false);
                  },
                  {1, 1, 1}},
             Case{"hidden, it jumps",
                  [](Image& i) { i.GetGameObject().SetActive(false), i.CrossFadeAlpha(0, 9, false); },
                  {0, 0, 0}},
         })
    {
        Open(R"({"name":"Image","components":{"Image":{"color":"#FF000080"}}})");
        Image& image = Get<Image>("Image");
        row.begin(image);
        int frames = 0;
        for (const int until : {1, 5, 11})
        {
            Run(until - frames);
            // Dividing by 5 turns 1, 5 and 11 into the indices 0, 1 and 2.
            EXPECT_NEAR(image.GetFade().a, row.alphas[until / 5], 0.01f) << row.when << " after " << until;
            frames = until;
        }
        // The fade is kept apart from the image's own colour, which must come through unchanged.
        EXPECT_EQ(ToText(image.color), "#FF000080");
        // Some rows stop the game's clock; left at 0, it would freeze the fades of the rows after
        // them.
        Time::scale = 1;
        World::Clear();
    }
}

TEST_F(CanvasTest, TextsBreakWhereReadersExpectIt)
{
    struct Case
    {
        const char* text;
        float width;
        const char* lines; // with | where one ends
    };
    // Three Chinese characters fit into a width of 50 and a fourth doesn't. In the second row the
    // comma would be the fourth, so the character before it moves down with it. A tag that isn't
    // known stays in the text as it is.
    for (const Case& row : {
             Case{"我们不会后退", 50, "我们不|会后退"},
             Case{"我们不，会后退", 50, "我们|不，会|后退"}, // a comma never begins a line
             Case{"two words", 50, "two |words"},
             Case{"one\ntwo", 200, "one\n|two"},
             Case{"<color=red>红</color>队 <b>X</b>", 200, "<color=red>红</color>队 <b>X</b>"},
             Case{"1 < 2 <unknown>", 200, "1 < 2 <unknown>"},
         })
    {
        const TextBlock block = BreakText(row.text, {{16, false, false}, 20, true}, row.width);
        std::string marked = row.text;
        // Goes from the last line to the second, because an inserted mark shifts the bytes after
        // it and would spoil the offsets of later lines. The first line needs no mark.
        for (std::size_t i = block.lines.size() - 1; i > 0; --i)
            marked.insert(block.lines[i].byte, "|");
        EXPECT_EQ(marked, row.lines);
    }
}

TEST_F(CanvasTest, AFullAtlasBeginsAnewUnseen)
{
    Open(
        R"({"use":"text","name":"Text","size":[900,400],"components":{"Text":{"fontSize":100,"wrap":true}}})");
    Text& text = Get<Text>("Text");
    const int generation = Atlas::generation;
    // 25 rounds of 40 new characters make 1000 different large glyphs, more than the atlas holds
    // at once, so it has to start over somewhere on the way.
    for (int page = 0; page < 25; ++page)
    {
        text.text.clear();
        for (int i = 0; i < 40; ++i) // Chinese characters, each once
        {
            const int character = 0x4E00 + page * 40 + i;
            // Encodes the character as three bytes of UTF-8: 0x4E00 becomes E4 B8 80. The
            // characters used here all lie in the range that takes three bytes.
            text.text +=
                {static_cast<char>(0xE0 | character >> 12), static_cast<char>(0x80 | (character >> 6 & 63)),
                 static_cast<char>(0x80 | (character & 63))};
        }
        Run(1);
        DrawList list;
        DrawCanvases(list);
        // Four vertices for each character: none may be missing, even in the frame in which the
        // atlas begins anew. A quad with the same u at corners 0 and 2 would have no width in the
        // atlas.
        ASSERT_EQ(list.vertices.size(), 40u * 4);
        for (std::size_t i = 0; i < list.vertices.size(); i += 4)
            ASSERT_NE(list.vertices[i].u, list.vertices[i + 2].u) << page;
    }
    EXPECT_GT(Atlas::generation, generation);
}

TEST_F(CanvasTest, ScreensOpenAndCloseSoftly)
{
    Open(R"({"name":"Menu","anchor":"fill","size":[0,0],"components":{"Image":{}}})");
    Canvas& canvas = root->GetComponent<Canvas>();
    canvas.opens = true;
    const auto getOpacity = [] {
        DrawList list;
        DrawCanvases(list);
        // An empty list counts as 0, so a canvas that isn't drawn and one drawn fully transparent
        // look the same here.
        return list.vertices.empty() ? 0 : list.vertices[0].color[3];
    };
    Run(1);
    canvas.SetEnabled(false);
    EXPECT_EQ(getOpacity(), 255);
    EXPECT_FALSE(Pointers::FindAt({100, 100})); // it is closed, and only fades
    Run(2);
    EXPECT_EQ(getOpacity(), 0);
    // Switched on and off again without a frame between them, so there is nothing on the screen
    // that could fade out.
    canvas.SetEnabled(true);
    canvas.SetEnabled(false);
    EXPECT_EQ(getOpacity(), 0) << "nobody has seen it";
    canvas.SetEnabled(true);
    Run(1);
    EXPECT_NEAR(getOpacity(), 245, 5);
    Run(1);
    EXPECT_EQ(getOpacity(), 255);
    EXPECT_EQ(Where("Menu"), "0 0 1000 500 ");
}

TEST_F(CanvasTest, TweensLeadToTheirTargets)
{
    Open(
        R"({"name":"Bar","components":{"Image":{"fillAmount":0}}},{"name":"Other","components":{"Image":{}}})");
    Image &bar = Get<Image>("Bar"), &other = Get<Image>("Other");
    Tween::Lead(bar, bar.fillAmount, 1, {.seconds = 1});
    Run(5);
    // Halfway through the second the value is 1 - 0.5³ = 0.875, well past the middle.
    EXPECT_NEAR(bar.fillAmount, 0.875f, 0.01f); // fast at first
    // A second tween on the same value replaces the first. After 4 frames, 0.4 of its 0.5 seconds
    // of delay have passed and nothing has moved; 12 more make 1.6 seconds, past the 1.5 it needs
    // in all.
    Tween::Lead(bar, bar.fillAmount, 0, {.seconds = 1, .delay = 0.5f});
    Run(4);
    EXPECT_NEAR(bar.fillAmount, 0.875f, 0.01f); // the new one has taken over, and waits
    Run(12);
    EXPECT_EQ(bar.fillAmount, 0);

    int calls = 0;
    // At 0.3 seconds it would be over after 3 frames if it didn't loop. Destroying its owner ends
    // it, which must happen before calls goes out of scope, as the function refers to it.
    Tween::Run(other, {.seconds = 0.3f, .loops = true}, [&](float) { ++calls; });
    Run(10);
    EXPECT_EQ(calls, 10);
    DestroyNow(other.GetGameObject());
    Run(3);
    EXPECT_EQ(calls, 10);
}

TEST_F(CanvasTest, LayoutsFollowTheirContent)
{
    struct Case
    {
        const char* group;
        const char* first;
        const char* second;
        const char* whole;
    };
    // The inactive child between the two must take neither room nor spacing. B asks for spare
    // width through the 1, but not for height.
    const std::string children =
        R"({"name":"A","size":[100,20]},{"name":"Off","active":false},{"name":"B","size":[50,40],"components":{"LayoutElement":{"flexible":[1,-1]}}})";
    // The group covers 200 to 300 in height. In the first row B gets what A and the spacing leave,
    // 400 - 100 - 10 = 290. In the second the group shrinks to its content, 5 + 100 + 10 + 50 =
    // 165 by 7 + 40 = 47, so B has nothing to grow into. In the grid, two cells of 300 don't fit
    // side by side into 400, and the second goes below.
    for (
        const Case& row : {
            Case{R"("HorizontalLayout":{"spacing":10,"align":"L"})", "0 240 100 20 ", "110 230 290 40 ",
                 "0 200 400 100 "},
            Case{
                R"("HorizontalLayout":{"spacing":10,"fitWidth":true,"fitHeight":true,"padding":{"left":5,"top":7}})",
                "5 273 100 20 ", "115 253 50 40 ", "0 253 165 47 "},
            Case{R"("VerticalLayout":{"stretch":true})", "0 280 400 20 ", "0 240 400 40 ", "0 200 400 100 "},
            Case{R"("VerticalLayout":{"align":"BR"})", "300 240 100 20 ", "350 200 50 40 ", "0 200 400 100 "},
            Case{R"("GridLayout":{"cell":[300,30],"spacing":[10,10]})", "0 270 300 30 ", "0 230 300 30 ",
                 "0 200 400 100 "},
        })
    {
        Open(
            R"({"name":"Group","anchor":"TL","pivot":"TL","position":[0,-200],"size":[400,100],"components":{)" +
            std::string(row.group) + R"(},"children":[)" + children + "]}");
        EXPECT_EQ(Where("Group/A"), row.first) << row.group;
        EXPECT_EQ(Where("Group/B"), row.second) << row.group;
        EXPECT_EQ(Where("Group"), row.whole) << row.group;
        World::Clear();
    }
}

TEST_F(CanvasTest, ShapesThatCannotBeDrawnAreRefused)
{
    // In turn: no points, only two points, a coordinate far too large, an arc with too few
    // numbers, and a good polygon in an icon without width. The last text closes the list of
    // shapes itself and adds the size beside it.
    for (const char* shapes :
         {R"([{"poly": []}])", R"([{"poly": [0, 0, 9, 9]}])", R"([{"poly": [0, 0, 1e9, 0, 0, 9]}])",
          R"([{"arc": [9, 9], "w": 1}])", R"([{"poly": [0, 0, 9, 0, 0, 9]}], "size": [0, 8])"})
        EXPECT_THROW(Sprite::LoadShapes(std::string(R"({"icons": {"bad": {"shapes": )") + shapes + "}}}",
                                        "bad.json", "bad"),
                     ContentError)
            << shapes;
}
