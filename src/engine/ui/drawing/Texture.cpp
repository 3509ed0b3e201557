/*
 * Decodes PNG data from a file or from memory into pixels of four bytes each, and releases the
 * graphics card's copy when the pixels change or the texture goes.
 */
#include "engine/ui/drawing/Texture.h"

#include "engine/files/ContentError.h"
#include "engine/files/File.h"

#include <png.h>

namespace
{
constexpr unsigned largest = 8192; // pixels; a few bytes can claim any size
} // namespace

Texture& Texture::Load(const std::string& file)
try
{
    return Decode(ReadText(file));
}
catch (ContentError& error)
{
    throw error.InFile(file);
}

Texture& Texture::Decode(const std::string& png)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, png.data(), png.size()))
        throw ContentError(image.message);
    image.format = PNG_FORMAT_RGBA;
    // Only the header has been read so far. The limit keeps the buffer below to at most 8192 ×
    // 8192 × 4 bytes, or 256 MiB.
    if (image.width > largest || image.height > largest)
    {
        // A read that was begun but won't be finished has to be freed by hand;
        // png_image_finish_read does that itself.
        png_image_free(&image);
        throw ContentError("the picture is too large");
    }

    std::vector<unsigned char> pixels(PNG_IMAGE_SIZE(image));
    if (!png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr))
        throw ContentError(image.message);
    Texture& texture = *new Texture;
    texture.width = static_cast<int>(image.width);
    texture.height = static_cast<int>(image.height);
    texture.pixels = std::move(pixels);
    return texture;
}

void Texture::Refresh()
{
    if (giveBack)
        giveBack(*this);
    // Cleared so that a second Refresh, such as the destructor's, doesn't free the same handle
    // twice.
    giveBack = nullptr;
    handle = 0;
}
