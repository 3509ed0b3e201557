#pragma once

#include <ctime>
#include <optional>

/// What day it is where the player is.
struct WallClock
{
    static std::time_t Now() { return set ? *set : std::time(nullptr); } // seconds since 1970
    static std::tm GetDate(std::time_t time = Now())
    {
        std::tm date{};
        localtime_r(&time, &date);
        return date;
    }
    static bool IsToday(std::time_t time)
    {
        const std::tm then = GetDate(time), now = GetDate();
        return then.tm_yday == now.tm_yday && then.tm_year == now.tm_year;
    }

    static inline std::optional<std::time_t> set; // by tests
};
