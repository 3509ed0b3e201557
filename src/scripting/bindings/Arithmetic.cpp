#include "scripting/bindings/Arithmetic.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>

/// "F2" and "0.00" both ask for two digits behind the point.
std::string PrintNumbers(const float* numbers, int count, const std::string& format)
{
    const std::size_t point = format.find('.');
    int digits = 0;
    if (point != std::string::npos)
        digits = static_cast<int>(format.size() - point) - 1;
    else if (format.size() > 1 && std::isdigit(static_cast<unsigned char>(format[1])))
        digits = format[1] - '0';
    std::string text;
    for (int i = 0; i < count; ++i)
        text += fmt::format("{}{:.{}f}", i ? ", " : "(", numbers[i], std::min(digits, 9));
    return text + ")";
}

int HashNumbers(const float* numbers, int count)
{
    std::size_t hash = 0;
    for (int i = 0; i < count; ++i)
        hash = hash * 31 + std::hash<float>()(numbers[i]);
    return static_cast<int>(hash % 2147483647);
}
