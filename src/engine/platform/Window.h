#pragma once

struct SDL_Window;

/// A window with an OpenGL context. With SDL_VIDEODRIVER=offscreen it needs no display.
class Window
{
public:
    Window(int width, int height, bool isVisible);
    ~Window();
    Window(const Window&) = delete;

    void Show();     // what has been drawn
    bool IsClosed(); // by the player

private:
    SDL_Window* window;
    void* context = nullptr;
};
