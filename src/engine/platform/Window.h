#pragma once

#include "engine/math/Vector2.h"

#include <memory>

class WindowEvents;
struct SDL_Window;

/// A window with an OpenGL context. Where there is no display it is an image in memory. How it shall be
/// stands in Screen and Cursor.
class Window
{
public:
    Window(int width, int height, bool isVisible);
    ~Window();
    Window(const Window&) = delete;

    bool Poll(); // hands the player's doings to Input; false: the window has been closed
    void Show(); // what has been drawn, when its time has come

private:
    void Open(int width, int height, unsigned flags);
    void Close();
    void Resize();
    void ReadSize();
    void ApplyCursor();

    SDL_Window* window = nullptr;
    void* context = nullptr;
    std::unique_ptr<WindowEvents> events;
    Vector2 size; // pixels
    bool isFullScreen = false, isTyping = true;
    int interval = -1;   // pictures of the display to each of ours
    double nextShow = 0; // seconds
};
