#include "engine/files/Suggestion.h"

#include "engine/files/Text.h"

#include <algorithm>
#include <numeric>
#include <utility>

namespace
{
/// How many letters have to be put in, taken out or changed to get from one to the other.
int CountChanges(const std::string& a, const std::string& b)
{
    std::vector<int> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (const char letter : a)
    {
        int diagonal = row[0]++;
        for (std::size_t j = 0; j < b.size(); ++j)
            diagonal =
                std::exchange(row[j + 1], std::min({row[j], row[j + 1], diagonal - (letter == b[j])}) + 1);
    }
    return row.back();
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
    int nearest = static_cast<int>(written.size()) / 3 + 1;
    for (const std::string& name : names)
    {
        const std::string plain = GetPlain(name);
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
