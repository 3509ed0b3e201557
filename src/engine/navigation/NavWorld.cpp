/*
 * Holds all graphs as one mesh and answers searches on it. The triangles of the graphs come first,
 * one range per part, and the ends of links follow from graphEnd on. SetGraphs starts over and
 * makes earlier nodes stale; links are added after it, and FloodFill must run after changes before
 * areas are right again. Changes take the structure lock alone, while searches can share it.
 */
#include "engine/navigation/NavWorld.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

void NavWorld::SetGraphs(const std::vector<Graph>& graphs)
{
    const auto lock = LockForChange();
    ++version;
    parts.clear();
    links.clear();
    mesh = {};
    for (const Graph& graph : graphs)
    {
        const NodeId first = mesh.GetSize();
        mesh.Append(graph.mesh);
        // The tree counts nodes from the start of its own graph, so FindNearest has to add first
        // to its hits.
        parts.push_back({graph.name, first, mesh.GetSize(), NodeTree(graph.mesh.corners)});
    }
    graphEnd = mesh.GetSize();
    // Area 0 means none yet; it lasts until FloodFill runs.
    areas.assign(graphEnd, 0);
}

void NavWorld::SetGraph(const Graph& graph)
{
    // Works on copies, since SetGraphs clears the mesh before it reads its argument. Replacing one
    // graph therefore drops the links of all of them and makes every existing node stale.
    std::vector<Graph> graphs = GetGraphs();
    if (const auto old = std::ranges::find(graphs, graph.name, &Graph::name); old != graphs.end())
        *old = graph;
    else
        graphs.push_back(graph);
    SetGraphs(graphs);
}

std::vector<NavWorld::Graph> NavWorld::GetGraphs() const
{
    std::vector<Graph> graphs;
    for (const Part& part : parts)
    {
        graphs.push_back({part.name, mesh.GetPart(part.first, part.last)});
        // The copies come without links, and a flag left on would make GetLinks throw after the
        // next SetGraphs.
        for (NodeState& state : graphs.back().mesh.states)
            state.SetLinks(false);
    }
    return graphs;
}

std::vector<NavNode> NavWorld::GetNodes(NodeId first, NodeId last)
{
    std::vector<NavNode> nodes;
    nodes.reserve(last - first);
    for (NodeId node = first; node < last; ++node)
        nodes.emplace_back(*this, node);
    return nodes;
}

std::vector<NavNode> NavWorld::GetNodes(int graph)
{
    return GetNodes(parts.at(graph).first, parts.at(graph).last);
}

std::vector<NavNode> NavWorld::GetLinkNodes()
{
    return GetNodes(graphEnd, mesh.GetSize());
}

NearestNode NavWorld::FindNearest(const Vector3& point, const NodeLimits& limits)
{
    NodeTree::Hit best;
    for (std::size_t i = 0; i < parts.size(); ++i)
    {
        // Graphs 32 apart share a bit, so graph 33 follows bit 1; shifting by 32 or more would be
        // undefined.
        if (!(limits.graphs >> (i % 32) & 1))
            continue;
        const Part& part = parts[i];
        // Each search begins with the best square so far as its limit, so a hit in a later graph
        // can replace the earlier one without another comparison.
        NodeTree::Hit found{noNode, {}, best.square};
        part.tree.FindNearest(std::span(mesh.corners).subspan(part.first, part.last - part.first), point,
                              found, [&](NodeId index) {
                                  const NodeId node = part.first + index;
                                  const NodeState& state = mesh.states[node];
                                  return (limits.tags >> state.GetTag() & 1) &&
                                         (state.IsWalkable() || !limits.walkable) &&
                                         (limits.area == 0 || limits.area == areas[node]);
                              });
        if (found.node != noNode)
            best = {part.first + found.node, found.point, found.square};
    }
    return best.node == noNode ? NearestNode()
                               : NearestNode{{*this, best.node}, best.point, std::sqrt(best.square)};
}

void NavWorld::FloodFill()
{
    const auto lock = LockForChange();
    // Links are stored at their start only, so without this map a node that is merely the target
    // of a link could land in another area than its source.
    std::unordered_map<NodeId, std::vector<NodeId>> linksBack; // a link joins areas whichever way it leads
    for (const auto& [from, ways] : links)
        for (const Link& link : ways)
            linksBack[link.target].push_back(from);

    std::ranges::fill(areas, 0);
    std::uint32_t area = 0;
    for (NodeId start = 0; start < mesh.GetSize(); ++start)
        if (areas[start] == 0 && mesh.states[start].IsWalkable())
        {
            // The start gets its number before spreading, because SpreadArea copies it from there.
            // Nodes that aren't walkable keep 0.
            areas[start] = ++area;
            SpreadArea(start, linksBack);
        }
}

// Expects the caller to hold the lock. It uses a list of open nodes instead of recursion, so a
// large area can't exhaust the stack.
void NavWorld::SpreadArea(NodeId start, const std::unordered_map<NodeId, std::vector<NodeId>>& linksBack)
{
    std::vector<NodeId> open{start};
    const auto visit = [&](NodeId node) {
        if (areas[node] != 0 || !mesh.states[node].IsWalkable())
            return;
        // Marked when it is put on the list and not when it is taken off, so no node is listed
        // twice.
        areas[node] = areas[start];
        open.push_back(node);
    };
    while (!open.empty())
    {
        const NodeId node = open.back();
        open.pop_back();
        for (const Connection& way : mesh.GetConnections(node))
            visit(way.target);
        for (const Link& link : GetLinks(node))
            visit(link.target);
        if (const auto back = linksBack.find(node); back != linksBack.end())
            std::ranges::for_each(back->second, visit);
    }
}

NavNode NavWorld::AddLinkNode(const Vector3& position)
{
    const auto lock = LockForChange();
    mesh.corners.push_back({position, position, position});
    mesh.states.emplace_back();
    // Repeating the last offset gives the node an empty range: 0, 2, 3 becomes 0, 2, 3, 3. Its
    // ways are kept in links instead.
    mesh.firstConnection.push_back(mesh.firstConnection.back());
    areas.push_back(0);
    return {*this, mesh.GetSize() - 1};
}

void NavWorld::MoveLinkNode(const NavNode& node, const Vector3& position)
{
    // The search trees were built from the triangles' corners, while the ends of links are in no
    // tree and can move freely.
    if (!node.IsLink())
        throw std::invalid_argument("only the ends of links can be moved");
    const auto lock = LockForChange();
    mesh.corners[node.GetId()].fill(position);
}

void NavWorld::Connect(const NavNode& from, const NavNode& to, std::uint32_t cost)
{
    if (!from.IsLink() && !to.IsLink())
        throw std::invalid_argument("triangles are linked through nodes of the link's own");
    // Removes an earlier link in this direction, so the new cost replaces the old one. It must
    // come before the lock, which Disconnect takes itself and which can't be taken twice by one
    // thread.
    Disconnect(from, to);
    const auto lock = LockForChange();
    links[from.GetId()].push_back({to.GetId(), cost});
    mesh.states[from.GetId()].SetLinks(true);
}

void NavWorld::Disconnect(const NavNode& from, const NavNode& to)
{
    if (!from || !to)
        return; // went with the last scan
    const auto lock = LockForChange();
    // The entry stays even when its list becomes empty, because the node's flag stays on and
    // GetLinks relies on finding it.
    if (const auto ways = links.find(from.GetId()); ways != links.end())
        std::erase_if(ways->second, [&](const Link& link) { return link.target == to.GetId(); });
}

void NavWorld::DisconnectAll(const NavNode& node)
{
    const auto lock = LockForChange();
    for (auto& [from, ways] : links)
        std::erase_if(ways,
                      [&](const Link& link) { return from == node.GetId() || link.target == node.GetId(); });
}

std::span<const Link> NavWorld::GetLinks(NodeId node) const
{
    // The flag spares most nodes the lookup. It goes on only in Connect, after the entry was made.
    if (!mesh.states[node].HasLinks())
        return {};
    return links.at(node);
}

std::shared_lock<std::shared_mutex> NavWorld::LockForSearch() const
{
    // Held just until the shared lock is there. A waiting change keeps the gate closed, so new
    // searches queue behind it.
    const std::lock_guard wait(gate);
    return std::shared_lock(structure);
}

std::unique_lock<std::shared_mutex> NavWorld::LockForChange()
{
    // Keeps the gate while running searches finish; otherwise a steady stream of new ones could
    // hold the change off forever.
    const std::lock_guard wait(gate);
    return std::unique_lock(structure);
}
