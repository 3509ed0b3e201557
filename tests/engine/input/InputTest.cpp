/*
 * Feeds made-up events into the engine's input and checks what a game would see in the frames that
 * follow. Press, Release and Inject only queue an event, and World::RunFrame lets it take effect,
 * at times spreading queued events over several frames. Keys, sticks, touches and the cursor are
 * shared by the whole process, so each test has to release what it holds, and the fixture then
 * runs two more frames.
 */
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
class InputTest : public testing::Test
{
protected:
    static void SetUpTestSuite() { Engine::Start(InProject("content")); }
    // Events queued at the end of a test need one frame to take effect and another for the "just
    // released" state to pass, or the next test would see them.
    void TearDown() override { Frame(), Frame(); }

    static void Frame() { World::RunFrame(0.02f); }
    static void Touch(int finger, float x, bool isDown)
    {
        Input::Inject({.kind = InputEvent::Touch, .number = finger, .isDown = isDown, .position = {x, 0}});
    }
    // Writes each touch as finger, state and whole units moved sideways. "2--20 " is finger 2,
    // ended, moved by -20.
    static std::string DescribeTouches()
    {
        std::string text;
        for (const Input::Touch& touch : Input::GetTouches())
            text += std::to_string(touch.finger) +
                    (touch.hasBegun   ? "+"
                     : touch.hasEnded ? "-"
                                      : "=") +
                    std::to_string(static_cast<int>(touch.moved.x)) + " ";
        return text;
    }
};
} // namespace

TEST_F(InputTest, TheShortestTapIsSeenForAFrame)
{
    // Two whole taps arrive before a single frame. Each change gets a frame of its own, so four
    // frames show down, up, down, up and the fifth shows nothing.
    Input::Press(KeyCode::Space), Input::Release(KeyCode::Space), Input::Press(KeyCode::Space),
        Input::Release(KeyCode::Space);
    std::string seen;
    for (int i = 0; i < 5; ++i)
    {
        Frame();
        seen += Input::GetKeyDown(KeyCode::Space) ? "down" : Input::GetKeyUp(KeyCode::Space) ? "up" : "";
        seen += Input::GetKey(KeyCode::Space) ? "! " : ". ";
    }
    EXPECT_EQ(seen, "down! up. down! up. . ");
}

TEST_F(InputTest, TheViewFollowsTheMouseHoweverFastOneClicks)
{
    for (const bool turnsView : {true, false})
    {
        Cursor::isLocked = turnsView;
        Input::Press(KeyCode::Mouse0), Input::Release(KeyCode::Mouse0);
        Input::Inject({.kind = InputEvent::Mouse, .moved = {20, 0}});
        Frame();
        // With the cursor locked the movement counts at once, 20 units giving 1, which equals
        // true. With a free cursor it has to wait behind the click still being played out, so the
        // axis is 0.
        EXPECT_EQ(Input::GetAxisRaw("Mouse X"), turnsView) << "or he'd click where it goes";
        // Lets the release and the delayed movement through before the next round.
        Frame();
    }
}

TEST_F(InputTest, AxesTellWhatMovedInThisFrame)
{
    // Movements within a frame add up: 30 + 10 = 40 units become 2 on Mouse X, and -10 becomes
    // -0.5 on Mouse Y.
    Input::Inject({.kind = InputEvent::Mouse, .position = {50, 60}, .moved = {30, -10}});
    Input::Inject({.kind = InputEvent::Mouse, .position = {60, 60}, .moved = {10, 0}});
    Input::Inject({.kind = InputEvent::Wheel, .moved = {0, -2}});
    Input::Inject({.kind = InputEvent::Stick, .number = 1, .value = 0.5f});
    Input::Inject({.kind = InputEvent::Stick, .number = 6, .value = -1});
    Input::Inject({.kind = InputEvent::StickButton, .number = 19, .isDown = true});
    Input::Press(KeyCode::A);
    Frame();
    // The first number is expected in the frame of the events, the second one frame later. Mouse
    // and wheel fall back to 0, while held sticks, buttons and keys keep their value. Stick 1
    // answers to Vertical, and stick 6 to "Joy Axis 7".
    const std::vector<std::pair<const char*, std::pair<float, float>>> axes = {
        {"Mouse X", {2, 0}},        {"Mouse Y", {-0.5f, 0}},        {"Mouse ScrollWheel", {-2, 0}},
        {"Horizontal Joy", {0, 0}}, {"Vertical Joy", {0.5f, 0.5f}}, {"Joy Axis 3", {0, 0}},
        {"Joy Axis 7", {-1, -1}},   {"Joy Button 0", {0, 0}},       {"Joy Button 19", {1, 1}},
        {"Horizontal", {-1, -1}},   {"Vertical", {0.5f, 0.5f}},
    };
    for (const auto& [name, values] : axes)
        EXPECT_EQ(Input::GetAxisRaw(name), values.first) << name;
    Frame();
    for (const auto& [name, values] : axes)
        EXPECT_EQ(Input::GetAxisRaw(name), values.second) << name << " a frame later";
    for (const char* name : {"Mouse Z", "Joy Axis 8", "Joy Button 20", ""})
        EXPECT_THROW(Input::GetAxisRaw(name), std::exception) << name;

    // Events without a value or isDown put the sticks at 0 and let the button go.
    Input::Release(KeyCode::A);
    Input::Inject({.kind = InputEvent::Stick, .number = 1});
    Input::Inject({.kind = InputEvent::Stick, .number = 6});
    Input::Inject({.kind = InputEvent::StickButton, .number = 19});
}

TEST_F(InputTest, KeysSetInSoftlyForWhoeverLikesIt)
{
    struct Case
    {
        KeyCode pressed, released;
        int frames; // of 0.02 seconds
        float value;
    };
    // The rows build on each other. Five frames are 0.1 seconds and reach 0.3, so the axis gains
    // 0.06 a frame until it stops at 1. Turning round starts again from 0, which gives -0.06 and
    // not 0.94.
    for (const Case& row : {Case{KeyCode::D, KeyCode::None, 5, 0.3f},
                            {KeyCode::None, KeyCode::None, 20, 1},
                            {KeyCode::A, KeyCode::D, 1, -0.06f},
                            {KeyCode::None, KeyCode::A, 1, 0}})
    {
        Input::Press(row.pressed), Input::Release(row.released);
        for (int i = 0; i < row.frames; ++i)
            Frame();
        EXPECT_NEAR(Input::GetAxis("Horizontal"), row.value, 1e-4f) << row.frames;
    }
}

TEST_F(InputTest, FingersKeepTheirNumbersAndTheFirstIsAMouse)
{
    Touch(1, 10, true), Touch(2, 100, true);
    Frame();
    EXPECT_EQ(DescribeTouches(), "1+0 2+0 ");
    EXPECT_TRUE(Input::GetMouseButtonDown(0));
    // Finger 2 moves twice and lifts within one frame, and its steps are summed: 80 - 100 = -20.
    Touch(1, 15, true), Touch(2, 90, true), Touch(2, 80, true), Touch(2, 80, false);
    Frame();
    EXPECT_EQ(DescribeTouches(), "1=5 2--20 ");
    EXPECT_EQ(Input::mousePosition.x, 15);
    // One finger can't end, begin and end in a single frame, so this takes three. The new tap
    // counts its movement from 30, so it shows 0 and not 15.
    Touch(1, 15, false), Touch(1, 30, true), Touch(1, 30, false); // a quick second tap
    std::string seen;
    for (int i = 0; i < 4; ++i)
        Frame(), seen += DescribeTouches();
    EXPECT_EQ(seen, "1-0 1+0 1-0 ");
    EXPECT_FALSE(Input::GetMouseButton(0));
}

TEST_F(InputTest, StoredKeyNumbersHold)
{
    const std::vector<KeyCode>& keys = Input::GetKeyCodes();
    EXPECT_TRUE(std::ranges::is_sorted(keys));
    EXPECT_EQ(keys.front(), KeyCode::None);
    EXPECT_EQ(static_cast<int>(KeyCode::Escape), 27);
    // The digit keys have the ASCII codes of their characters, 48 to 57, without a gap.
    for (int digit = 0; digit < 10; ++digit)
        EXPECT_EQ(static_cast<int>(KeyCode::Alpha0) + digit, 48 + digit);
}
