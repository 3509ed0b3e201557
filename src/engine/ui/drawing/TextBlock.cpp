/*
 * Breaks UTF-8 text into lines of positioned glyphs and translates between bytes and places in the
 * result. BreakText runs one TextBreaker over the text: each character is placed at x, and when it
 * would cross the width, the letters since the last possible break move down to a new line. Tags
 * change the font or colour for what follows and leave no letters, apart from icons. FindPlace and
 * FindByte walk the text again with NextCharacter, one step per letter.
 */
#include "engine/ui/drawing/TextBlock.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace
{
/// Chinese and Japanese: a line may end before or after any of these, save for the marks below.
bool IsIdeograph(char32_t c)
{
    // The range also takes in kana, Hangul and full-width marks such as ， and ！, which is why
    // CanBreakBetween has to ask about the marks separately.
    return c >= 0x2E80 && c < 0xFFE0;
}

bool StaysWithPrevious(char32_t c)
{
    return std::u32string_view(U"，。、！？；：）》」』】”’…,.!?;:)%").find(c) != std::u32string_view::npos;
}

bool StaysWithNext(char32_t c)
{
    return std::u32string_view(U"（《「『【“‘(").find(c) != std::u32string_view::npos;
}

bool CanBreakBetween(char32_t a, char32_t b)
{
    // Only the last of several spaces offers a break, so the whole run stays at the end of the
    // upper line.
    if (a == ' ')
        return b != ' ';
    return (IsIdeograph(a) || IsIdeograph(b)) && !StaysWithPrevious(b) && !StaysWithNext(a);
}

constexpr std::string_view iconTag = "sprite index=";

bool ReadNumber(std::string_view text, int& number) // below 256
{
    // The number must fill the whole text: "12" is read, while "12a", an empty text and "-1" are
    // refused.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() && number >= 0 && number < 256;
}

class TextBreaker
{
public:
    TextBreaker(std::string_view text, const TextStyle& style, float width)
        : text(text), style(style), width(width)
    {
        block.lineHeight = style.lineHeight;
        block.baseline = Font::GetBaseline(style.font.size, style.lineHeight);
        block.letters.reserve(text.size() / 2);
    }

    TextBlock Break()
    {
        block.lines.push_back({});
        // Each round moves at forward, by a tag or by a character. A '<' that ReadTag refuses is
        // added as an ordinary letter.
        for (std::size_t at = 0; at < text.size();)
            if (!style.tags || text[at] != '<' || !ReadTag(at))
            {
                const int byte = static_cast<int>(at);
                Add(NextCharacter(text, at), byte);
            }
        EndLine(static_cast<int>(block.letters.size()));
        // The block is moved out, so a breaker serves for one call.
        return std::move(block);
    }

private:
    // Moves at past the tag only when it returns true; otherwise at still points to the '<'. A
    // closing colour tag too many is swallowed, because the 0 at the bottom of open must stay for
    // Add to read.
    bool ReadTag(std::size_t& at)
    {
        const std::size_t end = text.find('>', at);
        if (end == text.npos)
            return false;
        const std::string_view tag = text.substr(at + 1, end - at - 1);
        if (tag == "b" || tag == "/b")
            style.font.bold = tag == "b";
        else if (tag == "i" || tag == "/i")
            style.font.italic = tag == "i";
        else if (tag == "/color")
            open.size() > 1 ? open.pop_back() : void();
        else if (Color color; tag.starts_with("color=") && FindColor(tag.substr(6), color))
        {
            // The size after adding is the place plus one, which leaves 0 free for the text's own
            // colour.
            block.colors.push_back(color);
            open.push_back(static_cast<int>(block.colors.size()));
        }
        else if (int icon = 0; tag.starts_with(iconTag) && ReadNumber(tag.substr(iconTag.size()), icon))
            Add(Font::firstIcon + static_cast<char32_t>(icon), static_cast<int>(at));
        else
            return false; // then it is text
        at = end + 1;
        return true;
    }

    void Add(char32_t character, int byte)
    {
        const int index = static_cast<int>(block.letters.size());
        if (character == '\n')
        {
            // The line break gets no letter of its own, so the next line starts at the current
            // letter but one byte further on.
            StartLine(index, byte + 1);
            previous = ' ';
            return;
        }
        const Glyph& glyph = Font::GetGlyph(character, style.font);
        if (CanBreakBetween(previous, character))
            possible = {index, byte};
        // Spaces may hang over the edge. The first letter of a line stays even if it is wider than
        // the line; otherwise empty lines would follow without end.
        if (width > 0 && x + glyph.advance > width && character != ' ' && index > block.lines.back().letter)
        {
            // A place at or before the start of this line is used up. Without a newer one the word
            // itself is split here.
            const bool hasPlace = possible.letter > block.lines.back().letter;
            hasPlace ? StartLine(possible.letter, possible.byte) : StartLine(index, byte);
        }
        block.letters.push_back({&glyph, x, open.back()});
        x += glyph.advance;
        previous = character;
    }

    // Moves the letters from the given one onwards to a new line. With letters 10 wide and a width
    // of 50, the second b of "aaa bbb" would end at 60: the first b goes from 40 to 0, and x falls
    // from 50 to 10.
    void StartLine(int letter, int byte)
    {
        // This must come before the new line is added, as EndLine measures the last line in the
        // list, and before the letters shift.
        EndLine(letter);
        block.lines.push_back({letter, byte});
        const auto moved = block.letters.begin() + letter;
        const float from = moved == block.letters.end() ? x : moved->x;
        for (auto it = moved; it != block.letters.end(); ++it)
            it->x -= from;
        x -= from;
    }

    void EndLine(int end)
    {
        TextBlock::Line& line = block.lines.back();
        // Letters without a visible glyph are left out of the width but stay in the list, so bytes
        // and letters still match.
        while (end > line.letter && block.letters[end - 1].glyph->width == 0)
            --end;
        if (end > line.letter)
            line.width = block.letters[end - 1].x + block.letters[end - 1].glyph->advance;
        block.width = std::max(block.width, line.width);
    }

    std::string_view text;
    TextStyle style;
    float width, x = 0;
    char32_t previous = ' ';
    TextBlock::Line possible; // the last place where the line could end
    std::vector<int> open{0}; // colours
    TextBlock block;
};
} // namespace

TextBlock BreakText(std::string_view text, const TextStyle& style, float width)
{
    return TextBreaker(text, style, width).Break();
}

char32_t NextCharacter(std::string_view text, std::size_t& at)
{
    // The caller makes sure that at lies inside the text.
    const auto first = static_cast<unsigned char>(text[at++]);
    if (first < 0x80)
        return first;
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    // The mask keeps the payload of the first byte: five, four or three bits for one, two or three
    // following bytes. E4 B8 AD gives 4, then 138, then 4E2D, all hexadecimal.
    char32_t character = first & (0x3F >> more);
    for (int i = 0; i < more; ++i)
    {
        // The byte that doesn't fit is not consumed, so the next call reads it as a start of its
        // own.
        if (at >= text.size() || (text[at] & 0xC0) != 0x80)
            return 0xFFFD;
        character = character << 6 | (text[at++] & 0x3F);
    }
    return more ? character : 0xFFFD;
}

TextBlock::Place TextBlock::FindPlace(std::string_view text, std::size_t byte) const
{
    // Searching from the end puts a byte at which a wrapped line starts on that line, not at the
    // end of the one above.
    std::size_t line = lines.size() - 1;
    while (line > 0 && lines[line].byte > static_cast<int>(byte))
        --line;
    std::size_t letter = lines[line].letter;
    for (std::size_t at = lines[line].byte; at < byte && letter < GetEnd(line); ++letter)
        NextCharacter(text, at);
    if (letter < GetEnd(line))
        return {line, letters[letter].x};
    // Past the last letter the place is that letter's right edge; an empty line has none to ask.
    const bool isEmpty = letter == static_cast<std::size_t>(lines[line].letter);
    return {line, isEmpty ? 0 : letters[letter - 1].x + letters[letter - 1].glyph->advance};
}

std::size_t TextBlock::FindByte(std::string_view text, std::size_t line, float x) const
{
    std::size_t at = lines[line].byte;
    for (std::size_t letter = lines[line].letter; letter < GetEnd(line); ++letter)
    {
        // The middle of a letter decides: for one 10 wide at 20, an x of 24 gives the byte before
        // it and 26 the byte after.
        if (letters[letter].x + letters[letter].glyph->advance / 2 > x)
            break;
        NextCharacter(text, at);
    }
    return at;
}
