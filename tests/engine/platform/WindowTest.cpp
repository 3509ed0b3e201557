/*
 * Feeds SDL events and a virtual gamepad to a window without a display and reads the outcome from
 * the game's input. Events are pushed to SDL, Poll fetches them, and the next World::RunFrame
 * makes them visible to Input, so each check needs these steps in this order. Both tests change
 * the SDL_VIDEODRIVER variable for the process and set it again at the end.
 */
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/platform/Log.h"
#include "engine/platform/Window.h"
#include "engine/scene/World.h"
#include "engine/ui/Screen.h"

#include <SDL.h>
#include <gtest/gtest.h>

namespace
{
void Push(SDL_Event event)
{
    SDL_PushEvent(&event);
}

SDL_Event Key(SDL_Scancode place, SDL_Keycode letter)
{
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym = {place, letter, 0, 0};
    return event;
}
} // namespace

TEST(Window, ItsEventsReachTheGame)
{
    Engine::Start(InProject("content"));
    const std::string driver = SDL_getenv("SDL_VIDEODRIVER") ? SDL_getenv("SDL_VIDEODRIVER") : "";
    SDL_setenv("SDL_VIDEODRIVER", "no such display", 1);
    // Set up before the window, or the message about the missing display would go unrecorded.
    LogRecorder log;
    Window window(640, 360, false);
    EXPECT_EQ(log.texts.size(), 1u); // it says that there is no display, and goes on

    Push(Key(SDL_SCANCODE_W, SDLK_w));
    // The place is that of the 1 while the letter is an ampersand; that Alpha1 is expected shows
    // that the place decides.
    Push(Key(SDL_SCANCODE_1, SDLK_AMPERSAND)); // the key of the 1 in France
    SDL_Event event{};
    event.type = SDL_MOUSEMOTION;
    event.motion.x = 160;
    event.motion.y = 90;
    event.motion.yrel = 20;
    Push(event);
    event = {};
    event.type = SDL_FINGERDOWN;
    // SDL gives touches as shares of the window, from the top. Half of 640 is 320, and a quarter
    // down from 360 leaves 270 from the bottom. The foreign number 77 becomes finger 1.
    event.tfinger = {SDL_FINGERDOWN, 0, 0, 77, 0.5f, 0.25f, 0, 0, 1, 0};
    Push(event);
    event = {};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT;
    Push(event);
    EXPECT_TRUE(window.Poll());
    World::RunFrame(0.02f);
    EXPECT_TRUE(Input::GetKeyDown(KeyCode::W));
    EXPECT_TRUE(Input::GetKeyDown(KeyCode::Alpha1));
    ASSERT_EQ(Input::GetTouches().size(), 1u);
    EXPECT_EQ(Input::GetTouches()[0].finger, 1);
    EXPECT_EQ(Input::GetTouches()[0].position, (Vector2{320, 270}));
    // The third event is the mouse motion, after the two keys. Its position is the middle of pixel
    // 90, counted from the bottom: 269.5.
    EXPECT_EQ(Input::GetEvents()[2].position.y, 360 - 90.5f);

    EXPECT_TRUE(Input::GetKey(KeyCode::Mouse0));
    event = {};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_RIGHT;
    // Pressed in the same Poll that brings the loss of focus; this button must not stay down
    // either.
    Push(event); // still on its way
    event = {};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    Push(event);
    window.Poll();
    World::RunFrame(0.02f);
    World::RunFrame(0.02f);
    EXPECT_FALSE(Input::GetKey(KeyCode::Mouse0)) << "it would fire until the next click";
    EXPECT_FALSE(Input::GetKey(KeyCode::Mouse1));

    Screen::SetResolution(800, 450, false);
    window.Poll();
    EXPECT_EQ(Screen::size, (Vector2{800, 450}));
    Screen::SetResolution(7680, 4320, false);
    window.Poll();
    EXPECT_LE(Screen::size.x, Screen::desktop.width) << "nobody could reach the rest";
    EXPECT_LE(Screen::size.y, Screen::desktop.height);

    event = {};
    event.type = SDL_QUIT;
    Push(event);
    EXPECT_FALSE(window.Poll());
    // Input is shared by the whole process, so keys and finger are let go before another test
    // runs.
    Input::Release(KeyCode::W), Input::Release(KeyCode::Alpha1);
    Input::Inject({.kind = InputEvent::Touch, .number = 1});
    World::RunFrame(0.02f);
    SDL_setenv("SDL_VIDEODRIVER", driver.c_str(), 1);
}

TEST(Window, TriggersCountFromWhereTheyRest)
{
    struct Case
    {
        // SDL's axis runs from -32768 to 32767 and is mapped to 0 to 1: -16384 is a quarter of the
        // way up, and 0 is half.
        Sint16 place;
        float value;
    };
    Engine::Start(InProject("content"));
    const std::string driver = SDL_getenv("SDL_VIDEODRIVER") ? SDL_getenv("SDL_VIDEODRIVER") : "";
    SDL_setenv("SDL_VIDEODRIVER", "no such display", 1);
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"); // there is no window to look at
    LogRecorder log;
    Window window(640, 360, false);
    // Six axes, one button and no hat; the axis with index 5 is the game's "Joy Axis 6".
    const int number = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, 6, 1, 0);
    SDL_Joystick* const gamepad = SDL_JoystickOpen(number);
    ASSERT_TRUE(gamepad);
    for (const Case& row : {Case{-32768, 0}, {-16384, 0.25f}, {32767, 1}, {-32768, 0}, {0, 0.5f}})
    {
        SDL_JoystickSetVirtualAxis(gamepad, 5, row.place);
        window.Poll(), window.Poll();
        World::RunFrame(0.02f);
        EXPECT_NEAR(Input::GetAxisRaw("Joy Axis 6"), row.value, 0.01f) << row.place;
    }
    // The trigger was last held at 0.5, so a value of 0 afterwards comes from the unplugging.
    SDL_JoystickDetachVirtual(number);
    window.Poll(), window.Poll();
    World::RunFrame(0.02f);
    EXPECT_EQ(Input::GetAxisRaw("Joy Axis 6"), 0) << "it has been unplugged";
    SDL_JoystickClose(gamepad);
    SDL_setenv("SDL_VIDEODRIVER", driver.c_str(), 1);
}
