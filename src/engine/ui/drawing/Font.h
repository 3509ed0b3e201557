#pragma once

#include "engine/ui/drawing/Atlas.h"

struct FontStyle
{
    int size = 16; // pixels
    bool bold = false, italic = false;

    bool operator==(const FontStyle&) const = default;
};

/// One character as drawn, in pixels.
struct Glyph
{
    const Rect& GetArt() const // in the atlas
    {
        if (generation != Atlas::generation)
            Draw();
        return art;
    }

    char32_t character;
    FontStyle style;
    float width = 0, height = 0; // none for spaces
    float left = 0, bottom = 0;  // from the pen on the base line
    float advance = 0;

private:
    friend class Font;

    void Draw() const;
    void Keep(const unsigned char* pixels) const;

    mutable Rect art;
    mutable int generation = -1;
};

/// The one typeface of the game. Characters that it lacks come from whichever font of the machine has them.
class Font
{
public:
    /// From here on characters are the icons "icons/inline0", "icons/inline1" and so on.
    static constexpr char32_t firstIcon = 0xE000;

    static const Glyph& GetGlyph(char32_t character, const FontStyle& style); // valid for good
    static float GetBaseline(int size, float lineHeight);                     // below the top of a line
};
