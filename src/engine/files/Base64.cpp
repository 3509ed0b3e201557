/*
 * Turns bytes into Base64 and back, three bytes to four letters, with one table for each
 * direction.
 */
#include "engine/files/Base64.h"

#include "engine/files/ContentError.h"

#include <array>

namespace
{
constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr std::array<signed char, 256> values = [] {
    std::array<signed char, 256> made{};
    // -1 marks whatever isn't a letter of Base64.
    made.fill(-1);
    for (std::size_t i = 0; i < letters.size(); ++i)
        made[static_cast<unsigned char>(letters[i])] = static_cast<signed char>(i);
    return made;
}();
} // namespace

std::string EncodeBase64(std::string_view bytes)
{
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3)
    {
        // Places behind the end count as 0, so that the last group is complete as well.
        const auto at = [&](std::size_t place) {
            return place < bytes.size() ? static_cast<unsigned char>(bytes[place]) : 0u;
        };
        const unsigned three = at(i) << 16 | at(i + 1) << 8 | at(i + 2);
        for (int shift = 18; shift >= 0; shift -= 6)
            text += letters[three >> shift & 63];
    }
    // Four bytes leave 4 % 3 = 1 in the last group, so 2 are missing and two letters become '='.
    // The outer % 3 turns 3 into 0 for full groups.
    const std::size_t missing = (3 - bytes.size() % 3) % 3;
    text.replace(text.size() - missing, missing, missing, '=');
    return text;
}

std::string DecodeBase64(std::string_view text)
{
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    unsigned bits = 0, letterCount = 0, endCount = 0;
    for (const char letter : text)
    {
        if (letter == ' ' || (letter >= '\t' && letter <= '\r'))
            continue;
        // '=' fills its group with zero bits, and nothing but more of them or white space may
        // follow.
        const int value = letter == '=' ? 0 : values[static_cast<unsigned char>(letter)];
        endCount += letter == '=';
        if (value < 0 || (endCount > 0 && letter != '='))
            throw ContentError("this is not Base64");
        // Older letters are shifted out at the top; just the lowest 24 bits are used.
        bits = bits << 6 | static_cast<unsigned>(value);
        if (++letterCount % 4 == 0)
            for (int shift = 16; shift >= 0; shift -= 8)
                bytes += static_cast<char>(bits >> shift);
    }
    if (letterCount % 4 != 0 || endCount > 2)
        throw ContentError("this Base64 text is cut off");
    // "QQ==" gives the bytes 'A', 0, 0, and the two '=' take the zeros away again.
    bytes.resize(bytes.size() - endCount);
    return bytes;
}
