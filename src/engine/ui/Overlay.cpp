/*
 * Collects texts and filled rectangles and draws them in the order they were added, so later ones
 * cover earlier ones. Drawing leaves the list as it is; items stay until Clear.
 */
#include "engine/ui/Overlay.h"

#include "engine/ui/Screen.h"
#include "engine/ui/drawing/CanvasPen.h"
#include "engine/ui/drawing/TextBlock.h"

#include <vector>

namespace
{
struct Item
{
    Rect place;
    Color color;
    std::string text;
    int size;
    float align = 0;
};
std::vector<Item> items;
} // namespace

void Overlay::Write(float x, float y, const std::string& text, const Color& color, int size, float align)
{
    items.push_back({{x, y, 0, 0}, color, text, size, align});
}

void Overlay::Fill(const Rect& place, const Color& color)
{
    // The empty text is what tells Draw to fill a rectangle.
    items.push_back({place, color, {}, 0});
}

void Overlay::Fill(const Color& color)
{
    Fill({0, 0, Screen::size.x, Screen::size.y}, color);
}

void Overlay::Clear()
{
    items.clear();
}

void Overlay::Draw(DrawList& list)
{
    CanvasPen pen(list);
    for (const auto& [place, color, text, size, align] : items)
    {
        // Items count y downwards from the top, the pen upwards from the bottom. On a screen 1080
        // high, y 100 gives 980, and a rectangle 20 high is filled from 960.
        const float top = Screen::size.y - place.y;
        if (text.empty())
            pen.Fill({place.x, top - place.height, place.width, place.height}, color);
        else
        {
            const TextBlock block =
                BreakText(text, {{size, false, false}, static_cast<float>(size) * 1.25f, true});
            // With align 0.5 a block 200 wide starts 100 left of x, which centres it there.
            block.EachLetter({place.x - block.width * align, top}, align, color,
                             [&](const Rect& letter, const Rect& art, const Color& tone) {
                                 pen.Stamp(letter, art, tone);
                             });
        }
    }
}
