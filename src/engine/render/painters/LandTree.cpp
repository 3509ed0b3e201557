/*
 * Chooses the patches in which the land is drawn, small ones near the eye and larger ones further
 * off. Update keeps the lowest and highest ground of square patches in levels, from the smallest
 * at level 0 to one that covers the whole land. Find walks down from that one, drops what the view
 * doesn't see, splits what is too near or too coarse and reports the rest with the steps of its
 * four edges, so that neighbours of different fineness meet without gaps. Find relies on the
 * levels that Update has built.
 */
#include "engine/render/painters/LandTree.h"

#include "engine/render/Terrain.h"
#include "engine/render/Water.h"
#include "engine/scene/Active.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Screen.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float reach = 1.6f;      // patches away, from where on one is fine enough; less would tear the land
constexpr float coarsening = 3.2f; // metres a quad for each pixel of tolerance
} // namespace

void LandTree::Span::Add(const Span& other)
{
    low = std::min(low, other.low);
    high = std::max(high, other.high);
}

void LandTree::Update(const Terrain& terrain, int from, int to)
{
    const int side = terrain.GetSide();
    // A grid of another size makes all spans void, so the whole land is read again, whatever range
    // was asked for.
    if (count != (side - 1) / quads)
    {
        count = (side - 1) / quads;
        spans.clear();
        // With 16 patches a side the levels are 16, 8, 4, 2 and 1 wide. Halving covers the whole
        // land only if the count is a power of two.
        for (int wide = count; wide > 0; wide /= 2)
            spans.emplace_back(static_cast<std::size_t>(wide) * wide);
        from = 0;
        to = side;
    }
    std::vector<float> heights(static_cast<std::size_t>(quads + 1) * side);
    // Patches share the corners on their borders, so a change there concerns both. If patches were
    // 16 quads wide, a change from row 16 on would start with the patches of rows 0 to 16. The end
    // of the range is exclusive.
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
    // Larger patches take their spans from the four children below them, so the levels must be
    // done from fine to coarse.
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
        // A patch 32 m wide is split while its middle is less than 51.2 m from the eye, and at any
        // distance if its quads are too wide. Level 0 has no children and is never split.
        const float width = patch * static_cast<float>(1 << level);
        const float u = (static_cast<float>(x) + 0.5f) * width - eye.x,
                    v = (static_cast<float>(z) + 0.5f) * width - eye.z;
        return level > 0 && (std::hypot(u, eye.y, v) < reach * width || width / quads > coarsest);
    }

    const View& view;
    Vector3 corner;            // of the land, in the world
    Vector3 eye;               // from there, above the ground below it
    float patch;               // metres that the smallest patches are wide
    float coarsest;            // metres that a quad may be wide
    std::vector<float> waters; // how high their surfaces lie above the land's object
};

std::vector<LandTree::Patch> LandTree::Find(const Terrain& terrain, const View& view) const
{
    const Vector3 corner =
        terrain.GetTransform().GetPosition() - Vector3{terrain.size / 2, 0, terrain.size / 2};
    Vector3 eye = view.eye.position - corner;
    eye.y = view.eye.position.y - terrain.GetHeight(view.eye.position.x, view.eye.position.z);
    std::vector<float> waters;
    EachActive<Water>(
        [&](const Water& water) { waters.push_back(water.GetTransform().GetPosition().y - corner.y); });
    std::vector<Patch> found;
    // An errorTolerance of 5 allows quads of up to 16 m. The search starts with the single patch
    // of the last level.
    Visit({view, corner, eye, terrain.size / static_cast<float>(count), coarsening * terrain.errorTolerance,
           std::move(waters)},
          0, 0, static_cast<int>(spans.size()) - 1, found);
    return found;
}

int LandTree::GetStep(const Search& search, int x, int z, int level) const
{
    const Span& span = At(x, z, level);
    // Where a water surface lies between the lowest and highest ground, the patch keeps all its
    // corners, so that the shoreline doesn't shift. Neighbours ask for each other's step, so the
    // answer may depend only on what is the same for both.
    const bool hasShore = std::ranges::any_of(
        search.waters, [&](float height) { return span.low < height && height < span.high; });
    return Screen::hasCard || level < 2 || hasShore ? 1 : 2;
}

void LandTree::Visit(const Search& search, int x, int z, int level, std::vector<Patch>& found) const
{
    const Span& span = At(x, z, level);
    // 0.71 is half the diagonal of a square of width 1, rounded up. Together with half the range
    // of heights it gives a sphere around everything in the patch.
    const float width = search.patch * static_cast<float>(1 << level),
                radius = std::hypot(width * 0.71f, (span.high - span.low) / 2);
    const Vector3 middle =
        search.corner + Vector3{(static_cast<float>(x) + 0.5f) * width, (span.low + span.high) / 2,
                                (static_cast<float>(z) + 0.5f) * width};
    // Testing before the split spares the whole branch below an unseen patch.
    if (!search.view.Sees(middle, radius))
        return;
    if (search.IsSplit(x, z, level))
    {
        for (const int child : {0, 1, 2, 3})
            Visit(search, x * 2 + child % 2, z * 2 + child / 2, level - 1, found);
        return;
    }
    const int last = (count >> level) - 1, step = GetStep(search, x, z, level);
    // Yields the step for one edge, in quads of this patch. Beyond the land there is nobody to
    // meet, so the patch's own step will do. At the last level that holds for all four edges, so
    // no level above it is ever asked for.
    const auto fit = [&](int i, int k) { // smaller neighbours fit themselves to this patch
        if (i < 0 || k < 0 || i > last || k > last)
            return step;
        // If the neighbour's parent isn't split, the neighbour is one patch twice as wide; its
        // quads are too, so its step of 1 counts as 2 here.
        if (!search.IsSplit(i / 2, k / 2, level + 1))
            return 2 * GetStep(search, i / 2, k / 2, level + 1);
        // Between patches of the same size the coarser step wins on both sides, so that their
        // corners coincide.
        return search.IsSplit(i, k, level) ? step : std::max(step, GetStep(search, i, k, level));
    };
    const Steps steps{step, fit(x - 1, z), fit(x + 1, z), fit(x, z - 1), fit(x, z + 1)};
    // Turns patch numbers into the first grid corner: with 16 quads a patch, number 3 at level 2
    // starts at 3 * 16 * 4 = 192.
    found.push_back({x * quads << level, z * quads << level, level, steps, middle, radius});
}
