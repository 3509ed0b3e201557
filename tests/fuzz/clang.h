#pragma once

#include <version>

// Debian's clang lacks it, but for this the game compiles with both.
#ifndef __cpp_lib_source_location
namespace std
{
struct source_location
{
    static constexpr source_location current(const char* function = __builtin_FUNCTION())
    {
        return {function};
    }
    constexpr const char* function_name() const { return name; }

    const char* name;
};
} // namespace std
#endif
