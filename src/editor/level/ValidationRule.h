#pragma once

#include <span>

/// Something that a map needs before others play it.
struct ValidationRule
{
    static std::span<const ValidationRule> FindAll();

    const char* message; // if it doesn't hold
    bool (*holds)();
    void (*openDetails)(); // leads to where it can be mended
};
