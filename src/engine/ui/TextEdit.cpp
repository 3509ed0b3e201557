/*
 * Edits UTF-8 text through two byte places: the caret moves, the anchor stays where selecting
 * began, and when they are equal nothing is selected. Step and StepWord only compute a place,
 * which takes effect through MoveTo or Erase. Write replaces the selected range and lets caret and
 * anchor meet behind the new text.
 */
#include "engine/ui/TextEdit.h"

#include <algorithm>

namespace
{
bool IsFirstByte(char byte)
{
    // Later bytes of a UTF-8 character look like 10xxxxxx: of C3 A9 only C3 passes.
    return (byte & 0xC0) != 0x80;
}

bool IsWordPart(char byte) // whatever isn't ASCII is
{
    return (byte & 0x80) != 0 || (byte >= '0' && byte <= '9') || ((byte | 32) >= 'a' && (byte | 32) <= 'z');
}
} // namespace

void TextEdit::SetText(const std::string& value)
{
    text = value;
    caret = anchor = text.size();
}

void TextEdit::MoveTo(std::size_t place, bool selects)
{
    caret = std::min(place, text.size());
    // A place inside a character goes back to its first byte.
    while (caret > 0 && caret < text.size() && !IsFirstByte(text[caret]))
        --caret;
    if (!selects)
        anchor = caret;
}

void TextEdit::SelectWord()
{
    anchor = caret;
    while (anchor > 0 && IsWordPart(text[anchor - 1]))
        --anchor;
    while (caret < text.size() && IsWordPart(text[caret]))
        ++caret;
}

void TextEdit::SelectAll()
{
    anchor = 0;
    caret = text.size();
}

std::size_t TextEdit::Step(int direction) const
{
    std::size_t place = caret;
    if (direction < 0 ? place == 0 : place >= text.size())
        return place;
    do
        place += direction;
    while (place > 0 && place < text.size() && !IsFirstByte(text[place]));
    return place;
}

std::size_t TextEdit::StepWord(int direction) const
{
    std::size_t place = caret;
    const auto next = [&] { return text[direction < 0 ? place - 1 : place]; };
    const auto isDone = [&] { return direction < 0 ? place == 0 : place >= text.size(); };
    // Skips what lies between words, then one word: in "ab, cd" it steps forward from 2 to 6 and
    // back from 6 to 4.
    for (const bool isWord : {false, true})
        while (!isDone() && IsWordPart(next()) == isWord)
            place += direction;
    return place;
}

void TextEdit::Write(std::string_view typed)
{
    const std::size_t from = GetFrom();
    text.replace(from, GetTo() - from, typed);
    caret = anchor = from + typed.size();
}

void TextEdit::Erase(std::size_t other)
{
    if (!HasSelection())
        MoveTo(other, true);
    Write("");
}

int TextEdit::Count(std::string_view text)
{
    return static_cast<int>(std::ranges::count_if(text, IsFirstByte));
}
