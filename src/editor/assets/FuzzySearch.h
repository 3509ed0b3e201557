#pragma once

#include <string>

/// Finds names of which only some letters are known.
class FuzzySearch
{
public:
    static std::string GetDisplayName(const std::string& name); // "BigRock_01" becomes "Big Rock 01"

    /// Runs of letters count with their square; more at the beginning of words and at the end of the text.
    /// 0: not one letter is in it.
    static int GetScore(const std::string& query, const std::string& text);
    static int GetShownScore(const std::string& query, const std::string& name); // also as the list shows it
};
