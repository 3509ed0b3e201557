#pragma once

#include "engine/scene/Behaviour.h"

#include <array>
#include <map>

class Fighter;

/// Counts what each weapon does in a battle, and over which distance.
class WeaponRecord : public Behaviour
{
public:
    static WeaponRecord& Begin(); // once the level has started

    void Update() override;

    void HandOutAll();              // from now on bots carry whatever the catalogue has
    std::string PrintTable() const; // hits out of a hundred shots

    int reloads = 0;

private:
    static constexpr std::array distances{10, 20, 40, 60, 100, 150, 1000}; // metres
    struct Use
    {
        std::array<int, distances.size()> shots{}, hits{};
        int kills = 0;
    };

    static std::size_t GetRange(const Fighter& a, const Fighter& b); // its place among the distances
    void Listen(Fighter& actor);
    Use* Find(const Fighter& actor); // of what he holds

    std::map<std::string, Use> uses;
    std::map<std::uint64_t, bool> reloading; // by soldier
    int next = 0;                            // in the catalogue
    bool handsOutAll = false;
};
