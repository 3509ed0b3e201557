#pragma once

#include "engine/math/Color.h"
#include "engine/ui/drawing/Font.h"

#include <string_view>
#include <vector>

struct TextStyle
{
    FontStyle font;
    float lineHeight = 20; // pixels
    bool tags = true;      // <color=#RRGGBB>, <color=red>, <b>, <i>

    bool operator==(const TextStyle&) const = default;
};

/// A text broken into lines, in pixels.
struct TextBlock
{
    struct Letter
    {
        const Glyph* glyph;
        float x;
        int color; // 0: the text's own; otherwise 1 + the place in colors
    };
    struct Line
    {
        int letter = 0, byte = 0; // where it starts
        float width = 0;          // without the spaces at its end
    };

    float GetHeight() const { return static_cast<float>(lines.size()) * lineHeight; }
    std::size_t GetEnd(std::size_t line) const // the letter after its last one
    {
        return line + 1 < lines.size() ? lines[line + 1].letter : letters.size();
    }

    Vector2 GetStart(std::size_t line, float align) const // its upper left corner, from the block's
    {
        return {(width - lines[line].width) * align, -static_cast<float>(line) * lineHeight};
    }

    /// For the text without tags that the block was made from: where a byte stands, and the other way round.
    struct Place
    {
        std::size_t line;
        float x;
    };
    Place FindPlace(std::string_view text, std::size_t byte) const;
    std::size_t FindByte(std::string_view text, std::size_t line, float x) const;

    /// Calls draw(place, art, color) for every letter that shows: where it stands in pixels, where it lies in
    /// the atlas. The origin is the upper left corner of a first line as long as the longest; align 1 puts
    /// lines at the right of that.
    template <class Draw>
    void EachLetter(const Vector2& origin, float align, const Color& color, const Draw& draw) const
    {
        for (std::size_t i = 0; i < lines.size(); ++i)
        {
            const Vector2 start = origin + GetStart(i, align) - Vector2{0, baseline};
            for (std::size_t k = lines[i].letter; k < GetEnd(i); ++k)
            {
                const Glyph& glyph = *letters[k].glyph;
                if (glyph.width == 0)
                    continue;
                Color tone = letters[k].color ? colors[letters[k].color - 1] : color;
                tone.a *= letters[k].color ? color.a : 1;
                draw(Rect{start.x + letters[k].x + glyph.left, start.y + glyph.bottom, glyph.width,
                          glyph.height},
                     glyph.GetArt(), tone);
            }
        }
    }

    std::vector<Letter> letters;
    std::vector<Line> lines;
    std::vector<Color> colors;
    float width = 0, lineHeight = 0;
    float baseline = 0; // below the top of a line
};

/// Without a width lines end only where the text says so.
TextBlock BreakText(std::string_view text, const TextStyle& style, float width = 0);

/// Reads one character and moves on. Broken UTF-8 gives U+FFFD.
char32_t NextCharacter(std::string_view text, std::size_t& at);
