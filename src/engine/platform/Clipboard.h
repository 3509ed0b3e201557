#pragma once

#include <string>

/// What was copied last, here or in any other program.
class Clipboard
{
public:
    static std::string GetText();
    static void SetText(const std::string& text);
};
