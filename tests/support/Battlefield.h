#pragma once

#include "engine/navigation/BoxSettings.h"

/// A square kilometre of hills with a river, bridges, houses with doors and flat roofs, and ladders.
struct Battlefield
{
    explicit Battlefield(int houses = 300);

    float GetHeight(float x, float z) const;
    Vector3 GetGround(float x, float z) const { return {x, GetHeight(x, z), z}; }

    struct Ladder
    {
        Vector3 bottom, top;
    };

    static constexpr int cells = 256;
    static constexpr float size = 1000, waterLevel = 12;
    std::vector<float> heights;
    std::vector<Vector3> houses; // the middles of their floors
    std::vector<Ladder> ladders;
    Surface surface, withWater;

private:
    void AddGround();
    void AddBridges();
    void AddHouse(const Volume& house, float width, float depth);
    void AddBox(const Volume& frame, const Vector3& center, const Vector3& size);
};
