/*
 * Draws a sprite's shapes into the atlas once for each size and accent asked for, and hands out
 * the same place again until the atlas's generation changes.
 */
#include "engine/ui/drawing/Sprite.h"

#include "engine/ui/drawing/Atlas.h"
#include "engine/ui/drawing/Rasterize.h"

#include <algorithm>
#include <utility>

Rect Sprite::GetArt(int width, int height, bool accent) const
{
    // The exchange stores the new generation while comparing the old one, so the list is emptied
    // once per change.
    if (std::exchange(generation, Atlas::generation) != Atlas::generation)
        drawn.clear();
    for (const Art& art : drawn)
        if (art.width == width && art.height == height && art.accent == accent)
            return art.place;
    const std::vector<unsigned char> pixels = Rasterize(shapes, size, width, height, accent);
    return drawn.emplace_back(Art{width, height, accent, Atlas::Add(width, height, pixels.data())}).place;
}

bool Sprite::HasAccent() const
{
    return std::ranges::any_of(shapes, &Shape::accent);
}
