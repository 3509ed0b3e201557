/*
 * Makes one mesh of the tiles, with a node for each triangle. The constructor first numbers the
 * triangles tile by tile and notes the ways inside each tile, then compares the edges on common
 * borders and adds ways across them. Finish renumbers the nodes in the order that NodeTree wants,
 * packs the ways node by node and moves everything from the volume's frame into the world.
 */
#include "engine/navigation/TileJoiner.h"

#include "engine/math/Maths.h"
#include "engine/navigation/NodeTree.h"

#include <cmath>

namespace
{
class TileJoiner
{
public:
    TileJoiner(const BoxSettings& settings, const TileGrid& grid, const std::vector<Tile>& tiles)
        : settings(settings), tiles(tiles)
    {
        // All tiles have to be in before any are joined, because joining looks up nodes by tile.
        for (const Tile& tile : tiles)
            AddTile(tile);
        for (int i = 0; i < grid.GetCount(); ++i)
        {
            // Each tile joins the next one in its row and in its column, so each border is handled
            // once. In the last column, i + 1 would be the start of the next row.
            if (i % grid.columns + 1 < grid.columns)
                JoinSides(i, 1, i + 1, 0, &Vector3::z);
            if (i + grid.columns < grid.GetCount())
                JoinSides(i, 3, i + grid.columns, 2, &Vector3::x);
        }
    }

    NavMesh Finish()
    {
        const std::vector<NodeId> order = NodeTree::Sort(corners);
        // The inverse of the order, from old number to new: order 2, 0, 1 gives places 1, 2, 0.
        std::vector<NodeId> place(order.size());
        for (NodeId i = 0; i < order.size(); ++i)
            place[order[i]] = i;

        NavMesh mesh;
        mesh.states.resize(order.size());
        mesh.firstConnection.assign(order.size() + 1, 0);
        mesh.connections.resize(ways.size());
        // Counted one entry further on, so that summing up gives each node's start: counts 2, 0, 3
        // are stored as 0, 2, 0, 3 and become 0, 2, 2, 5. The extra entry ends the last node's
        // range.
        for (const Way& way : ways)
            ++mesh.firstConnection[place[way.from] + 1];
        for (NodeId i = 0; i < order.size(); ++i)
        {
            mesh.corners.push_back(corners[order[i]]);
            mesh.firstConnection[i + 1] += mesh.firstConnection[i];
        }
        const Volume& volume = settings.volume;
        // A copy that moves on as ways are filled in, while the starts in the mesh stay as they
        // are.
        std::vector<std::uint32_t> next = mesh.firstConnection;
        for (const Way& way : ways)
            mesh.connections[next[place[way.from]]++] = {place[way.to], volume.ToWorld(way.left),
                                                         volume.ToWorld(way.right)};
        for (Corners& triangle : mesh.corners)
            for (Vector3& corner : triangle)
                corner = volume.ToWorld(corner);
        return mesh;
    }

private:
    struct Way
    {
        NodeId from, to;
        Vector3 left, right;
    };
    struct Edge
    {
        NodeId node;
        Vector3 left, right; // seen from the node
    };

    void AddTile(const Tile& tile)
    {
        const auto start = static_cast<NodeId>(corners.size());
        // Noted for empty tiles too, so that the list keeps step with the tile numbers.
        first.push_back(start);
        for (const Tile::Triangle& triangle : tile.triangles)
        {
            const auto node = static_cast<NodeId>(corners.size());
            Corners& points = corners.emplace_back();
            for (int i = 0; i < 3; ++i)
                points[i] = tile.vertices[triangle.corners[i]];
            // Walls and borders are negative and give no way here. Neighbours name each other, so
            // the way back is added when the other triangle has its turn.
            for (int i = 0; i < 3; ++i)
                if (triangle.neighbours[i] >= 0)
                    ways.push_back({node, start + triangle.neighbours[i], points[i], points[(i + 1) % 3]});
        }
    }

    // Triangles keep their order within the tile, so the tile's first node plus the triangle's
    // number gives the node.
    std::vector<Edge> GetEdges(int index, int side) const
    {
        std::vector<Edge> edges;
        const Tile& tile = tiles[index];
        for (NodeId t = 0; t < tile.triangles.size(); ++t)
            for (int i = 0; i < 3; ++i)
                if (tile.triangles[t].neighbours[i] == Tile::border + side)
                {
                    const Corners& points = corners[first[index] + t];
                    edges.push_back({first[index] + t, points[i], points[(i + 1) % 3]});
                }
        return edges;
    }

    void JoinSides(int one, int oneSide, int other, int otherSide, float Vector3::*along)
    {
        const std::vector<Edge> others = GetEdges(other, otherSide);
        for (const Edge& here : GetEdges(one, oneSide))
            for (const Edge& there : others)
                JoinEdges(here, there, along);
    }

    /// Tiles cut their common border at different places, so only parts of edges touch.
    void JoinEdges(const Edge& here, const Edge& there, float Vector3::*along)
    {
        // The divisor is not zero: a triangle with both ends of an edge at one place would have no
        // area and was dropped when the tile was built.
        const auto placeAt = [&](const Edge& edge, float at) {
            return Lerp(edge.left, edge.right,
                        (at - edge.left.*along) / (edge.right.*along - edge.left.*along));
        };
        // What is left for the one is right for the other.
        const Vector3 left = placeAt(here, there.right.*along), right = placeAt(here, there.left.*along);
        if (std::fabs(right.*along - left.*along) < settings.cellSize / 4)
            return;
        const Vector3 middle = (left + right) / 2;
        // Heights are compared in the middle of the shared part. The error counts twice because
        // each of the tiles was fitted to the ground with that tolerance.
        if (std::fabs(middle.y - placeAt(there, middle.*along).y) > settings.climb + 2 * settings.heightError)
            return;
        ways.push_back({here.node, there.node, left, right});
        // The way back uses the same two points with the sides exchanged.
        ways.push_back({there.node, here.node, right, left});
    }

    const BoxSettings& settings;
    const std::vector<Tile>& tiles;
    std::vector<NodeId> first; // node of each tile
    std::vector<Corners> corners;
    std::vector<Way> ways;
};
} // namespace

NavMesh JoinTiles(const BoxSettings& settings, const TileGrid& grid, const std::vector<Tile>& tiles)
{
    return TileJoiner(settings, grid, tiles).Finish();
}
