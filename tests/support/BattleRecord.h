#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

#include <array>
#include <set>

class Actor;

/// Watches a battle and keeps its figures.
class BattleRecord : public Behaviour
{
public:
    static BattleRecord& Begin(); // once the level has started

    void Update() override;

    float GetLongestIdle() const;    // seconds
    std::string PrintReport() const; // who stood idle and why, and who never shot

    int shots = 0, hits = 0, captures = 0;
    std::array<int, 2> kills{}; // by the killer's team
    std::set<std::uint64_t> vehiclesUsed;

private:
    /// What one soldier has done, and how long he has done nothing.
    struct Service
    {
        int shotsBefore = 0;
        int shots = 0, hits = 0, kills = 0, deaths = 0;
        Vector3 lastPlace;
        double activeAt = 0;   // game time
        float longestIdle = 0; // seconds
        std::string reason;
    };

    void Listen();
    void CountHitsOn(Actor& actor);
    void Watch(Actor& actor);
    Service& Get(const Actor& actor);

    std::vector<Service> services; // by actorIndex
};
