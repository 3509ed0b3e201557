#pragma once

#include "Land.h"
#include "Obstacles.h"

#include <random>

enum class Walker
{
    Soldier,
    Car,
    Boat
};

struct Way
{
    std::vector<Vector2> steps; // none: there is no way
    float length = 0, steepest = 0;
};

/// How a kind of thing stands, and what stays free around it: kinds.json.
struct PlacingRule
{
    static void Describe(Class<PlacingRule>& type);

    std::string stands = "upright"; // or level, tilted, stepped, afloat
    std::vector<Vector2> doors;
    bool clear = false;   // nothing is scattered on it
    bool paved = false;   // nor does grass grow through it
    bool onRoads = false; // it may stand there
    std::string model;    // whose room it takes; empty: that of its own name
    std::string spawner;  // what enters there: a car, boat, aircraft or turret; empty: it is a thing itself
};

/// Where boats run ashore.
struct Beach
{
    Vector2 at;        // on the waterline
    float turn, width; // towards the land; metres
};

/// A level built from its plan: the ground, everything on it, and where soldiers enter the battle.
class GeneratedLevel
{
public:
    struct Spawns
    {
        std::vector<Vector2> normal, contested;
    };
    static constexpr float reach = 6; // metres: cover nearer than that is beside the way

    GeneratedLevel(const std::string& folder, const std::string& name);
    GeneratedLevel(const GeneratedLevel&) = delete;

    float GetFloor(const Vector2& place) const; // ground, or the deck of a bridge
    const Land::Span* FindBridge(const Vector2& place) const;
    bool Sees(const Vector2& from, const Vector2& to) const; // one standing soldier another
    bool IsPassable(const Vector2& place, Walker walker) const;
    Way FindWay(const Vector2& from, const Vector2& to, Walker walker) const;
    const Footprint& GetFootprint(const std::string& kind) const;
    Vector2 GetReach(const std::string& kind) const { return GetFootprint(kind).GetReach(); }
    PlacingRule GetRule(const std::string& kind) const;

    const LevelPlan plan;
    Land land;
    std::vector<PlacedThing> placed;
    std::vector<Spawns> spawns;  // in the order of the plan's points
    std::vector<Beach> beaches;  // of places that boats come to
    PlaneField toSolid, toCover; // metres

private:
    std::vector<LevelPlan::Item> GetItems() const;
    void MakeRoom(const std::vector<LevelPlan::Item>& items);
    std::string GetModel(const std::string& kind) const;
    void LayRoads();
    void Lay(const std::string& kind, const Vector2& from, const Vector2& to, float length, float height);
    void Put(const LevelPlan::Item& item);
    void Line(const LevelPlan::Row& row);
    void LineWithPoles(const LevelPlan::Road& road);
    void Measure();

    void Keep(const Vector2& from, const Vector2& to, float radius); // nothing is scattered here
    void KeepPlaces();
    bool IsFree(const LevelPlan::Item& item, const Vector2& half) const;
    bool Fits(const LevelPlan::Item& item, float slope) const;

    void Scatter(const LevelPlan::Zone& zone);
    void CoverPlace(const LevelPlan::Capture& point);
    void CoverWay(const LevelPlan::Link& link);
    bool CoverStep(const Vector2& place, const Vector2& ahead, const std::vector<std::string>& kinds);

    bool CanLand(const Beach& beach) const;
    std::vector<Beach> FindBeaches(const LevelPlan::Capture& point) const;
    Spawns FindSpawns(const LevelPlan::Capture& point) const;
    std::vector<Vector2> ChooseSpawns(const LevelPlan::Item& around, const Vector2& flag, float least,
                                      float apart, std::size_t count, const std::vector<Vector2>& eyes) const;

    float GetRandom(float from, float to);
    Vector2 GetSomewhere(const Vector2& around, float inner, float radius);
    const std::string& Pick(const std::vector<std::string>& kinds) { return kinds[random() % kinds.size()]; }

    mutable Obstacles obstacles; // reads models when they are first needed
    std::map<std::string, PlacingRule> rules;
    PlaneField kept; // 0 where nothing may be scattered
    std::mt19937 random{7};
};

inline bool IsTree(const std::string& kind)
{
    return kind.starts_with("tree") || kind.starts_with("pine");
}
