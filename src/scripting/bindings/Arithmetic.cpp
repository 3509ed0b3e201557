/*
 * Helpers that scripts' number types and objects share: printing, hashing, conversion of color
 * tones and comparison.
 */
#include "scripting/bindings/Arithmetic.h"

#include "scripting/Running.h"
#include "scripting/ScriptValue.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <functional>

/// "F2" and "0.00" both ask for two digits behind the point.
std::string PrintNumbers(const float* numbers, int count, const std::string& format)
{
    const std::size_t point = format.find('.');
    int digits = 0;
    // "0.00" has 4 letters and its point at 1, which leaves 2 digits. Without a point the second
    // letter decides, and a format without a digit there prints whole numbers.
    if (point != std::string::npos)
        digits = static_cast<int>(format.size() - point) - 1;
    else if (format.size() > 1 && std::isdigit(static_cast<unsigned char>(format[1])))
        digits = format[1] - '0';
    digits = std::min(digits, 9);
    std::string text;
    for (int i = 0; i < count; ++i)
    {
        // With two digits the bound is 0.005, so -0.004 prints as 0.00.
        const bool isNothing = std::fabs(numbers[i]) < std::pow(10, -digits) / 2; // or it would read -0.0
        text += fmt::format("{}{:.{}f}", i ? ", " : "(", isNothing ? 0 : numbers[i], digits);
    }
    return text + ")";
}

int HashNumbers(const float* numbers, int count)
{
    std::size_t hash = 0;
    for (int i = 0; i < count; ++i)
        hash = hash * 31 + std::hash<float>()(numbers[i]);
    // The remainder fits an int and isn't negative.
    return static_cast<int>(hash % 2147483647);
}

float ToGamma(float tone)
{
    // The sRGB curve, straight near black; ToLinear reverses it.
    return tone <= 0.0031308f ? tone * 12.92f : 1.055f * std::pow(tone, 1 / 2.4f) - 0.055f;
}
float ToLinear(float tone)
{
    return tone <= 0.04045f ? tone / 12.92f : std::pow((tone + 0.055f) / 1.055f, 2.4f);
}

bool AreSame(const ScriptValue& a, const ScriptValue& b)
{
    lua_State* const lua = Running::now;
    a.Push(lua);
    b.Push(lua);
    // lua_compare follows a type's own __eq. Both values are popped afterwards.
    const bool areSame = lua_compare(lua, -2, -1, LUA_OPEQ);
    lua_pop(lua, 2);
    return areSame;
}
