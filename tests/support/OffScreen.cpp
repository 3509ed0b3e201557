#include "support/OffScreen.h"

#include "engine/files/Json.h"
#include "engine/math/Color.h"
#include "engine/scene/Blueprints.h"
#include "engine/scene/Content.h"
#include "engine/scene/Register.h"
#include "engine/ui/Register.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Texture.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <png.h>

#include <fstream>
#include <sstream>

OffScreen::OffScreen(int width, int height) : width(width), height(height)
{
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    if (SDL_Init(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(SDL_GetError());
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    window = SDL_CreateWindow("", 0, 0, width, height, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    context = SDL_GL_CreateContext(window);
    if (!context)
        throw std::runtime_error(SDL_GetError());
    Screen::size = {static_cast<float>(width), static_cast<float>(height)};

    glGenFramebuffers(1, &target);
    glGenRenderbuffers(1, &color);
    glBindRenderbuffer(GL_RENDERBUFFER, color);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGB8, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color);
    glViewport(0, 0, width, height);
    painter = new CanvasPainter;
}

OffScreen::~OffScreen()
{
    delete painter;
    SDL_GL_DeleteContext(context);
    SDL_DestroyWindow(window);
    SDL_Quit();
}

void OffScreen::Draw(const DrawList& list)
{
    glClearColor(0.08f, 0.12f, 0.17f, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    painter->Paint(list);
    glFinish();
}

void OffScreen::Save(const std::string& file) const
{
    std::vector<unsigned char> pixels(static_cast<std::size_t>(width) * height * 3);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGB, GL_UNSIGNED_BYTE, pixels.data());
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = PNG_FORMAT_RGB;
    png_image_write_to_file(&image, file.c_str(), 0, pixels.data(), -width * 3,
                            nullptr); // the lowest row is first
}

std::string ReadFile(const std::string& file)
{
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

void LoadInterface(const std::string& folder)
{
    RegisterSceneClasses();
    RegisterCanvasClasses();
    const Json colors = ParseJson(ReadFile(folder + "/content/ui/colors.json"));
    for (const auto& [name, value] : colors.items())
        if (Color color; FindColor(value.get<std::string>(), color))
            NameColor(name, color);
    for (const std::string kind : {"icons", "shapes"})
        Sprite::LoadShapes(ReadFile(folder + "/content/ui/" + kind + ".json"), kind + ".json", kind);
    for (const std::string name : {"map", "13-coast", "13-assault"})
        if (std::ifstream(folder + "/tools/backgrounds/" + name + ".png"))
            Content::Add("pictures/" + name, Texture::Load(folder + "/tools/backgrounds/" + name + ".png"));
    for (const std::string file : {"parts", "hud-parts"})
    {
        const Json parts = ParseJson(ReadFile(folder + "/content/ui/" + file + ".json"));
        for (const auto& [name, part] : parts.items())
            Blueprints::Add(name, part);
    }
}
