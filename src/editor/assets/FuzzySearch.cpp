/*
 * Scores how well a typed query fits a name. Both are turned into upper-case letters; then the
 * query is read from left to right, and at each point the best run of letters in the name is taken
 * and marked as used. The sum of the runs is the score, so long runs outweigh scattered letters.
 * GetShownScore does this for the name and its translation and keeps the higher.
 */
#include "editor/assets/FuzzySearch.h"

#include "editor/EditorTexts.h"
#include "engine/files/Text.h"
#include "engine/ui/drawing/TextBlock.h"

#include <algorithm>
#include <cctype>
#include <vector>

namespace
{
struct Match
{
    std::size_t start = 0, length = 0;
    int score = 0;
};

// A run of 4 scores 16, plus 6 at the beginning of a word, plus 4 at the end of the text. At the
// very start of the text the bonus is given only if the query starts there too.
int ComputeScore(const std::u32string& text, std::size_t textIndex, std::size_t queryIndex,
                 std::size_t length)
{
    const auto letters = static_cast<int>(length);
    int score = letters * letters;
    if (textIndex == 0 ? queryIndex == 0 : text[textIndex - 1] == ' ')
        score += letters * 3 / 2;
    if (textIndex + length == text.size())
        score += letters * 6 / 5;
    return score;
}

/// The best of the first places where the query goes on.
Match FindBest(const std::u32string& query, std::size_t from, const std::u32string& text,
               const std::vector<bool>& isUsed)
{
    constexpr int mostTried = 8;
    Match best;
    int tried = 0;
    for (std::size_t at = 0; at < text.size() && tried < mostTried;)
    {
        if (text[at] != query[from] || isUsed[at])
        {
            ++at;
            continue;
        }
        std::size_t length = 1;
        while (at + length < text.size() && from + length < query.size() &&
               text[at + length] == query[from + length])
            ++length;
        // On equal scores the earlier place wins.
        if (const int score = ComputeScore(text, at, from, length); score > best.score)
            best = {at, length, score};
        at += length;
        ++tried;
    }
    return best;
}

/// A Chinese character says as much as a short word.
std::u32string ReadLetters(const std::string& text)
{
    const std::string upper = ToUpper(text);
    std::u32string letters;
    for (std::size_t at = 0; at < upper.size();)
    {
        const char32_t letter = NextCharacter(upper, at);
        // Tripled, a single character from 0x80 up makes a run of 3 and scores 9 instead of 1.
        letters.append(letter < 0x80 ? 1 : 3, letter);
    }
    return letters;
}
} // namespace

std::string FuzzySearch::GetDisplayName(const std::string& name)
{
    std::string words;
    // Starts as true so that no space is put before the first letter.
    bool wasUpper = true;
    for (const char letter : name)
    {
        // Digits and underscores count as upper case too, since toupper leaves them alone: "pine1"
        // becomes "pine 1", while in "Rock_01" the underscore alone gives the space.
        const bool isUpper = std::toupper(static_cast<unsigned char>(letter)) == letter;
        if (isUpper && !wasUpper && letter != '_' && letter != ' ')
            words += ' ';
        words += letter == '_' ? ' ' : letter;
        wasUpper = isUpper;
    }
    return words;
}

int FuzzySearch::GetScore(const std::string& asked, const std::string& name)
{
    const std::u32string query = ReadLetters(asked), text = ReadLetters(name);
    std::vector<bool> isUsed(text.size());
    int total = 0;
    // For the name "Big Rock 01", "big rock" is one run of 8: 64 + 12 = 76. "rock big" gives 25 +
    // 7 for "ROCK" with its space, then 9 for "BIG", 41 in all.
    for (std::size_t at = 0; at < query.size();)
    {
        const Match found = query[at] == ' ' ? Match() : FindBest(query, at, text, isUsed);
        for (std::size_t i = 0; i < found.length; ++i)
            isUsed[found.start + i] = true;
        total += found.score;
        // A space, or a letter found nowhere, is passed over without a score.
        at += std::max<std::size_t>(found.length, 1);
    }
    return total;
}

int FuzzySearch::GetShownScore(const std::string& query, const std::string& name)
{
    return std::max(GetScore(query, name), GetScore(query, TranslateEditorText(name)));
}
