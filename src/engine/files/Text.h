#pragma once

#include <string>

/// For names whose case doesn't matter. Only the letters A to Z have one here, whatever the language.
inline std::string ToLower(std::string text)
{
    for (char& letter : text)
        if (letter >= 'A' && letter <= 'Z')
            letter += 'a' - 'A';
    return text;
}

inline std::string ToUpper(std::string text)
{
    for (char& letter : text)
        if (letter >= 'a' && letter <= 'z')
            letter -= 'a' - 'A';
    return text;
}
