/*
 * Draws the game's user interface without a visible window, into a framebuffer whose pixels can be
 * read back or saved as PNG. The constructor opens the window first, because its GL context is
 * what the later calls work on. Draw fills the target, and Read and Save take what the last
 * drawing left there.
 */
#include "support/OffScreen.h"

#include "engine/platform/CommandLine.h"
#include "engine/render/Picture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <png.h>

namespace
{
Window OpenUnseen(int width, int height)
{
    // The final 0 keeps a driver that the environment already names.
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    return {width, height, false};
}
} // namespace

void ScreenSize::AddTo(CommandLine& line)
{
    constexpr int most = 8192;
    line.Add("--width", width, 64, most, "pixels of the screen");
    line.Add("--height", height, 64, most, "the same");
    line.Add("--notch", notch, 0, most / 4, "pixels at both sides that may be hidden");
}

OffScreen::OffScreen(const ScreenSize& size) : OffScreen(size.width, size.height)
{
    Screen::notch = static_cast<float>(size.notch);
}

OffScreen::OffScreen(int width, int height) : width(width), height(height), window(OpenUnseen(width, height))
{
    Screen::size = {static_cast<float>(width), static_cast<float>(height)};

    glGenFramebuffers(1, &target);
    glGenRenderbuffers(1, &color);
    glBindRenderbuffer(GL_RENDERBUFFER, color);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGB8, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color);
    glViewport(0, 0, width, height);
    // Made last, when context and target exist.
    painter = std::make_unique<CanvasPainter>();
}

void OffScreen::Draw(const DrawList& list)
{
    glClearColor(0.08f, 0.12f, 0.17f, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    painter->Paint(list);
    glFinish();
}

std::vector<unsigned char> OffScreen::Read() const
{
    std::vector<unsigned char> pixels(static_cast<std::size_t>(width) * height * 3);
    // Rows are packed without gaps. With GL's default alignment of 4, a width of 65 would give
    // rows of 196 bytes instead of 195 and run past the end of the buffer.
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGB, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}

void OffScreen::Save(const std::string& file) const
{
    const std::vector<unsigned char> pixels = Read();
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = PNG_FORMAT_RGB;
    // GL delivers the lowest row first and PNG wants the top one. The negative row stride tells
    // libpng to turn them round, while the pointer stays at the buffer's start.
    png_image_write_to_file(&image, file.c_str(), 0, pixels.data(), -width * 3,
                            nullptr); // the lowest row is first
}

void AddCanvases(Picture& picture)
{
    // Created at the first call, so a GL context must be current by then; later calls share it.
    static CanvasPainter painter;
    DrawList list;
    Canvas::ArrangeAll();
    DrawCanvases(list);
    picture.Begin();
    painter.Paint(list);
    picture.End();
}
