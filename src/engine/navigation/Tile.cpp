/*
 * Builds the triangles of one tile and chooses how a volume is divided into tiles. BuildTile makes
 * a TileFloor, takes its flat outline and halves edges until they follow the floor closely enough.
 * Then it links triangles that share an edge and marks the edges on the tile's sides, which are
 * still recognised by their cell coordinates. Scaling to metres therefore comes last.
 */
#include "engine/navigation/Tile.h"

#include "engine/navigation/TileFloor.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <tuple>
#include <unordered_map>
#include <utility>

namespace
{
constexpr int maxTiles = 2048;
constexpr float widest = 46000;    // cells along a side of the box; more would take too much memory
constexpr float shortestEdge = 10; // cells; shorter edges are not divided

// The smaller number goes into the upper half, so both triangles at an edge get the same key
// whichever way they run along it.
std::uint64_t Key(int a, int b)
{
    return static_cast<std::uint64_t>(std::min(a, b)) << 32 | static_cast<unsigned>(std::max(a, b));
}

/// Lays the triangles of a tile onto its ground. Places count cells until the end.
class TileBuilder
{
public:
    explicit TileBuilder(const TileFloor& floor, const BoxSettings& settings, const TileGrid& grid)
        : floor(floor), settings(settings), far(static_cast<float>(grid.cells))
    {
    }

    Tile Build()
    {
        const TileFloor::Outline outline = floor.Triangulate();
        tile.vertices = outline.vertices;
        for (const std::array<int, 3>& corners : outline.triangles)
            AddTriangle(corners);
        // This ends because each halved edge is longer than shortestEdge: one halved for a
        // neighbour's sake is at least as long as the edge that caused it.
        while (Divide())
            ;
        Connect();
        // Heights are in metres already, hence the factor 1.
        for (Vector3& vertex : tile.vertices)
            vertex = floor.GetCorner() + vertex * Vector3(settings.cellSize, 1, settings.cellSize);
        // Moves the member out, so a builder can build once.
        return std::move(tile);
    }

private:
    // Gives all triangles the same winding, with the normal upwards, and drops those without any
    // area seen from above. Later code takes the left and right end of an edge from this winding.
    void AddTriangle(std::array<int, 3> corners)
    {
        const Vector3& a = tile.vertices[corners[0]];
        const Vector3 normal = Cross(tile.vertices[corners[1]] - a, tile.vertices[corners[2]] - a);
        if (normal.y < 0)
            std::swap(corners[1], corners[2]);
        if (normal.y != 0)
            tile.triangles.push_back({corners, {Tile::wall, Tile::wall, Tile::wall}});
    }

    /// Halves the edges that leave the ground, and the triangles on both sides with them. False when there
    /// were none.
    bool Divide()
    {
        halves.clear();
        for (const Tile::Triangle& triangle : tile.triangles)
            for (int i = 0; i < 3; ++i)
                if (LeavesGround(triangle.corners[i], triangle.corners[(i + 1) % 3]))
                    Halve(triangle.corners[i], triangle.corners[(i + 1) % 3]);
        if (halves.empty())
            return false;

        // A triangle is always cut through its longest edge first: otherwise slivers would be cut for ever.
        for (std::size_t before = 0; before != halves.size();)
        {
            // A new half may lie on a shorter edge of the triangle next to it, whose longest edge
            // must then be halved too. The passes go on until one adds nothing.
            before = halves.size();
            for (const Tile::Triangle& triangle : tile.triangles)
                if (const auto [a, b, c] = TurnToLongest(triangle.corners);
                    halves.contains(Key(b, c)) || halves.contains(Key(c, a)))
                    Halve(a, b);
        }
        // The list is emptied first, because Cut puts its results back into it.
        for (const Tile::Triangle& triangle : std::exchange(tile.triangles, {}))
            Cut(triangle.corners);
        return true;
    }

    // Only the middle is measured: ends at 1 and 2 give 1.5, so a floor at 1.8 is off by 0.3 and
    // the edge is halved if heightError is 0.2.
    bool LeavesGround(int a, int b) const
    {
        const Vector3 middle = (tile.vertices[a] + tile.vertices[b]) / 2;
        return GetLength(a, b) > shortestEdge &&
               std::fabs(floor.GetHeight(middle) - middle.y) > settings.heightError;
    }

    void Halve(int a, int b)
    {
        // The size is the number of the vertex added below. If the edge has its half already, from
        // the triangle on its other side, nothing is added and both share one vertex.
        if (!halves.try_emplace(Key(a, b), static_cast<int>(tile.vertices.size())).second)
            return;
        const Vector3 middle = (tile.vertices[a] + tile.vertices[b]) / 2;
        tile.vertices.emplace_back(middle.x, floor.GetHeight(middle), middle.z);
    }

    // Splits at the first halved edge, starting with the longest, and goes on with both parts. The
    // new edges have no halves, so this ends; with all three edges halved, four triangles result.
    void Cut(const std::array<int, 3>& corners)
    {
        auto [a, b, c] = TurnToLongest(corners);
        for (int side = 0; side < 3; ++side)
        {
            if (const auto half = halves.find(Key(a, b)); half != halves.end())
            {
                Cut({a, half->second, c});
                return Cut({half->second, b, c});
            }
            std::tie(a, b, c) = std::tuple(b, c, a);
        }
        AddTriangle(corners);
    }

    /// The same corners, the longest edge between the first two.
    std::array<int, 3> TurnToLongest(std::array<int, 3> corners) const
    {
        const auto [a, b, c] = corners;
        const float lengths[] = {GetLength(a, b), GetLength(b, c), GetLength(c, a)};
        // With lengths 3, 4 and 5 the third edge wins, and a, b, c become c, a, b. Turning instead
        // of swapping keeps the winding.
        std::ranges::rotate(corners, corners.begin() + (std::ranges::max_element(lengths) - lengths));
        return corners;
    }

    float GetLength(int a, int b) const // seen from above
    {
        const Vector3 way = tile.vertices[b] - tile.vertices[a];
        return std::hypot(way.x, way.z);
    }

    void Connect()
    {
        std::unordered_map<std::uint64_t, std::pair<int, int>> open; // edges seen once: triangle and side
        for (int t = 0; t < static_cast<int>(tile.triangles.size()); ++t)
            for (int i = 0; i < 3; ++i)
            {
                const int a = tile.triangles[t].corners[i], b = tile.triangles[t].corners[(i + 1) % 3];
                // Holds unless a second triangle turns up with the same edge; then both sides get
                // each other's number instead.
                tile.triangles[t].neighbours[i] = GetBorder(tile.vertices[a], tile.vertices[b]);
                const auto [other, isNew] = open.try_emplace(Key(a, b), t, i);
                if (isNew)
                    continue;
                tile.triangles[t].neighbours[i] = other->second.first;
                tile.triangles[other->second.first].neighbours[other->second.second] = t;
                open.erase(other);
            }
    }

    // Exact comparison works here: outline corners are whole cells, and the middle of two places
    // on a side has the same coordinate. The order of the tests gives the side's number, so the
    // far side becomes -10 + 3 = -7.
    int GetBorder(const Vector3& a, const Vector3& b) const
    {
        const bool on[] = {a.x == 0 && b.x == 0, a.x == far && b.x == far, a.z == 0 && b.z == 0,
                           a.z == far && b.z == far};
        const auto side = std::ranges::find(on, true) - on;
        return side < 4 ? Tile::border + static_cast<int>(side) : Tile::wall;
    }

    const TileFloor& floor;
    const BoxSettings& settings;
    const float far; // where the tile ends
    Tile tile;
    std::unordered_map<std::uint64_t, int> halves; // the new vertices in the middle of edges
};
} // namespace

TileGrid::TileGrid(const BoxSettings& settings)
{
    const Vector3 size = settings.volume.size, wanted = size / settings.cellSize;
    // Asked in the positive and then negated, so that sizes that are not numbers are refused as
    // well.
    if (!(settings.cellSize > 0 && wanted.x > 0 && wanted.z > 0 && wanted.x < widest && wanted.z < widest))
        throw std::runtime_error("Navigation box " + settings.name + " has no sensible size for its cells");
    const int width = static_cast<int>(wanted.x + 0.5f), depth = static_cast<int>(wanted.z + 0.5f);
    // Doubles the tile until the count fits. For 10000 by 10000 cells, 128 gives 79 x 79 = 6241
    // tiles, too many; 256 gives 40 x 40 = 1600. Counts are rounded up, so the last tiles may
    // reach beyond the volume.
    for (;; cells *= 2)
    {
        columns = (width + cells - 1) / cells;
        rows = (depth + cells - 1) / cells;
        if (GetCount() <= maxTiles)
            break;
    }
    tileSize = static_cast<float>(cells) * settings.cellSize;
    origin = size / -2;
}

// A whole number of cells, in metres: radius 0.5 and cells of 0.2 give 3 + 3 cells, or 1.2. Walls
// in the next tile, up to a radius away, also narrow the floor of this one.
float TileGrid::GetMargin(const BoxSettings& settings) const
{
    return (std::ceil(settings.radius / settings.cellSize) + 3) * settings.cellSize;
}

Tile BuildTile(const BoxSettings& settings, const TileGrid& grid, int index, const Surface& surface,
               std::span<const int> triangles)
{
    // A tile that nothing touches stays empty but keeps its place in the grid.
    if (triangles.empty())
        return {};
    const TileFloor floor(settings, grid, index, surface, triangles);
    return TileBuilder(floor, settings, grid).Build();
}
