/*
 * Matches a pattern by trying and going back. MatchRest walks along the pattern in a loop, and
 * where there is a choice or a capture to undo, a helper calls Match for the whole rest of the
 * pattern. Each returns the place where the match ends, or null, upon which the caller tries its
 * next choice. Captures are shared by all levels, so whoever changes one restores it on failure.
 * Work is counted on the way and charged to the script's allowance.
 */
#include "scripting/PatternMatcher.h"

#include <cctype>
#include <cstdlib>
#include <cstring>
#include <utility>

namespace
{
/// "%a" and its kind: a bit for each letter.
const struct Classes
{
    Classes()
    {
        constexpr std::pair<char, int (*)(int)> tests[] = {{'a', std::isalpha},
                                                           {'c', std::iscntrl},
                                                           {'d', std::isdigit},
                                                           {'g', std::isgraph},
                                                           {'l', std::islower},
                                                           {'p', std::ispunct},
                                                           {'s', std::isspace},
                                                           {'u', std::isupper},
                                                           {'w', std::isalnum},
                                                           {'x', std::isxdigit},
                                                           {'z', [](int c) -> int { return c == 0; }}};
        for (int bit = 1; const auto& [letter, test] : tests)
        {
            for (int c = 0; c < 256; ++c)
                of[c] |= test(c) ? bit : 0;
            bitOf[static_cast<int>(letter)] = bitOf[letter - 32] = bit;
            bit *= 2;
        }
    }
    int of[256]{}, bitOf[256]{};
} classes;
} // namespace

void PatternMatcher::Count(long steps)
{
    untilCount = stepsInCount;
    // 125 steps of the matcher cost one step of the script: the 1000 counted before make 8, and a
    // single piece of 10,000 adds 80. CountSteps may raise an error and not return.
    CountSteps(lua, 8 + steps / 125);
}

void PatternMatcher::Raise(const char* text, int number) const
{
    luaL_error(lua, text, number);
    std::abort(); // never reached
}

bool PatternMatcher::IsOfClass(int c, int name)
{
    const int bit = classes.bitOf[name];
    // For %D and the character 5, the bit of d is set in its classes, so the left side is false
    // and the right side true: no match. A name without a bit, as in "%.", stands for itself.
    return bit ? !(classes.of[c] & bit) == (name < 'a') : name == c; // capital letters mean the others
}

bool PatternMatcher::IsInSet(int c, Place set, Place last)
{
    const bool wanted = set[1] != '^';
    // The loop steps forward before it reads, so set must rest on the "[" or the "^" here.
    set += !wanted;
    while (++set < last)
        if (*set == '%')
        {
            if (IsOfClass(c, static_cast<unsigned char>(*++set)))
                return wanted;
        }
        else if (set[1] == '-' && set + 2 < last)
        {
            set += 2;
            if (static_cast<unsigned char>(set[-2]) <= c && c <= static_cast<unsigned char>(*set))
                return wanted;
        }
        else if (static_cast<unsigned char>(*set) == c)
            return wanted;
    return !wanted;
}

/// Long ones take time at each place of the text.
inline void PatternMatcher::WorkOnSet(std::ptrdiff_t length)
{
    if (constexpr std::ptrdiff_t inStep = 32; length > inStep) [[unlikely]]
        Work(length / inStep);
}

/// An item is what matches one character: "a", ".", "%a" or "[a-z]".
inline Place PatternMatcher::FindItemEnd(Place pattern)
{
    const char first = *pattern++;
    if (first == '%')
    {
        if (pattern == patternEnd)
            Raise("malformed pattern (ends with '%%')");
        return pattern + 1;
    }
    if (first != '[')
        return pattern;
    const Place start = pattern;
    pattern += *pattern == '^';
    // One character is taken before the first look for "]", so "[]]" is a set that holds just the
    // bracket.
    do
    {
        if (pattern == patternEnd)
            Raise("malformed pattern (missing ']')");
        // Skips the character behind "%", so that "%]" doesn't close the set.
        if (*pattern++ == '%' && pattern < patternEnd)
            ++pattern;
    } while (*pattern != ']');
    WorkOnSet(pattern - start);
    return pattern + 1;
}

inline bool PatternMatcher::Fits(Place place, Place item, Place itemEnd)
{
    // The zero behind the text can be read but isn't part of it, so not even "." fits there.
    if (place >= textEnd)
        return false;
    const int c = static_cast<unsigned char>(*place);
    switch (*item)
    {
    case '.':
        return true;
    case '%':
        return IsOfClass(c, static_cast<unsigned char>(item[1]));
    case '[':
        WorkOnSet(itemEnd - item);
        return IsInSet(c, item, itemEnd - 1);
    default:
        return static_cast<unsigned char>(*item) == c;
    }
}

/// The rest of the pattern decides how often the item is taken: first as often as it fits, or for "-" as
/// seldom as possible.
Place PatternMatcher::MatchRepeated(Place place, Place item, Place itemEnd)
{
    const Place rest = itemEnd + 1;
    if (*itemEnd == '-')
        for (;; ++place)
        {
            if (const Place end = Match(place, rest))
                return end;
            if (!Fits(place, item, itemEnd))
                return nullptr;
        }

    // MatchRest has already seen the item fit here once, so "+" can count that one as taken.
    const Place first = place + (*itemEnd == '+');
    for (place = first; Fits(place, item, itemEnd);)
        ++place;
    Work((place - first) / 8);
    // Gives back one character at a time. For "a*ab" on "aaab", the item takes three, the rest
    // fails there, and with two taken it fits.
    for (; place >= first; --place)
        if (const Place end = Match(place, rest))
            return end;
    return nullptr;
}

Place PatternMatcher::MatchBalanced(Place place, Place pair)
{
    if (pair >= patternEnd - 1)
        Raise("malformed pattern (missing arguments to '%%b')");
    if (*place != pair[0])
        return nullptr;
    const Place first = place;
    // The closing character is tested first, so a pair of equal ones, as in "%b||", ends at the
    // next one instead of nesting. In "(a(b))" the count goes 1, 2, 1, 0.
    for (int unclosed = 1; ++place < textEnd;)
        if (*place == pair[1])
        {
            if (--unclosed == 0)
                break;
        }
        else if (*place == pair[0])
            ++unclosed;
    Work((place - first) / 8);
    return place < textEnd ? place + 1 : nullptr;
}

Place PatternMatcher::OpenCapture(Place place, Place pattern, std::ptrdiff_t kind)
{
    if (captured >= mostCaptures)
        Raise("too many captures");
    captures[captured++] = {place, kind};
    const Place end = Match(place, pattern);
    // A failed match frees the slot again, so that the next try numbers its captures from the same
    // point.
    captured -= !end;
    return end;
}

Place PatternMatcher::CloseCapture(Place place, Place pattern)
{
    int innermost = captured - 1;
    while (innermost >= 0 && captures[innermost].length != open)
        --innermost;
    if (innermost < 0)
        Raise("invalid pattern capture");
    captures[innermost].length = place - captures[innermost].start;
    const Place end = Match(place, pattern);
    // Open again, since an earlier choice may reach this bracket at another place.
    if (!end)
        captures[innermost].length = open;
    return end;
}

Place PatternMatcher::MatchCapture(Place place, char digit)
{
    const int index = digit - '1';
    if (index < 0 || index >= captured || captures[index].length == open)
        Raise("invalid capture index %%%d", index + 1);
    const Capture& capture = captures[index];
    // A captured position has a negative length and no text to compare, so it never matches.
    if (capture.length < 0 || textEnd - place < capture.length)
        return nullptr;
    Work(capture.length / 64);
    return std::memcmp(capture.start, place, capture.length) ? nullptr : place + capture.length;
}

/// Goes past the set, before which one character isn't in it and the next one is.
Place PatternMatcher::MatchFrontier(Place place, Place& set)
{
    if (*set != '[')
        Raise("missing '[' after '%%f' in pattern");
    // The caller's pattern moves behind the set here, while first keeps its start. The order
    // matters: last is taken from the moved one and is the closing bracket.
    const Place first = std::exchange(set, FindItemEnd(set)), last = set - 1;
    // The start of the text counts as a zero before it, and at the end the zero behind it is read.
    // So "%f[%a]" can match before the first letter and "%f[%z]" at the end.
    const int before = place == text ? 0 : static_cast<unsigned char>(place[-1]);
    return !IsInSet(before, first, last) && IsInSet(static_cast<unsigned char>(*place), first, last)
               ? place
               : nullptr;
}

Place PatternMatcher::Match(Place place, Place pattern)
{
    // Bounds the recursion, and with it the use of the C stack.
    if (++depth > deepest)
        Raise("pattern too complex");
    Work(1);
    const Place end = MatchRest(place, pattern);
    --depth;
    return end;
}

[[gnu::always_inline]] inline Place PatternMatcher::MatchRest(Place place, Place pattern)
{
    // A null from one of the helpers below ends the loop and is returned as the failure.
    while (place && pattern != patternEnd)
    {
        const char next = pattern[1];
        switch (*pattern)
        {
        case '(':
            return next == ')' ? OpenCapture(place, pattern + 2, position)
                               : OpenCapture(place, pattern + 1, open);
        case ')':
            return CloseCapture(place, pattern + 1);
        case '$':
            // Anywhere but at the end of the pattern, "$" is an ordinary character.
            if (pattern + 1 == patternEnd)
                return place == textEnd ? place : nullptr;
            break;
        case '%':
            if (next == 'b')
            {
                // Saves the call where it would fail anyway. A pattern that lacks one of the two
                // characters still goes on to MatchBalanced, which raises the error.
                if (pattern + 3 < patternEnd && *place != pattern[2]) // as nearly everywhere
                    return nullptr;
                place = MatchBalanced(place, pattern + 2);
                pattern += 4;
                continue;
            }
            if (next == 'f')
            {
                place = MatchFrontier(place, pattern += 2);
                continue;
            }
            if (next >= '0' && next <= '9')
            {
                place = MatchCapture(place, next);
                pattern += 2;
                continue;
            }
        }

        const Place itemEnd = FindItemEnd(pattern);
        const char repeat = *itemEnd;
        if (!Fits(place, pattern, itemEnd))
        {
            // These three allow the item to be missing, so the pattern goes on behind it at the
            // same place. "+" needs it at least once.
            if (repeat != '*' && repeat != '?' && repeat != '-')
                return nullptr;
            pattern = itemEnd + 1;
        }
        else if (repeat == '*' || repeat == '+' || repeat == '-')
            return MatchRepeated(place, pattern, itemEnd);
        else if (repeat == '?')
        {
            pattern = itemEnd + 1;
            // Tried with the item first. If the rest fails, the loop goes on without it: "a?ab"
            // matches "ab" only this way.
            if (const Place end = Match(place + 1, pattern))
                return end;
        }
        else
        {
            // Plain items stay in this loop, so a long pattern of them uses up no depth.
            ++place;
            pattern = itemEnd;
        }
    }
    return place;
}
