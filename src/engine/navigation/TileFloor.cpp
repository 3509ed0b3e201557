/*
 * Finds the walkable floor of one tile with Recast. The constructor turns the surface into voxels,
 * takes out what lies in blockers and then shrinks the floor by the radius, all on a field that is
 * wider than the tile by a margin. Triangulate makes flat outlines from that field, and GetHeight
 * looks up heights in the same field, so that the outlines can be fitted to the ground afterwards.
 */
#include "engine/navigation/TileFloor.h"

#include "engine/math/Maths.h"

#include <Recast.h>

#include <algorithm>
#include <cmath>
#include <ranges>
#include <stdexcept>

namespace
{
template <auto free>
struct Freed
{
    void operator()(auto* handle) const { free(handle); }
};
using Voxels = std::unique_ptr<rcHeightfield, Freed<rcFreeHeightField>>;
using Contours = std::unique_ptr<rcContourSet, Freed<rcFreeContourSet>>;
using Polygons = std::unique_ptr<rcPolyMesh, Freed<rcFreePolyMesh>>;

rcContext& GetContext() // Recast wants one, to log and to measure
{
    // False switches both logging and timing off.
    static rcContext context(false);
    return context;
}

// Turns Recast's false into an exception, so that handles already allocated are freed on the way
// out.
void Check(bool done, const char* step)
{
    if (!done)
        throw std::runtime_error(std::string("Navigation scan failed: ") + step);
}

auto Spans(const rcCompactCell& cell)
{
    // The plus promotes the bit field, which gives both ends of the range the same type.
    return std::views::iota(+cell.index, cell.index + cell.count);
}

/// Terrain is solid all the way down.
void FillBelow(rcHeightfield& voxels)
{
    // By reference, so that stepping along the list also moves the head of the column. In the end
    // only the topmost span is left, reaching down to the bottom; empty columns stay empty.
    for (rcSpan*& span : std::span(voxels.spans, voxels.width * voxels.height))
        if (span)
        {
            while (span->next)
                span = span->next;
            span->smin = 0;
        }
}
} // namespace

TileFloor::TileFloor(const BoxSettings& settings, const TileGrid& grid, int index, const Surface& surface,
                     std::span<const int> triangles)
    : settings(settings), cells(grid.cells),
      margin(static_cast<int>(grid.GetMargin(settings) / settings.cellSize + 0.5f)),
      corner(grid.origin +
             Vector3(static_cast<float>(index % grid.columns), 0, static_cast<float>(index / grid.columns)) *
                 grid.tileSize),
      low(corner - Vector3(grid.GetMargin(settings), 0, grid.GetMargin(settings))),
      floor(rcAllocCompactHeightfield(), rcFreeCompactHeightfield)
{
    Voxelise(surface, triangles);
    // Comes before the shrinking, so that the radius is kept from blockers too.
    Block();
    // Rounded up to whole cells. Recast also shrinks from the rim of the field, which the margin
    // keeps outside the tile.
    Check(rcErodeWalkableArea(&GetContext(), static_cast<int>(std::ceil(settings.radius / settings.cellSize)),
                              *floor),
          "radius");
}

TileFloor::~TileFloor() = default;

void TileFloor::Voxelise(const Surface& surface, std::span<const int> triangles)
{
    // Recast reads the vertices as one row of floats, so a Vector3 has to be exactly three of
    // them.
    const float* const vertices = &surface.vertices[0].x;
    const int vertexCount = static_cast<int>(surface.vertices.size()),
              count = static_cast<int>(triangles.size() / 3);
    const float cellHeight = std::clamp(settings.cellSize / 2, 0.1f, 0.25f);
    // Both are rounded to the strict side: with cells 0.3 wide and 0.15 high, a climb of 0.4
    // becomes 2 voxels and a height of 2 becomes 14.
    const int climb = static_cast<int>(settings.climb / cellHeight),
              headroom = static_cast<int>(std::ceil(settings.height / cellHeight));

    // Everything starts as not walkable; the call below marks the triangles that are not too
    // steep.
    std::vector<unsigned char> kinds(count, RC_NULL_AREA);
    rcMarkWalkableTriangles(&GetContext(), settings.maxSlope, vertices, vertexCount, triangles.data(), count,
                            kinds.data());
    const Voxels voxels(rcAllocHeightfield());
    const int side = cells + 2 * margin;
    const float length = static_cast<float>(side) * settings.cellSize;
    const Vector3 high = low + Vector3(length, settings.volume.size.y, length);
    Check(rcCreateHeightfield(&GetContext(), *voxels, side, side, &low.x, &high.x, settings.cellSize,
                              cellHeight),
          "memory");
    const auto fill = [&](int first, int last) {
        Check(rcRasterizeTriangles(&GetContext(), vertices, vertexCount, triangles.data() + first * 3,
                                   kinds.data() + first, last - first, *voxels, climb),
              "voxels");
    };
    // Terrain triangles have to come first in the list, since counting stops at the first other
    // one.
    int terrain = 0;
    while (terrain < count && triangles[terrain * 3] < surface.terrainVertices)
        ++terrain;
    fill(0, terrain);
    // Must happen while the field holds nothing but terrain: a bridge added earlier would be
    // filled down to the bottom and close the way beneath it.
    FillBelow(*voxels);
    fill(terrain, count);

    // This filter makes spans walkable, while the next two take that away. Run after them, it
    // could bring back spans they had ruled out.
    rcFilterLowHangingWalkableObstacles(&GetContext(), climb, *voxels);
    rcFilterLedgeSpans(&GetContext(), headroom, climb, *voxels);
    rcFilterWalkableLowHeightSpans(&GetContext(), headroom, *voxels);
    Check(rcBuildCompactHeightfield(&GetContext(), headroom, climb, *voxels, *floor), "floor");
}

void TileFloor::Block()
{
    for (const Volume& blocker : settings.blockers)
        for (int i = 0; i < floor->width * floor->height; ++i)
            for (const unsigned span : Spans(floor->cells[i]))
            {
                // The middle of the cell stands for all of it, counted from the corner of the
                // margin.
                const Vector3 place(static_cast<float>(i % floor->width) + 0.5f, 0,
                                    static_cast<float>(i / floor->width) + 0.5f);
                const Vector3 point =
                    low + place * settings.cellSize + Vector3::up * (floor->spans[span].y * floor->ch);
                // Doubling the distance from the blocker's centre allows comparing with its full
                // size: 1.5 from the centre gives 3, inside a size of 4.
                const Vector3 inside = Abs(blocker.ToLocal(settings.volume.ToWorld(point))) * 2;
                if (inside.x < blocker.size.x && inside.y < blocker.size.y && inside.z < blocker.size.z)
                    floor->areas[span] = RC_NULL_AREA;
            }
}

TileFloor::Outline TileFloor::Triangulate() const
{
    constexpr int minRegion = 10, mergeRegion = 400; // cells
    constexpr float maxEdge = 20, maxError = 1.3f;   // metres along walls; cells
    const Contours contours(rcAllocContourSet());
    const Polygons polygons(rcAllocPolyMesh());
    Outline outline;
    Check(rcBuildDistanceField(&GetContext(), *floor), "distances");
    // Each step needs the results of the one before. The margin is passed as a border without
    // regions, so outlines stop at the tile's sides.
    Check(rcBuildRegions(&GetContext(), *floor, margin, minRegion, mergeRegion), "regions");
    Check(rcBuildContours(&GetContext(), *floor, maxError, static_cast<int>(maxEdge / settings.cellSize),
                          *contours),
          "contours");
    // Nothing can be walked on here, which is no failure.
    if (contours->nconts == 0)
        return outline;
    Check(rcBuildPolyMesh(&GetContext(), *contours, 3, *polygons), "triangles");

    for (int i = 0; i < polygons->nverts; ++i)
    {
        // Places stay whole cells counted from the tile's corner, and heights become metres.
        const unsigned short* const v = polygons->verts + i * 3;
        outline.vertices.emplace_back(v[0], v[1] * polygons->ch, v[2]);
    }
    for (int i = 0; i < polygons->npolys; ++i)
    {
        const unsigned short* const corners = polygons->polys + i * 6; // followed by three neighbours
        outline.triangles.push_back({corners[0], corners[1], corners[2]});
    }
    return outline;
}

float TileFloor::GetHeight(const Vector3& point) const
{
    // A point on the far side belongs to the last cell of this tile: with 128 cells, 128 becomes
    // 127, and then the margin is added.
    const int x = std::min(static_cast<int>(point.x), cells - 1) + margin,
              z = std::min(static_cast<int>(point.z), cells - 1) + margin;
    // Spans count whether walkable or not. With floors at 0 and 3, a point at 1.2 gets 0. An empty
    // column returns the point's own height, so an edge there does not seem to leave the ground.
    float best = infinity;
    for (const unsigned span : Spans(floor->cells[x + z * floor->width]))
        if (const float height = floor->spans[span].y * floor->ch;
            std::fabs(height - point.y) < std::fabs(best - point.y))
            best = height;
    return best == infinity ? point.y : best;
}
