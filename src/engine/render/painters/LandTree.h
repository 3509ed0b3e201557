#pragma once

#include "engine/render/painters/View.h"

#include <vector>

class Terrain;

/// Cuts land into patches of equally many quads: small ones near the eye, large ones far away. Neighbours
/// differ by one size at most.
class LandTree
{
public:
    static constexpr int quads = 16; // of a patch, each way

    struct Patch
    {
        int x, z;    // its first corner
        int level;   // each quad is 2^level cells wide
        int coarser; // a bit for each side with a larger neighbour: left, right, back, ahead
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
    const Span& At(int x, int z, int level) const { return spans[level][z * (count >> level) + x]; }

    int count = 0;                        // of the smallest patches, each way
    std::vector<std::vector<Span>> spans; // by level, row by row
};
