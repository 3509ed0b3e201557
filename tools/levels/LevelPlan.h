#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"
#include "engine/scene/types/RecordType.h"
#include "level/LevelColorGrading.h"

#include <string>
#include <vector>

/// A level as its designer writes it, in the JSON files beside this one. Metres and degrees; x east, z north,
/// the sea at height 0. A member that doesn't exist is refused.
struct LevelPlan
{
    using Points = std::vector<Vector2>;

    struct Item // ["house", x, z, turn, size]: the last two may be left out
    {
        bool operator==(const Item&) const = default;

        std::string kind;
        Vector2 at;
        float turn = 0, size = 1;
    };
    struct Hill
    {
        static void Describe(Class<Hill>& type);

        Vector2 at;
        float radius = 60, height = 20;
        float top = 0;    // radius of the plateau
        float cliffs = 0; // 0 smooth, 1 terraced
        float frayed = 1; // how uneven its sides are; less for mountains
        float peak = 0;   // a summit that high above the sea, whatever lies below it
    };
    struct River
    {
        static void Describe(Class<River>& type);

        Points points;
        float width = 20, depth = 3, banks = 14;
    };
    struct Lake // above the sea; its shore is as high as it needs
    {
        static void Describe(Class<Lake>& type);

        Vector2 at, size{100, 100};
        float turn = 0, level = 10, depth = 8, shore = 30;
        Points dams; // from end to end, two by two; the valley lies to their right
    };
    struct Flat // ground made level; without a height it keeps that of its middle
    {
        static void Describe(Class<Flat>& type);

        Vector2 at, size{40, 40};
        float turn = 0, height = -99, edge = 16, worn = 1;
        bool paved = false;  // with stones, right up to its edges
        bool runway = false; // asphalt along its second side, and nothing else on it
    };
    struct Road
    {
        static void Describe(Class<Road>& type);

        Points points;
        float width = 6, deck = 5; // deck: height of its bridges above the sea
        bool poles = false;        // that carry wires stand beside it
        bool climbs = false;       // evenly from place to place, whatever lies between
        float banks = 0;           // metres of ground that follow it; 0: few
    };
    struct Capture
    {
        static void Describe(Class<Capture>& type);

        std::string name, shortName, owner = "Neutral";
        Vector2 at, spawn; // where its soldiers gather, relative to `at`
        float turn = 0, captureRange = 20, captureRate = 1, protectRange = 60;
        std::vector<Item> items;        // relative to `at` and `turn`
        std::vector<std::string> cover; // what is added here where soldiers would find none
    };
    struct Link
    {
        static void Describe(Class<Link>& type);

        std::string from, to;
        bool land = true, water = false;
    };
    struct Zone // things scattered in a circle or a ring
    {
        static void Describe(Class<Zone>& type);

        std::vector<std::string> kinds;
        Vector2 at;
        float radius = 50, inner = 0, spacing = 6;
        float groves = 0; // share left empty
        float small = 1, large = 1;
    };
    struct Row // fences, walls and hedges along a line
    {
        static void Describe(Class<Row>& type);

        std::string kind;
        Points points;
        float step = 2, skip = 0; // skip: share of pieces that are missing
    };

    struct Layout // what a point is in one mode
    {
        static void Describe(Class<Layout>& type);

        std::string point, gameMode, role; // as the map editor's marker has them
    };

    struct Sound // that never ends
    {
        static void Describe(Class<Sound>& type);

        std::string clip; // in content/sounds
        Vector2 at;
        float reach = 100, volume = 1;
    };
    struct Breeze
    {
        static void Describe(Class<Breeze>& type);

        float towards = 60, strength = 1; // degrees to the right of north; 3: a storm
    };
    struct Air // the light of a day or a night, and what hangs in it
    {
        static void Describe(Class<Air>& type);

        Color sun;                 // or moon
        Vector2 from;              // degrees above the horizon, and to the right of north
        Color above, aside, below; // what sky, horizon and ground shine back
        Color haze;
        float density = 0;                     // of the haze, per metre
        Color ground;                          // below the horizon
        Color tint{0.502f, 0.502f, 0.502f, 1}; // of the sky
        float exposure = 1.3f;                 // how bright it is
    };

    static void Describe(Class<LevelPlan>& type);
    static LevelPlan Read(const std::string& file);
    void CheckPlaces() const; // throws if something lies beyond the land, or belongs to nobody known

    const Capture& Get(const std::string& point) const;
    int GetIndex(const std::string& point) const;
    std::vector<const Capture*> GetNeighbours(const Capture& point) const; // by land
    bool IsOnWater(const Capture& point) const;                            // boats come to it
    const Capture& GetNearest(const Vector2& place) const;

    std::string name, story, biome = "coast";
    float size = 512, base = 5, roll = 3, rim = 0, beach = 40;
    float gap = 9;      // metres to the nearest cover at a point,
    float stretch = 14; // and without any on the way to the next
    Points coast;       // none: land everywhere, closed in by a rim of hills
    Points valley;      // mountains stand around it
    float peaks = 280;  // how high they are
    float snow = 0;     // from that height on; 0: none
    std::vector<Hill> hills;
    std::vector<River> rivers;
    std::vector<Lake> lakes;
    std::vector<Flat> flats;
    std::vector<Road> roads;
    std::vector<Capture> points;
    std::vector<Link> links;
    std::vector<Layout> layouts;
    std::vector<Item> vehicles, items;
    std::vector<std::string> returning; // kinds of vehicles that are replaced once somebody has driven away
    std::vector<Row> rows;
    std::vector<Zone> zones;
    std::vector<Sound> sounds;
    Breeze wind;
    std::vector<std::string> ground{"grass", "earth", "sand", "rock", "paving"}; // textures in their places
    ColorGradingPreset grading = ColorGradingPreset::Default;
    Air day{.sun = {1, 0.925f, 0.788f, 1}, // a clear morning
            .from = {42, 52},
            .above = {0.6f, 0.733f, 0.918f, 1},
            .aside = {0.592f, 0.663f, 0.769f, 1},
            .below = {0.584f, 0.584f, 0.584f, 1},
            .haze = {0.655f, 0.851f, 0.98f, 1},
            .density = 0.0009f,
            .ground = {0.369f, 0.349f, 0.341f, 1}};
    Air night{.sun = {0.663f, 0.769f, 0.949f, 1}, // and a moonlit night
              .from = {38, 230},
              .above = {0.278f, 0.361f, 0.51f, 1},
              .aside = {0.243f, 0.302f, 0.42f, 1},
              .below = {0.196f, 0.227f, 0.302f, 1},
              .haze = {0.184f, 0.239f, 0.325f, 1},
              .density = 0.0016f,
              .ground = {0.102f, 0.11f, 0.133f, 1}};
    std::string middle; // the point both teams race for
    Vector3 eye, look;  // what players see before they enter: from where, and the middle of the picture
};

const MemberType& TypeFor(TypeTag<LevelPlan::Item>);
