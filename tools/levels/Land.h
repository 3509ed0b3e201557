#pragma once

#include "LevelPlan.h"
#include "PlaneField.h"

#include "engine/math/Vector3.h"

/// The ground of a level: coast and hills, cut by rivers, levelled for places, roads and buildings.
class Land
{
public:
    struct Span // a stretch of road over water
    {
        Vector3 from, to;
        float width;
    };
    struct Paint // shares, painted over each other in this order
    {
        float earth, sand, rock, paving;
    };

    explicit Land(const LevelPlan& plan);

    float GetHeight(const Vector2& place) const;
    float GetSlope(const Vector2& place) const;                         // degrees
    float GetToRoad(const Vector2& place) const { return road[place]; } // its edge; negative on the road
    Paint GetPaint(const Vector2& place) const;
    void MakeRoom(const Vector2& at, const Vector2& size, float turn); // for a building

    std::vector<Span> bridges;

private:
    struct Step // of a road, every two metres
    {
        Vector2 at;
        float height;
        bool isFixed, isWet;
    };

    static constexpr int cells = 256;

    /// Makes new heights from the old ones.
    void Each(const std::function<float(const Vector2& place, float height)>& shape);
    float GetCorner(int column, int row) const;

    float GetNatural(const Vector2& place) const;
    float GetHill(const LevelPlan::Hill& hill, const Vector2& place, const Vector2& bent) const;
    float GetRim(const Vector2& place, const Vector2& bent) const;
    void Cut(const LevelPlan::River& river);
    void Build(const LevelPlan::Flat& flat);
    void Build(const LevelPlan::Road& line);
    void AddBridges(const std::vector<Step>& steps, float width);
    std::vector<Step> GetSteps(const LevelPlan::Road& line) const;

    const LevelPlan& plan;
    const float cell;
    std::vector<float> heights;
    PlaneField road, worn, paved; // metres to the nearest road, how bare the ground is, and how many stones
};
