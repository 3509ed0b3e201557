/*
 * Builds a test landscape as plain triangles, the same at each run, and answers how high its
 * ground is. The constructor lays a grid of heights first, because bridges, houses, crates and
 * ladders all ask GetGround where to stand. AddBox appends them to the same surface, behind the
 * vertices of the ground. A copy with a sheet of water is taken at the end, so it holds everything
 * built before.
 */
#include "support/Battlefield.h"

#include "engine/math/Maths.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace
{
float GetRiver(float x) // its middle
{
    return 60 * std::sin(x / 140) + 30;
}

// Up to 12 from the river's middle, measured along z, the bed lies at 8, below waterLevel. From
// there it climbs to the full hills at 42, which is why houses keep more than 45 away.
float MakeHeight(float x, float z)
{
    const float hills = 20 + 35 * Noise(x / 270, z / 270) + 10 * Noise(x / 80 + 9, z / 80);
    return SmoothStep(8, hills, (std::fabs(z - GetRiver(x)) - 12) / 30);
}
} // namespace

Battlefield::Battlefield(int houseCount)
{
    AddGround();
    AddBridges();

    // A fixed seed and scaling by hand: the standard prescribes the numbers of mt19937 but not how
    // its distributions use them. Another draw in between would move everything placed after it.
    std::mt19937 random(7);
    const auto between = [&](float low, float high) {
        return low + (high - low) * static_cast<float>(random() & 0xffffff) / 0x1000000;
    };
    while (static_cast<int>(houses.size()) < houseCount)
    {
        const float x = between(-480, 480), z = between(-480, 480), width = between(6, 14),
                    depth = between(6, 14);
        // A place by the river is dropped after its four draws, and the loop goes on until there
        // are enough houses.
        if (std::fabs(z - GetRiver(x)) > 45)
            AddHouse({GetGround(x, z), Vector3::one, Quaternion::Euler({0, between(0, 360), 0})}, width,
                     depth);
    }
    for (int crate = 0; crate < 500; ++crate)
    {
        const float x = between(-490, 490), z = between(-490, 490), side = between(0.8f, 2.8f);
        // The centre is only a third of a side up, so a crate sinks in by a sixth: with a side of
        // 2.4 it goes 0.4 into the ground and stands 2 above it.
        AddBox({GetGround(x, z), Vector3::one, Quaternion::Euler({0, between(0, 360), 0})}, {0, side / 3, 0},
               Vector3::one * side);
    }

    withWater = surface;
    const int first = static_cast<int>(withWater.vertices.size());
    for (const float x : {-500.0f, 500.0f})
        for (const float z : {-500.0f, 500.0f})
            withWater.vertices.emplace_back(x, waterLevel, z);
    // Corners are numbered with z running faster than x. Both triangles turn the same way as those
    // of the ground, so the water faces up.
    for (const int corner : {0, 1, 2, 2, 1, 3})
        withWater.triangles.push_back(first + corner);
}

void Battlefield::AddGround()
{
    constexpr int row = cells + 1;
    for (int i = 0; i < row * row; ++i)
    {
        const float x = static_cast<float>(i % row) * size / cells - size / 2,
                    z = static_cast<float>(i / row) * size / cells - size / 2;
        heights.push_back(MakeHeight(x, z));
        surface.vertices.emplace_back(x, heights.back(), z);
        // The last column and row begin no cell. The two triangles share the diagonal from i + 1
        // to i + row, and GetHeight has to split cells along the same one.
        if (i % row < cells && i / row < cells)
            for (const int corner : {i, i + row, i + 1, i + 1, i + row, i + row + 1})
                surface.triangles.push_back(corner);
    }
    surface.terrainVertices = row * row;
}

void Battlefield::AddBridges()
{
    for (const float x : {-380.0f, -130.0f, 120.0f, 350.0f})
    {
        const float z = GetRiver(x);
        const Vector3 from = GetGround(x, z - 40), to = GetGround(x, z + 40);
        // Two metres longer than the gap, so each end runs one metre into the bank.
        AddBox({(from + to) / 2, Vector3::one, Quaternion::LookRotation(to - from)}, {},
               {6, 0.5f, Distance(from, to) + 2});
    }
}

/// Five walls around a door, and a roof that a ladder behind the first thirty houses leads to.
void Battlefield::AddHouse(const Volume& house, float width, float depth)
{
    constexpr float door = 1.8f, thick = 0.3f;
    // The front wall is what the door leaves over: with a width of 10, two pieces of 4.1 whose
    // centres are 2.95 from the middle. Walls reach from 1.5 below the floor to 3.5 above it, so a
    // slope opens no gap beneath them.
    const float side = (width - door) / 2;
    AddBox(house, {-width / 2, 1, 0}, {thick, 5, depth});
    AddBox(house, {width / 2, 1, 0}, {thick, 5, depth});
    AddBox(house, {0, 1, -depth / 2}, {width, 5, thick});
    AddBox(house, {-(door + side) / 2, 1, depth / 2}, {side, 5, thick});
    AddBox(house, {(door + side) / 2, 1, depth / 2}, {side, 5, thick});
    AddBox(house, {0, 3.6f, 0}, {width + 0.4f, 0.2f, depth + 0.4f});
    houses.push_back(house.center);
    if (houses.size() > 30)
        return;
    const Vector3 foot = house.ToWorld({0, 0, -depth / 2 - 1.2f});
    // The foot takes its height from the terrain, not from the house's floor. The top lies on the
    // upper face of the roof, 3.6 + 0.1, and 0.8 inside the back wall.
    ladders.push_back({GetGround(foot.x, foot.z), house.ToWorld({0, 3.7f, -depth / 2 + 0.8f})});
}

void Battlefield::AddBox(const Volume& frame, const Vector3& center, const Vector3& extent)
{
    // Bits 0, 1 and 2 of a corner's number choose the high side in x, y and z, so corner 6 is low
    // in x and high in y and z. The order within a face makes it look outwards; reversing one
    // would turn it inside out.
    static constexpr int faces[6][4] = {{0, 4, 6, 2}, {1, 3, 7, 5}, {0, 1, 5, 4},
                                        {2, 6, 7, 3}, {0, 2, 3, 1}, {4, 5, 7, 6}};
    const int first = static_cast<int>(surface.vertices.size());
    for (int i = 0; i < 8; ++i)
    {
        const Vector3 corner{i & 1 ? 0.5f : -0.5f, i & 2 ? 0.5f : -0.5f, i & 4 ? 0.5f : -0.5f};
        surface.vertices.push_back(frame.ToWorld(center + corner * extent));
    }
    for (const auto& face : faces)
        for (const int i : {0, 1, 2, 0, 2, 3})
            surface.triangles.push_back(first + face[i]);
}

// Height of the bare terrain, without bridges or houses. For x = 1, z = 2 the grid position is
// 128.256, 128.512, so u + v = 0.768 picks the first triangle of cell 128, 128. Beyond the edge
// the outermost cell's slope is continued.
float Battlefield::GetHeight(float x, float z) const
{
    const float across = (x + size / 2) * cells / size, along = (z + size / 2) * cells / size;
    const int i = std::clamp(static_cast<int>(across), 0, cells - 1),
              j = std::clamp(static_cast<int>(along), 0, cells - 1);
    const float u = across - static_cast<float>(i), v = along - static_cast<float>(j);
    const auto at = [&](int column, int row) { return heights[row * (cells + 1) + column]; };
    if (u + v < 1)
        return at(i, j) + (at(i + 1, j) - at(i, j)) * u + (at(i, j + 1) - at(i, j)) * v;
    return at(i + 1, j + 1) + (at(i, j + 1) - at(i + 1, j + 1)) * (1 - u) +
           (at(i + 1, j) - at(i + 1, j + 1)) * (1 - v);
}
