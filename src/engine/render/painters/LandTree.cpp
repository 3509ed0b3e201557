#include "engine/render/painters/LandTree.h"

#include "engine/render/Terrain.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float reach = 1.6f;      // patches away, from where on one is fine enough; less would tear the land
constexpr float coarsening = 3.2f; // metres a quad for each pixel of tolerance
constexpr int left = 1, right = 2, back = 4, ahead = 8;
} // namespace

void LandTree::Span::Add(const Span& other)
{
    low = std::min(low, other.low);
    high = std::max(high, other.high);
}

void LandTree::Update(const Terrain& terrain, int from, int to)
{
    const int side = terrain.GetSide();
    if (count != (side - 1) / quads)
    {
        count = (side - 1) / quads;
        spans.clear();
        for (int wide = count; wide > 0; wide /= 2)
            spans.emplace_back(static_cast<std::size_t>(wide) * wide);
        from = 0;
        to = side;
    }
    std::vector<float> heights(static_cast<std::size_t>(quads + 1) * side);
    for (int z = std::max(from - 1, 0) / quads; z < count && z * quads < to; ++z)
    {
        terrain.GetHeights({0, z * quads, side, quads + 1}, heights.data());
        for (int x = 0; x < count; ++x)
        {
            Span span;
            for (int row = 0; row <= quads; ++row)
                for (int i = 0; i <= quads; ++i)
                {
                    const float height = heights[static_cast<std::size_t>(row) * side + x * quads + i];
                    span.Add({height, height});
                }
            spans[0][static_cast<std::size_t>(z) * count + x] = span;
        }
    }
    for (std::size_t level = 1; level < spans.size(); ++level)
    {
        const int wide = count >> level;
        for (int i = 0; i < wide * wide; ++i)
        {
            Span span;
            for (const int child : {0, 1, 2, 3})
                span.Add(At(i % wide * 2 + child % 2, i / wide * 2 + child / 2, static_cast<int>(level) - 1));
            spans[level][i] = span;
        }
    }
}

struct LandTree::Search
{
    /// Depends on places alone and not on heights, so that neighbours agree on who is larger.
    bool IsSplit(int x, int z, int level) const
    {
        const float width = patch * static_cast<float>(1 << level);
        const float u = (static_cast<float>(x) + 0.5f) * width - eye.x,
                    v = (static_cast<float>(z) + 0.5f) * width - eye.z;
        return level > 0 && (std::hypot(u, eye.y, v) < reach * width || width / quads > coarsest);
    }

    const View& view;
    Vector3 corner; // of the land, in the world
    Vector3 eye;    // from there, above the ground below it
    float patch;    // metres that the smallest patches are wide
    float coarsest; // metres that a quad may be wide
};

std::vector<LandTree::Patch> LandTree::Find(const Terrain& terrain, const View& view) const
{
    const Vector3 corner =
        terrain.GetTransform().GetPosition() - Vector3{terrain.size / 2, 0, terrain.size / 2};
    Vector3 eye = view.eye.position - corner;
    eye.y = view.eye.position.y - terrain.GetHeight(view.eye.position.x, view.eye.position.z);
    std::vector<Patch> found;
    Visit({view, corner, eye, terrain.size / static_cast<float>(count), coarsening * terrain.errorTolerance},
          0, 0, static_cast<int>(spans.size()) - 1, found);
    return found;
}

void LandTree::Visit(const Search& search, int x, int z, int level, std::vector<Patch>& found) const
{
    const Span& span = At(x, z, level);
    const float width = search.patch * static_cast<float>(1 << level),
                radius = std::hypot(width * 0.71f, (span.high - span.low) / 2);
    const Vector3 middle =
        search.corner + Vector3{(static_cast<float>(x) + 0.5f) * width, (span.low + span.high) / 2,
                                (static_cast<float>(z) + 0.5f) * width};
    if (!search.view.Sees(middle, radius))
        return;
    if (search.IsSplit(x, z, level))
    {
        for (const int child : {0, 1, 2, 3})
            Visit(search, x * 2 + child % 2, z * 2 + child / 2, level - 1, found);
        return;
    }
    const int last = (count >> level) - 1;
    const auto isLarger = [&](int i, int k, int side) { // a neighbour whose parent isn't split
        const bool exists = i >= 0 && k >= 0 && i <= last && k <= last;
        return exists && !search.IsSplit(i / 2, k / 2, level + 1) ? side : 0;
    };
    const int coarser = isLarger(x - 1, z, left) | isLarger(x + 1, z, right) | isLarger(x, z - 1, back) |
                        isLarger(x, z + 1, ahead);
    found.push_back({x * quads << level, z * quads << level, level, coarser, middle, radius});
}
