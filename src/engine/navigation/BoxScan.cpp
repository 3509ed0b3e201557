/*
 * Builds a navigation mesh in the background. The constructor starts Build on a thread of its own,
 * which moves the surface into the box's space, sorts its triangles into tiles, lets workers build
 * the tiles and then joins them. The mesh or an exception reaches the caller through the future,
 * while an atomic counter reports progress.
 */
#include "engine/navigation/BoxScan.h"

#include "engine/navigation/TileJoiner.h"

#include <algorithm>
#include <cmath>
#include <thread>

namespace
{
/// For each tile the triangles that reach into it, corner by corner.
std::vector<std::vector<int>> Distribute(const BoxSettings& settings, const TileGrid& grid,
                                         const Surface& surface)
{
    std::vector<std::vector<int>> tiles(grid.GetCount());
    // Each triangle is widened by the margin, so a tile also gets those just outside its border.
    const float margin = grid.GetMargin(settings);
    // Clamping comes before the cast, because a float beyond the range of int has no defined
    // result. The values -1 and count stand for places outside the grid.
    const auto place = [&](float value, int count) {
        return static_cast<int>(
            std::clamp(std::floor(value / grid.tileSize), -1.0f, static_cast<float>(count)));
    };
    for (std::size_t t = 0; t + 2 < surface.triangles.size(); t += 3)
    {
        const int* const corner = &surface.triangles[t];
        const Vector3 &a = surface.vertices.at(corner[0]), &b = surface.vertices.at(corner[1]),
                      &c = surface.vertices.at(corner[2]);
        const Vector3 edge{margin, 0, margin};
        const Vector3 low = Min(Min(a, b), c) - grid.origin - edge,
                      high = Max(Max(a, b), c) - grid.origin + edge;
        // With tiles of 10, a margin of 1 and a triangle from 12 to 31, the columns 1 to 3 get it.
        // One wholly outside the grid yields an empty range: its last column is -1, or its first
        // is the column count.
        const int lastX = std::min(place(high.x, grid.columns), grid.columns - 1),
                  lastZ = std::min(place(high.z, grid.rows), grid.rows - 1);
        for (int z = std::max(place(low.z, grid.rows), 0); z <= lastZ; ++z)
            for (int x = std::max(place(low.x, grid.columns), 0); x <= lastX; ++x)
                tiles[x + z * grid.columns].insert(tiles[x + z * grid.columns].end(), corner, corner + 3);
    }
    return tiles;
}
} // namespace

// The extra step in the total is the joining. The grid is made from the member, which is set
// before the total, as the parameter has been moved from by then.
BoxScan::BoxScan(BoxSettings box, Surface surface, int threads)
    : settings(std::move(box)), total(TileGrid(settings).GetCount() + 1)
{
    if (threads == 0)
        threads = static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
    result = std::async(std::launch::async, [this, threads, surface = std::move(surface)]() mutable {
        return Build(std::move(surface), threads);
    });
}

NavMesh BoxScan::Build(Surface surface, int threads)
{
    for (Vector3& vertex : surface.vertices)
        vertex = settings.volume.ToLocal(vertex);
    const TileGrid grid(settings);
    const std::vector<std::vector<int>> triangles = Distribute(settings, grid, surface);

    std::vector<Tile> tiles(grid.GetCount());
    std::atomic<int> next{0};
    std::vector<std::future<void>> workers;
    for (int i = 0; i < threads; ++i)
        workers.push_back(std::async(std::launch::async, [&] {
            // Each number is handed out once, so no two workers write to the same tile. A tile
            // counts as done only after it is stored.
            for (int tile; (tile = next++) < grid.GetCount(); ++done)
                tiles[tile] = BuildTile(settings, grid, tile, surface, triangles[tile]);
        }));
    for (std::future<void>& worker : workers)
        worker.wait(); // all of them, before any exception leaves with what they use
    for (std::future<void>& worker : workers)
        worker.get();

    NavMesh mesh = JoinTiles(settings, grid, tiles);
    ++done;
    return mesh;
}
