/*
 * Reads the publisher's text for one point and picks from it by dice. Read splits it into three
 * sections and gives nothing if one of them is malformed. ChooseKind and then ChoosePlace walk
 * through running sums of the numbers, and ChoosePlace relies on Read having checked how many
 * weights there are.
 */
#include "ads/AdPointText.h"

#include <charconv>

namespace
{
std::vector<std::string> Split(const std::string& text, char separator)
{
    // Starts with one empty part, so even an empty text gives a part 0, which ReadSection reads
    // before it looks at the size.
    std::vector<std::string> parts{""};
    for (const char letter : text)
        if (letter == separator)
            parts.emplace_back();
        else
            parts.back() += letter;
    return parts;
}

std::optional<int> ReadNumber(const std::string& text)
{
    // from_chars takes a minus but no plus, so a leading plus is skipped here. The whole text must
    // be used up: "12a", " 12", an empty text and a number too large for int all give none.
    const char* const begin = text.data() + (text.starts_with('+') ? 1 : 0);
    const char* const end = text.data() + text.size();
    int number = 0;
    const auto [rest, error] = std::from_chars(begin, end, number);
    return error == std::errc() && rest == end ? std::optional(number) : std::nullopt;
}

std::optional<AdPointText::Section> ReadSection(const std::string& text, std::size_t weightsNeeded)
{
    const std::vector<std::string> parts = Split(text, '#');
    const std::optional<int> percent = ReadNumber(parts[0]);
    if (parts.size() < 2 || !percent)
        return {};
    AdPointText::Section section{*percent, {}};
    for (const std::string& word : Split(parts[1], ','))
        if (const std::optional<int> weight = ReadNumber(word))
            section.weights.push_back(*weight);
        else
            return {};
    return section.weights.size() < weightsNeeded ? std::nullopt : std::optional(section);
}
} // namespace

std::optional<AdPointText> AdPointText::Read(const std::string& text)
{
    // As many as ChoosePlace looks at for each kind. More weights are accepted and left unused, as
    // are sections after the third.
    constexpr std::size_t weightsNeeded[]{2, 8, 8};
    const std::vector<std::string> parts = Split(text, ';');
    AdPointText point;
    if (parts.size() < point.sections.size())
        return {};
    for (std::size_t i = 0; i < point.sections.size(); ++i)
        if (const std::optional<Section> section = ReadSection(parts[i], weightsNeeded[i]))
            point.sections[i] = *section;
        else
            return {};
    return point;
}

/// A roll that just reaches the sum counts, so 0 of 100 still comes at a roll of 0.
std::optional<AdPointText::Kind> AdPointText::ChooseKind(int roll) const
{
    // With 30, 20 and 10 percent, rolls 0 to 30 give a banner, 31 to 50 an interstitial, 51 to 60
    // a native, and higher ones nothing.
    int sum = 0;
    for (const Kind kind : {Banner, Interstitial, Native})
        if (roll <= (sum += sections[kind].percent))
            return kind;
    return {};
}

int AdPointText::ChoosePlace(Kind kind, int roll) const
{
    // Places are numbered through all kinds: banners 1 and 2, interstitials 3 to 10, natives 11 to
    // 18.
    constexpr int first[]{1, 3, 11}, places = 8;
    const std::vector<int>& weights = sections[kind].weights;
    if (kind == Banner)
        return roll < weights[0] ? 1 : 2;
    int sum = 0;
    // With the weights 25,25,25,25,0,0,0,0 a roll of 60 passes 25 and 50 and stops at 75, so an
    // interstitial gets place 3 + 2 = 5. If the weights add up to less than 100, a roll at or
    // above their sum gives 0.
    for (int i = 0; i < places; ++i)
        if (roll < (sum += weights[i]))
            return first[kind] + i;
    return 0;
}
