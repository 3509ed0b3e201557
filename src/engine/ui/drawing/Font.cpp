/*
 * Finds fonts with fontconfig, draws their characters with FreeType and keeps the measures of each
 * for good. The pixels live in the atlas, which may be cleared: GetArt then notices another
 * generation and calls Draw, which renders them again. FreeType draws into a single slot per face,
 * so Keep has to copy the pixels before that face loads another character. Icons take the same
 * path, but their pixels come from sprites.
 */
#include "engine/ui/drawing/Font.h"

#include "engine/content/Content.h"
#include "engine/ui/drawing/FreeType.h"
#include "engine/ui/drawing/Rasterize.h"

#include FT_OUTLINE_H
#include <fontconfig/fontconfig.h>

#include <cmath>
#include <memory>
#include <stdexcept>
#include <string>
#include <unordered_map>

namespace
{
constexpr char family[] = "WenQuanYi Micro Hei";

/// The best font that has the character; 0 means any.
std::string FindFile(char32_t character)
{
    const std::unique_ptr<FcPattern, void (*)(FcPattern*)> pattern(
        FcNameParse(reinterpret_cast<const FcChar8*>(family)), FcPatternDestroy);
    const std::unique_ptr<FcCharSet, void (*)(FcCharSet*)> needed(FcCharSetCreate(), FcCharSetDestroy);
    if (character)
    {
        FcCharSetAddChar(needed.get(), character);
        FcPatternAddCharSet(pattern.get(), FC_CHARSET, needed.get());
    }
    // Both substitutions have to come before the match, as fontconfig demands. The match is the
    // nearest font, so another family can come back, or even one without the character.
    FcConfigSubstitute(nullptr, pattern.get(), FcMatchPattern);
    FcDefaultSubstitute(pattern.get());
    FcResult result{};
    const std::unique_ptr<FcPattern, void (*)(FcPattern*)> match(FcFontMatch(nullptr, pattern.get(), &result),
                                                                 FcPatternDestroy);
    FcChar8* file = nullptr;
    if (!match || FcPatternGetString(match.get(), FC_FILE, 0, &file) != FcResultMatch)
        throw std::runtime_error("no font is installed");
    // The name belongs to the match, so it is copied into the string before the match is
    // destroyed.
    return reinterpret_cast<const char*>(file);
}

FT_Face Open(const std::string& file)
{
    static std::unordered_map<std::string, FT_Face> faces; // open as long as the program runs
    FT_Face& face = faces[file];
    if (!face && FT_New_Face(GetFreeType(), file.c_str(), 0, &face) != 0)
        throw std::runtime_error("can't read the font " + file);
    return face;
}

FT_Face GetMainFace()
{
    static const FT_Face face = Open(FindFile(0));
    return face;
}

void Load(FT_Face face, char32_t character, const FontStyle& style)
{
    FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(style.size));
    // Loads the outline without rendering it, as bold and italic still change it. The advance
    // stays that of the plain character.
    FT_Load_Char(face, character, FT_LOAD_TARGET_LIGHT);
    FT_Outline& outline = face->glyph->outline;
    // In 64ths of a pixel: size 26 gets one pixel bolder, size 13 half a pixel.
    if (style.bold)
        FT_Outline_Embolden(&outline, style.size * 64 / 26);
    if (style.italic)
    {
        // In 16.16 numbers, where 0x3700 is about 0.21: a point 10 pixels above the base line
        // moves about 2 to the right, and the line itself stays.
        const FT_Matrix lean{0x10000, 0x3700, 0, 0x10000};
        FT_Outline_Transform(&outline, &lean);
    }
    FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL);
}

/// Leaves the drawn character in the face's own slot.
FT_GlyphSlot Render(char32_t character, const FontStyle& style)
{
    FT_Face face = GetMainFace();
    // Spaces and control characters stay with the main face, even if it lacks them.
    if (!FT_Get_Char_Index(face, character) && character > ' ')
        face = Open(FindFile(character));
    Load(face, character, style);
    return face->glyph;
}

bool IsIcon(char32_t character)
{
    return character >= Font::firstIcon && character < Font::firstIcon + 0x100;
}

std::vector<unsigned char> DrawIcon(const Glyph& glyph)
{
    const Sprite& icon =
        Content::Get<Sprite>("icons/inline" + std::to_string(glyph.character - Font::firstIcon));
    return Rasterize(icon.shapes, icon.size, static_cast<int>(glyph.width), static_cast<int>(glyph.height),
                     false);
}
} // namespace

FT_Library GetFreeType()
{
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0)
            throw std::runtime_error("FreeType doesn't start");
        return made;
    }();
    return library;
}

const Glyph& Font::GetGlyph(char32_t character, const FontStyle& style)
{
    static std::unordered_map<std::uint64_t, Glyph> glyphs;
    // The character fits below bit 30, since Unicode ends at 0x10FFFF, so no two styles or
    // characters share a key.
    const std::uint64_t key = std::uint64_t(style.size) << 32 | std::uint64_t(style.bold) << 31 |
                              std::uint64_t(style.italic) << 30 | character;
    const auto [found, isNew] = glyphs.try_emplace(key);
    // References to elements of an unordered_map outlast its growth, so callers may keep the
    // glyph.
    Glyph& glyph = found->second;
    if (!isNew)
        return glyph;
    glyph.character = character;
    glyph.style = style;
    if (IsIcon(character)) // as high as the writing, and standing a little below its line
    {
        // At size 20 an icon is 22 pixels wide and high, begins 4 below the base line and advances
        // by 23.
        glyph.width = glyph.height = std::round(static_cast<float>(style.size) * 1.1f);
        glyph.bottom = -std::round(static_cast<float>(style.size) * 0.2f);
        glyph.advance = glyph.width + 1;
        glyph.Keep(DrawIcon(glyph).data());
        return glyph;
    }
    const FT_GlyphSlot slot = Render(character, style);
    // The advance is in 64ths; adding 32 rounds it, so 620 becomes 10.
    glyph.advance = static_cast<float>((slot->advance.x + 32) >> 6);
    glyph.width = static_cast<float>(slot->bitmap.width);
    glyph.height = static_cast<float>(slot->bitmap.rows);
    glyph.left = static_cast<float>(slot->bitmap_left);
    // FreeType gives the top edge above the base line: a top of 9 with 13 rows puts the bottom at
    // -4.
    glyph.bottom = static_cast<float>(slot->bitmap_top) - glyph.height;
    glyph.Keep(slot->bitmap.buffer);
    return glyph;
}

void Glyph::Draw() const
{
    // The measures stay as they are. A temporary vector of icon pixels lives until Keep has
    // returned.
    Keep(IsIcon(character) ? DrawIcon(*this).data() : Render(character, style)->bitmap.buffer);
}

void Glyph::Keep(const unsigned char* pixels) const // without gaps between the rows
{
    art = width > 0 ? Atlas::Add(static_cast<int>(width), static_cast<int>(height), pixels) : Rect();
    // Noted even if the atlas had no room, so the next try waits for a new generation.
    generation = Atlas::generation;
}

float Font::GetBaseline(int size, float lineHeight)
{
    const FT_Face face = GetMainFace();
    const auto pixels = [&](int units) {
        return std::round(static_cast<float>(size * units) / static_cast<float>(face->units_per_EM));
    };
    // The descender is usually negative, so its sign is turned. With 18 above and 4 below in a
    // line of 30, the 8 left over are halved and the base line lies at 22.
    const float above = pixels(face->ascender), below = pixels(-face->descender);
    return std::floor((lineHeight - above - below) / 2) + above;
}
