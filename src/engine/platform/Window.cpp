/*
 * Opens an SDL window with an OpenGL 3.3 core context, keeps it in step with what Screen, Cursor
 * and Input ask for, and shows finished pictures. The constructor first opens a tiny hidden window
 * to learn what does the drawing, then the real one with the smoothing that suits it. In each
 * round, `Poll` applies what was asked for, takes the events and writes the real size back to
 * Screen; `Show` waits for the right time and swaps.
 */
#include "engine/platform/Window.h"

#include "engine/input/Input.h"
#include "engine/platform/Log.h"
#include "engine/platform/WindowEvents.h"
#include "engine/ui/Screen.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <stdexcept>
#include <utility>

namespace
{
Resolution Read(const SDL_DisplayMode& mode)
{
    return {mode.w, mode.h, mode.refresh_rate};
}

void StartVideo()
{
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"); // fingers are no mouse here
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");        // the words that an input method offers
    if (SDL_Init(SDL_INIT_VIDEO) == 0)
        return;
    Log(LogKind::Info, "no display: pictures are drawn in memory (" + std::string(SDL_GetError()) + ")");
    // SDL looks at this variable when video starts, so the second attempt takes the driver that
    // needs no display. Only if that fails too is it an error.
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    if (SDL_Init(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(SDL_GetError());
}

// Needs a current context, since the driver itself is asked for its name. Software renderers are
// recognized by a part of that name.
bool HasCard()
{
    const std::string name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return std::ranges::none_of(
        std::array{"llvmpipe", "softpipe", "SwiftShader", "Software"},
        [&](const char* software) { return name.find(software) != std::string::npos; });
}

void ReadDisplay()
{
    SDL_DisplayMode mode;
    if (SDL_GetDesktopDisplayMode(0, &mode) == 0)
        Screen::desktop = Read(mode);
    Screen::resolutions.clear();
    for (int i = 0; i < SDL_GetNumDisplayModes(0); ++i)
        if (SDL_GetDisplayMode(0, i, &mode) == 0)
            Screen::resolutions.push_back(Read(mode));
}

/// The size may have been chosen on a larger display, and nobody reaches what lies beyond this one.
SDL_Rect FindRoom(SDL_Window* window)
{
    // The whole desktop stands in for the usable part if SDL can't tell that. The frame is then
    // taken off: a room 1040 high with a title bar of 30 leaves 1010 and begins 30 lower.
    SDL_Rect room{0, 0, Screen::desktop.width, Screen::desktop.height};
    SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room);
    SDL_PumpEvents(); // one of them tells of its frame
    int top = 0, left = 0, bottom = 0, right = 0;
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    return {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
}
} // namespace

Window::Window(int width, int height, bool isVisible)
{
    StartVideo();
    ReadDisplay();
    // SDL reads these attributes when it creates a window and its context, so they must be set
    // before `Open`.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    Open(1, 1, SDL_WINDOW_HIDDEN);
    Screen::hasCard = context && HasCard();
    const unsigned flags =
        SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (isVisible ? 0 : SDL_WINDOW_HIDDEN);
    // Four samples are tried first, then none. The number of samples is fixed once a window
    // exists, so each attempt closes the last window, at first the hidden one, and opens another.
    for (const int samples : {4, 0})
        if (!samples || Screen::hasCard) // smooth edges take a card no time, but a processor the most of it
        {
            Close();
            SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
            SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
            Open(width, height, flags);
            if (context)
                break;
        }
    if (!context)
        throw std::runtime_error(SDL_GetError());
    if (isVisible)
        SDL_SetWindowMinimumSize(window, Screen::leastWidth, Screen::leastHeight);
    // Only now, because it keeps the pointer to the window, and the loop above may have replaced
    // that several times.
    events = std::make_unique<WindowEvents>(window);
    ReadSize();
}

Window::~Window()
{
    // Its destructor closes joysticks, which has to happen while SDL still runs.
    events.reset();
    Close();
    SDL_Quit();
}

void Window::Open(int width, int height, unsigned flags)
{
    window = SDL_CreateWindow("Brackmoor", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              flags | SDL_WINDOW_OPENGL);
    context = window ? SDL_GL_CreateContext(window) : nullptr;
}

void Window::Close()
{
    SDL_GL_DeleteContext(context);
    if (window)
        SDL_DestroyWindow(window);
}

bool Window::Poll()
{
    // `size` is what `ReadSize` last found, so a difference means that somebody has asked for
    // another one since. This has to come before `ReadSize`, which overwrites the wish.
    if (Screen::size != size || Screen::isFullScreen != isFullScreen)
        Resize();
    ApplyCursor();
    const bool isOpen = events->Poll();
    ReadSize();
    return isOpen;
}

void Window::Resize()
{
    const int width = static_cast<int>(Screen::size.x), height = static_cast<int>(Screen::size.y);
    isFullScreen = Screen::isFullScreen;
    // Only a size other than the desktop's needs another display mode. The zeros in it leave the
    // format and the refresh rate to SDL.
    if (isFullScreen && (width != Screen::desktop.width || height != Screen::desktop.height))
    {
        const SDL_DisplayMode wanted{
            .format = 0, .w = width, .h = height, .refresh_rate = 0, .driverdata = nullptr};
        SDL_SetWindowDisplayMode(window, &wanted);
        SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN);
    }
    else
        SDL_SetWindowFullscreen(window, isFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    if (isFullScreen)
        return;
    const SDL_Rect room = FindRoom(window);
    // In a room of 1920 by 1010, a wish for 1600 by 1200 leaves 320 and 0 free: the window becomes
    // 1600 by 1010 and begins 160 from the room's left edge.
    const int right = std::max(room.w - width, 0), below = std::max(room.h - height, 0); // what stays free
    SDL_SetWindowSize(window, room.w - right, room.h - below);
    SDL_SetWindowPosition(window, room.x + right / 2, room.y + below / 2);
}

/// The display or the player may have decided otherwise.
void Window::ReadSize()
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    // Both get the same value, or the next `Poll` would resize for no reason. At least 1 also
    // keeps divisions by the size finite, as in `WindowEvents::PlaceTyping`.
    size = Screen::size = {static_cast<float>(std::max(width, 1)), // minimized ones may have none
                           static_cast<float>(std::max(height, 1))};
}

void Window::ApplyCursor()
{
    const auto isLocked = static_cast<SDL_bool>(Cursor::isLocked);
    if (SDL_GetRelativeMouseMode() != isLocked)
        SDL_SetRelativeMouseMode(isLocked);
    SDL_ShowCursor(Cursor::isVisible);
    // `isTyping` begins as true, so the first call stops text input, which SDL may have started by
    // itself, unless somebody is typing already.
    if (std::exchange(isTyping, Input::isTyping) != Input::isTyping) // else input methods swallow the keys
        Input::isTyping ? SDL_StartTextInput() : SDL_StopTextInput();
    if (isTyping)
        events->PlaceTyping(Input::typingPlace);
}

void Window::Show()
{
    const int wanted = Screen::verticalSync && !Screen::isHurried;
    // The interval begins at -1, which is never wanted, so the first picture always sets it.
    if (std::exchange(interval, wanted) != wanted)
        SDL_GL_SetSwapInterval(wanted);
    if (Screen::frameRate > 0 && !Screen::isHurried)
    {
        const auto now = [] {
            return static_cast<double>(SDL_GetPerformanceCounter()) /
                   static_cast<double>(SDL_GetPerformanceFrequency());
        };
        if (nextShow > now())
            SDL_Delay(static_cast<unsigned>((nextShow - now()) * 1000));
        // Counts on from the planned time rather than from now, so that waits cut to whole
        // milliseconds don't add up. After a long picture at most 0.02 seconds are made up for: at
        // 50 pictures a second, a plan for 10.00 that is reached at 10.50 gives 10.48 + 0.02 =
        // 10.50.
        nextShow = std::max(nextShow, now() - 0.02) + 1.0 / Screen::frameRate;
    }
    SDL_GL_SwapWindow(window);
    // Drawing may have ended in another framebuffer; the clearing is meant for the window's own.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glClear(GL_COLOR_BUFFER_BIT); // for frames without a camera
}
