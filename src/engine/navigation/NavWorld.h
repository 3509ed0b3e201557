#pragma once

#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavNode.h"
#include "engine/navigation/NodeTree.h"

#include <cassert>
#include <mutex>
#include <shared_mutex>
#include <string>
#include <unordered_map>

/// Which nodes a question is about.
struct NodeLimits
{
    std::uint32_t graphs = ~0u, tags = ~0u; // one bit for each graph number and tag
    bool walkable = true;
    std::uint32_t area = 0; // 0: any
};

struct NearestNode
{
    NavNode node;  // none when no node fits
    Vector3 point; // on it
    float distance = infinity;
};

struct Link
{
    NodeId target;
    std::uint32_t cost; // 1000 per metre
};

/// All graphs of a level and the links between them. Only the main thread changes it. Tags, penalties and
/// walkability may change while paths are searched; everything else waits until the running searches are
/// over.
class NavWorld
{
public:
    struct Graph
    {
        std::string name;
        NavMesh mesh;
    };

    /// Both renew all nodes, and all links are gone.
    void SetGraphs(const std::vector<Graph>& graphs);
    void SetGraph(const Graph& graph); // in place of the one with its name

    std::vector<Graph> GetGraphs() const;
    int GetGraphCount() const { return static_cast<int>(parts.size()); }
    const std::string& GetName(int graph) const { return parts.at(graph).name; }
    std::vector<NavNode> GetNodes(int graph);
    std::vector<NavNode> GetLinkNodes();

    /// Never the end of a link.
    NearestNode FindNearest(const Vector3& point, const NodeLimits& limits = {});
    void FloodFill(); // numbers the areas anew, from 1; unwalkable nodes get 0

    /// The end of a link belongs to no graph, so no search begins or ends there, but paths lead through it.
    NavNode AddLinkNode(const Vector3& position);
    void MoveLinkNode(const NavNode& node, const Vector3& position);
    void Connect(const NavNode& from, const NavNode& to, std::uint32_t cost);
    void Disconnect(const NavNode& from, const NavNode& to);
    void DisconnectAll(const NavNode& node); // in both directions

    // For searches.
    std::shared_lock<std::shared_mutex> LockForSearch() const;
    int GetVersion() const { return version; }
    const NavMesh& GetMesh() const { return mesh; }
    NodeState& GetState(NodeId node)
    {
        assert(node < mesh.states.size());
        return mesh.states[node];
    }
    std::uint32_t GetArea(NodeId node) const { return areas[node]; }
    bool IsLink(NodeId node) const { return node >= graphEnd; }
    std::span<const Link> GetLinks(NodeId node) const;

private:
    struct Part
    {
        std::string name;
        NodeId first, last;
        NodeTree tree;
    };

    std::unique_lock<std::shared_mutex> LockForChange();
    std::vector<NavNode> GetNodes(NodeId first, NodeId last);
    void SpreadArea(NodeId start, const std::unordered_map<NodeId, std::vector<NodeId>>& linksBack);

    mutable std::mutex gate; // held while a change waits, so that no new searches hold it up
    mutable std::shared_mutex structure;
    std::vector<Part> parts;
    NavMesh mesh; // of all graphs, one after the other; the ends of links follow
    NodeId graphEnd = 0;
    std::vector<std::uint32_t> areas;
    std::unordered_map<NodeId, std::vector<Link>> links;
    int version = 0;
};
