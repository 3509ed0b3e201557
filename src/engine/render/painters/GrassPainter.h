#pragma once

#include "engine/math/Color.h"
#include "engine/render/painters/LitProgram.h"

#include <map>
#include <random>
#include <vector>

class Terrain;

/// Grass, flowers and pebbles near the eye. Their places follow from the ground, so nobody stores them.
class GrassPainter
{
public:
    GrassPainter();
    void Draw(const Terrain& terrain, const View& view, int lighting);
    void Forget() { cells.clear(); } // after the ground has changed

private:
    enum Plant
    {
        Tuft,
        Flower,
        Pebble,
        PlantCount
    };
    struct Root
    {
        Vector3 at;
        float chance; // turn and size
        std::uint32_t color;
    };
    struct Cell
    {
        std::vector<Root> roots[PlantCount];
    };
    struct Form
    {
        GlHandle arrays{GlHandle::Arrays}, corners{GlHandle::Buffer}, roots{GlHandle::Buffer};
        int count = 0;
    };

    void SetForm(Plant plant, const std::vector<Vector3>& corners);
    void Find(Plant plant, const Terrain& terrain, const View& view, float reach);
    static Cell Sow(const Terrain& terrain, int x, int z);
    static void SowOne(const Terrain& terrain, const Vector3& at, std::minstd_rand& random, Cell& cell);

    Form forms[PlantCount];
    LitProgram programs;
    std::map<std::pair<int, int>, Cell> cells;
    std::vector<Root> seen; // of the plant that was sought last
};
