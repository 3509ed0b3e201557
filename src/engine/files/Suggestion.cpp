/*
 * Finds the name nearest to a misspelt or unfinished one, by counting the changes between them
 * without regard to case and underscores.
 */
#include "engine/files/Suggestion.h"

#include "engine/files/Text.h"

#include <algorithm>
#include <numeric>

namespace
{
/// How many letters have to be put in, taken out, changed or swapped to get from one to the other.
int CountChanges(const std::string& a, const std::string& b)
{
    std::vector<std::vector<int>> rows(a.size() + 1, std::vector<int>(b.size() + 1));
    std::iota(rows[0].begin(), rows[0].end(), 0);
    for (std::size_t i = 1; i <= a.size(); ++i)
    {
        rows[i][0] = static_cast<int>(i);
        for (std::size_t j = 1; j <= b.size(); ++j)
        {
            // "ab" and "ba" are one change apart this way; as two replaced letters they would be
            // two.
            const bool areSwapped = i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1];
            rows[i][j] =
                std::min({rows[i - 1][j] + 1, rows[i][j - 1] + 1, rows[i - 1][j - 1] + (a[i - 1] != b[j - 1]),
                          areSwapped ? rows[i - 2][j - 2] + 1 : rows[i - 1][j] + 1});
        }
    }
    return rows.back().back();
}

std::string GetPlain(std::string text)
{
    std::erase(text, '_');
    return ToLower(text);
}
} // namespace

std::string SuggestName(const std::string& wanted, const std::vector<std::string>& names)
{
    constexpr std::size_t longest = 100; // nobody reads more, and each letter is compared with each
    const std::string written = GetPlain(wanted.substr(0, longest));
    const std::string* best = nullptr;
    // Longer names may differ more: five letters give 5 / 3 + 1 = 2, and as the distance must be
    // smaller, one change is allowed.
    int nearest = static_cast<int>(written.size()) / 3 + 1;
    for (const std::string& name : names)
    {
        const std::string plain = GetPlain(name);
        // The second count takes the name's beginning only, for one more. "hea" is 3 changes from
        // "health" but 0 + 1 this way, which is below its limit of 2.
        const int far = std::min(CountChanges(written, plain),
                                 CountChanges(written, plain.substr(0, written.size())) + 1);
        if (far < nearest)
        {
            nearest = far;
            best = &name;
        }
    }
    return best ? ", did you mean " + *best + "?" : "";
}
