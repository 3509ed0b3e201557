#pragma once

#include "engine/input/InputEvent.h"
#include "engine/math/Rect.h"

#include <map>
#include <vector>

union SDL_Event;
struct SDL_Window;
struct _SDL_Joystick;

/// Turns what the operating system reports about a window into what Input understands.
class WindowEvents
{
public:
    explicit WindowEvents(SDL_Window* window);
    ~WindowEvents();
    WindowEvents(const WindowEvents&) = delete;

    bool Poll(); // false: the window has been closed
    void PlaceTyping(const Rect& place);

private:
    void Take(const SDL_Event& event);
    void TakeFinger(const SDL_Event& event);
    void TakeStick(const SDL_Event& event);
    void TakeAxis(int joystick, int axis, int place);
    void TakeHat(int directions);
    void ListJoysticks();
    Vector2 ToPixels(float x, float y) const; // of the window's units, from its upper left corner

    SDL_Window* window;
    std::map<int, _SDL_Joystick*> joysticks; // by number
    std::vector<long> fingers;               // that are down; numbered by their places
    int hat = 0;
    bool isClosed = false;
};
