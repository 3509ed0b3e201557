/*
 * Converts enumeration values to text and back, preferring names and falling back on numbers, so
 * that a value without a name survives the round trip.
 */
#include "maps/EnumEncoder.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

std::string EncodeEnum(const EnumType& type, int value)
{
    const auto found = std::ranges::find(type.GetValues(), value, &EnumType::Value::value);
    return found == type.GetValues().end() ? std::to_string(value) : found->name;
}

// Names are tried first, by exact match. Otherwise the whole text must be an int: "7" gives 7, but
// "7x", an empty text or a number too large for int throws.
int DecodeEnum(const EnumType& type, const std::string& text)
{
    for (const EnumType::Value& value : type.GetValues())
        if (value.name == text)
            return value.value;
    int number = 0;
    const char* const end = text.data() + text.size();
    if (const auto [rest, error] = std::from_chars(text.data(), end, number);
        error != std::errc() || rest != end)
        throw std::invalid_argument("Requested value '" + text + "' was not found.");
    return number;
}
