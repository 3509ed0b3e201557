#pragma once

#include <memory>
#include <string>
#include <variant>
#include <vector>

/// The running program, as a platform's libraries want to be given it.
struct Activity
{
    bool operator==(const Activity&) const = default;
};

using BridgeValue = std::variant<std::string, int, bool, Activity>;

/// How the game reaches what a platform or a publisher adds to it: stores, adverts, counters. Their classes
/// and methods go by names, and they answer with PostMessage. On a computer there are none.
class Bridge
{
public:
    virtual ~Bridge() = default;

    virtual bool Knows(const std::string& library) const = 0;
    /// Throws whatever goes wrong there.
    virtual bool Call(const std::string& library, const std::string& method,
                      const std::vector<BridgeValue>& values) = 0;

    static bool Has(const std::string& library) { return installed && installed->Knows(library); }

    static inline std::unique_ptr<Bridge> installed;
};
