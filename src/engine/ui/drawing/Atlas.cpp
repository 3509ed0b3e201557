/*
 * Packs one-byte pixels into a sheet of fixed width, on shelves that fill from left to right. Add
 * notes in rowChanges which rows are new, and sets isFull when no shelf has room. Clear empties
 * the sheet and raises the generation, which tells holders of old places to add their pixels
 * again.
 */
#include "engine/ui/drawing/Atlas.h"

#include <algorithm>

namespace
{
constexpr int gap = 1, firstRows = 512;

/// Things of about the same height stand side by side.
struct Shelf
{
    int y, height, used;
};
std::vector<Shelf> shelves;

// A height of 16 accepts shelves from 16 to 20 rows, so little is wasted.
Shelf* FindShelf(int width, int height)
{
    for (Shelf& shelf : shelves)
        if (shelf.height >= height && shelf.height <= height + 2 + height / 8 &&
            shelf.used + width <= Atlas::width)
            return &shelf;
    const int y = shelves.empty() ? gap : shelves.back().y + shelves.back().height;
    if (y + height > Atlas::mostRows || gap + width > Atlas::width)
        return nullptr;
    return &shelves.emplace_back(
        Shelf{y, height + (height < 64 && y + height + 2 <= Atlas::mostRows ? 2 : 0), gap});
}
} // namespace

Rect Atlas::Add(int width, int height, const unsigned char* source)
{
    Shelf* const shelf = FindShelf(width + gap, height + gap);
    isFull |= !shelf;
    if (!shelf)
        return {};
    const int x = shelf->used, y = shelf->y;
    shelf->used += width + gap;

    // Doubles the rows as needed; since the width is fixed, old pixels keep their places.
    int rows = std::max(firstRows, static_cast<int>(rowChanges.size()));
    while (rows < shelf->y + shelf->height)
        rows *= 2;
    pixels.resize(static_cast<std::size_t>(rows) * Atlas::width);
    rowChanges.resize(rows);
    for (int row = 0; row < height; ++row)
        std::copy_n(source + row * width, width, pixels.data() + (y + row) * Atlas::width + x);
    std::fill_n(rowChanges.begin() + y, height, ++changes);
    // Starts at the bottom edge with a negative height: 10 rows from row 5 give y 15 and height
    // -10.
    return {static_cast<float>(x), static_cast<float>(y + height), static_cast<float>(width),
            -static_cast<float>(height)};
}

Rect Atlas::GetWhite()
{
    static Rect white;
    static int drawn = -1;
    if (drawn != generation)
    {
        const std::vector<unsigned char> full(whiteSize * whiteSize, 255);
        const Rect block = Add(whiteSize, whiteSize, full.data());
        white = {block.x + whiteSize / 2, block.y - whiteSize / 2, 0, 0};
        drawn = generation;
    }
    return white;
}

void Atlas::Clear()
{
    shelves.clear();
    isFull = false;
    // Must come before GetWhite, which adds its block only for a new generation.
    ++generation;
    std::ranges::fill(pixels, 0);
    std::ranges::fill(rowChanges, ++changes);
    GetWhite();
}
