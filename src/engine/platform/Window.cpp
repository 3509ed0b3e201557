#include "engine/platform/Window.h"

#include <SDL.h>

#include <stdexcept>

Window::Window(int width, int height, bool isVisible)
{
    if (SDL_Init(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(SDL_GetError());
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    window = SDL_CreateWindow("Brackmoor", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              SDL_WINDOW_OPENGL | (isVisible ? 0 : SDL_WINDOW_HIDDEN));
    context = window ? SDL_GL_CreateContext(window) : nullptr;
    if (!context)
        throw std::runtime_error(SDL_GetError());
}

Window::~Window()
{
    SDL_GL_DeleteContext(context);
    SDL_DestroyWindow(window);
    SDL_Quit();
}

void Window::Show()
{
    SDL_GL_SwapWindow(window);
}

bool Window::IsClosed()
{
    SDL_PumpEvents();
    return SDL_HasEvent(SDL_QUIT);
}
