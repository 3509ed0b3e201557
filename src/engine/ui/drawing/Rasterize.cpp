/*
 * Draws shapes into one byte per pixel, one after another in their order. Cover has FreeType
 * measure how much of each pixel a shape fills, and Rasterize blends the shape's opacity in by
 * that share. Only shapes whose accent matches take part, so plain and accented parts come from
 * separate calls.
 */
#include "engine/ui/drawing/Rasterize.h"

#include "engine/ui/drawing/FreeType.h"

#include FT_OUTLINE_H

#include <cmath>

namespace
{
constexpr float seam = 0.3f; // grid units that shapes grow, so that neighbours touch

// Frees the FreeType outline at the end of its scope; a copy would free the same points twice.
struct Outline
{
    explicit Outline(std::size_t points)
    {
        FT_Outline_New(GetFreeType(), static_cast<FT_UInt>(points), 1, &outline);
    }
    ~Outline() { FT_Outline_Done(GetFreeType(), &outline); }
    Outline(const Outline&) = delete;

    FT_Outline outline{};
};

/// How much of each pixel a shape covers.
void Cover(const Shape& shape, const Vector2& scale, int height, FT_Bitmap& coverage)
{
    Outline made(shape.outline.size());
    FT_Outline& outline = made.outline;
    for (std::size_t i = 0; i < shape.outline.size(); ++i)
    {
        const Vector2 point = shape.outline[i] * scale;
        // FreeType counts in 64ths of a pixel and upwards, so y is turned over.
        outline.points[i] = {std::lround(point.x * 64),
                             std::lround((static_cast<float>(height) - point.y) * 64)};
        outline.tags[i] = FT_CURVE_TAG_ON;
    }
    outline.contours[0] = static_cast<short>(shape.outline.size() - 1);

    const auto grow = static_cast<FT_Pos>(shape.opacity > 0 ? seam * scale.x * 64 : 0);
    // Emboldening by twice the amount also shifts by once, which the translation takes back, so
    // each side grows equally. At two pixels per unit that is 38 64ths. Shapes with opacity 0,
    // which clear what lies below, don't grow.
    FT_Outline_Embolden(&outline, 2 * grow); // moves the outline as well
    FT_Outline_Translate(&outline, -grow, -grow);
    FT_Outline_Get_Bitmap(GetFreeType(), &outline, &coverage);
}
} // namespace

std::vector<unsigned char> Rasterize(const std::vector<Shape>& shapes, const Vector2& grid, int width,
                                     int height, bool accent)
{
    const std::size_t size = static_cast<std::size_t>(width) * height;
    const Vector2 scale{static_cast<float>(width) / grid.x, static_cast<float>(height) / grid.y};
    std::vector<unsigned char> pixels(size), covered(size);
    FT_Bitmap coverage{};
    coverage.rows = height;
    coverage.width = coverage.pitch = width;
    coverage.buffer = covered.data();
    coverage.num_grays = 256;
    coverage.pixel_mode = FT_PIXEL_MODE_GRAY;

    for (const Shape& shape : shapes)
    {
        if (shape.accent != accent)
            continue;
        // All shapes share this buffer; its size stays, so coverage.buffer remains valid.
        covered.assign(size, 0);
        Cover(shape, scale, height, coverage);
        for (std::size_t i = 0; i < size; ++i)
        {
            const float part = static_cast<float>(covered[i]) / 255;
            // Half covered by opacity 0.5, a pixel of 200 goes halfway to 127.5 and becomes 163.
            pixels[i] = static_cast<unsigned char>(
                std::lerp(static_cast<float>(pixels[i]), shape.opacity * 255, part));
        }
    }
    return pixels;
}
