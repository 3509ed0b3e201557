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
        float earth, sand, rock, paving, snow;
    };

    explicit Land(const LevelPlan& plan);

    float GetHeight(const Vector2& place) const;
    float GetWater(const Vector2& place) const;                         // of the sea, or a lake above it
    float GetSlope(const Vector2& place) const;                         // degrees
    float GetToRoad(const Vector2& place) const { return road[place]; } // its edge; negative on the road
    Paint GetPaint(const Vector2& place) const;
    void MakeRoom(const Vector2& at, const Vector2& size, float turn); // for a building
    void Pave(const Vector2& at, float radius);

    std::vector<Span> bridges;

private:
    struct Step // of a road, every two metres
    {
        Vector2 at;
        float height;
        bool isFixed, isWet;
    };

    /// Makes new heights from the old ones.
    using Shape = std::function<float(const Vector2& place, float height)>;
    void Each(const Shape& shape) { EachNear({}, plan.size, shape); }
    void EachNear(const Vector2& middle, float reach, const Shape& shape);
    float GetCorner(int column, int row) const;
    float GetSteepest(const Vector2& place) const; // degrees, among its neighbours too

    float GetNatural(const Vector2& place) const;
    float GetHill(const LevelPlan::Hill& hill, const Vector2& place, const Vector2& bent) const;
    float GetRim(const Vector2& place, const Vector2& bent) const;
    float GetMountains(const Vector2& place) const;
    void Cut(const LevelPlan::River& river);
    void Fill(const LevelPlan::Lake& lake);
    void Build(const LevelPlan::Flat& flat);
    void Build(const LevelPlan::Road& line);
    void AddBridges(const std::vector<Step>& steps, const LevelPlan::Road& line);
    std::vector<Step> GetSteps(const LevelPlan::Road& line) const;
    static void Climb(std::vector<Step>& steps);
    static void Smooth(std::vector<Step>& steps);

    const LevelPlan& plan;
    const int cells; // each way
    const float cell;
    std::vector<float> heights;
    PlaneField road, worn, paved; // metres to the nearest road, how bare the ground is, and how many stones
};
