#pragma once

#include <optional>

/// How this machine could reach others.
enum class Reachability
{
    None,
    Carrier, // at the expense of a phone's contract
    Local
};

struct Network
{
    static Reachability GetReachability();

    static inline std::optional<Reachability> assumed; // tests say what it is like
};
