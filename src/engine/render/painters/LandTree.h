#pragma once

#include "engine/render/painters/View.h"

#include <array>
#include <vector>

class Terrain;

/// Cuts land into patches of equally many quads: small ones near the eye, large ones far away. Neighbours
/// differ by one size at most. Far away, where triangles are thinner than a pixel, software leaves out every
/// other corner, but for those of shores: narrow rivers would lose their beds.
class LandTree
{
public:
    static constexpr int quads = 16; // of a patch, each way

    /// How many quads lie from one corner that is drawn to the next: within a patch, then along its left,
    /// right, back and front, which fit its neighbours.
    using Steps = std::array<int, 5>;

    struct Patch
    {
        int x, z;  // its first corner
        int level; // each quad is 2^level cells wide
        Steps steps;
        Vector3 middle;
        float radius;
    };

    /// Learns how high the land is between these rows of corners.
    void Update(const Terrain& terrain, int from, int to);

    std::vector<Patch> Find(const Terrain& terrain, const View& view) const;

private:
    struct Span
    {
        float low = 1e9f, high = -1e9f;
        void Add(const Span& other);
    };
    struct Search;

    void Visit(const Search& search, int x, int z, int level, std::vector<Patch>& found) const;
    int GetStep(const Search& search, int x, int z, int level) const;
    const Span& At(int x, int z, int level) const { return spans[level][z * (count >> level) + x]; }

    int count = 0;                        // of the smallest patches, each way
    std::vector<std::vector<Span>> spans; // by level, row by row
};
