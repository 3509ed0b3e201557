#pragma once

#include "engine/navigation/NavWorld.h"
#include "engine/navigation/Path.h"

struct PathRequest
{
    Vector3 from, to;       // when fleeing, `to` is what to get away from
    NodeLimits limits = {}; // for where the path starts and ends, not for what lies between
    Traveller traveller = {};
    bool flee = false;
    float length = 0, spread = 0; // of a flight, 1000 per metre
};

/// Searches paths, one after the other. Every thread has its own.
class PathSearch
{
public:
    explicit PathSearch(NavWorld& world) : world(world) {}

    Path Find(const PathRequest& request);

private:
    struct Visit
    {
        std::uint32_t search; // the number of the search that the rest belongs to
        NodeId from;
        Vector3 entry; // where the way enters the node
        float cost;    // up to there
        float total;   // and with the estimate of the rest; `settled` once the node is left
    };
    struct Candidate
    {
        float total;
        NodeId node;
    };
    static constexpr float settled = -1;

    void Start(const NearestNode& start, const Vector3& towards, float estimatePerMetre);
    NodeId FindWay(NodeId end, const Traveller& traveller);
    NodeId FindRefuge(const PathRequest& request);
    NodeId Settle(); // the cheapest candidate, or none
    static float GetSqueeze(const Connection& gap, const Traveller& traveller);
    void Expand(NodeId node, const Traveller& traveller);
    void Open(NodeId node, NodeId from, const Vector3& entry, float cost);
    std::vector<NodeId> GetWay(NodeId end) const;

    NavWorld& world;
    std::vector<Visit> visits;
    std::vector<Candidate> candidates; // a heap, the cheapest on top
    std::uint32_t number = 0;
    Vector3 goal;
    float estimate = 0; // cost per metre that is still to go
};
