/*
 * Searches the mesh from node to node, cheapest candidate first, and turns the result into a path.
 * Find chooses the start and, unless fleeing, the end; FindWay or FindRefuge then alternates
 * Settle, which closes a node, with Expand, which offers its neighbours to Open. Each visit
 * remembers the node it came from, and GetWay follows these back to the start. Visits outlive a
 * search and are told apart by its number.
 */
#include "engine/navigation/PathSearch.h"

#include "engine/navigation/PathShape.h"

#include <algorithm>
#include <functional>

Path PathSearch::Find(const PathRequest& request)
{
    // Held until the points are shaped, since node numbers and corners must not change before
    // then.
    const auto lock = world.LockForSearch();
    NodeLimits limits = request.limits;
    limits.tags &= request.traveller.tags;
    const NearestNode start = world.FindNearest(request.from, limits);
    if (!start.node)
        return {};

    NodeId last = noNode;
    Vector3 target;
    if (request.flee)
    {
        // The goal lies a hundred times as far off on the side away from the danger: from x = 2
        // with danger at 0 it is 202. It only guides where edges are crossed; with an estimate of
        // 0, nodes settle in order of cost alone.
        Start(start, request.from + (request.from - request.to) * 100, 0);
        last = FindRefuge(request);
        target = world.GetMesh().GetCentre(last);
    }
    else
    {
        limits.area = start.node.GetArea(); // a place out of reach is replaced by the nearest one within
        const NearestNode end = world.FindNearest(request.to, limits);
        if (!end.node)
            return {};
        Start(start, end.point, costPerMetre);
        last = FindWay(end.node.GetId(), request.traveller);
        target = request.traveller.exactEnd ? request.to : end.point;
    }
    if (last == noNode)
        return {};

    const std::vector<NodeId> way = GetWay(last);
    Path path{{}, ShapePath(world, way, start.point, target, request.traveller)};
    for (const NodeId node : way)
        path.nodes.emplace_back(world, node);
    return path;
}

void PathSearch::Start(const NearestNode& start, const Vector3& towards, float estimatePerMetre)
{
    visits.resize(world.GetMesh().GetSize());
    candidates.clear();
    // Makes all older visits out of date without clearing them. New entries have search 0, which
    // the first search, number 1, does not match.
    ++number;
    goal = towards;
    estimate = estimatePerMetre;
    Open(start.node.GetId(), noNode, start.point, 0);
}

NodeId PathSearch::FindWay(NodeId end, const Traveller& traveller)
{
    // The end counts only once it is settled, not when first reached, as a cheaper way in may
    // still turn up.
    for (NodeId node; (node = Settle()) != noNode; Expand(node, traveller))
        if (node == end)
            return end;
    return noNode;
}

NodeId PathSearch::FindRefuge(const PathRequest& request)
{
    NodeId refuge = noNode;
    bool isFar = false;
    float away = 0; // from the danger
    // Costs rise from node to node here, so the first one beyond the limit ends the search.
    for (NodeId node; (node = Settle()) != noNode && visits[node].cost <= request.length + request.spread;
         Expand(node, request.traveller))
    {
        const bool far = visits[node].cost >= request.length - request.spread;
        const float distance = Distance(world.GetMesh().GetCentre(node), request.to);
        // Being within the wanted length counts before distance. With length 10000 and spread
        // 2000, a node at cost 9000 and 5 m from the danger beats one at 7000 and 9 m. If none
        // costs 8000 or more, the one farthest from the danger wins.
        if (refuge != noNode && std::pair(far, distance) <= std::pair(isFar, away))
            continue;
        refuge = node;
        isFar = far;
        away = distance;
    }
    return refuge;
}

NodeId PathSearch::Settle()
{
    while (!candidates.empty())
    {
        const auto [total, node] = candidates.front();
        std::ranges::pop_heap(candidates, std::greater(), &Candidate::total);
        candidates.pop_back();
        // Open leaves the old entry in the heap when it improves a node. Pushed at 5200 and then
        // 4800, the node settles at 4800, and the 5200 no longer matches. Totals are not negative,
        // so none equals `settled`.
        if (total != visits[node].total)
            continue; // a better way was found since
        visits[node].total = settled;
        return node;
    }
    return noNode;
}

/// What a gap costs that leaves the traveller little room, in metres of detour.
float PathSearch::GetSqueeze(const Connection& gap, const Traveller& traveller)
{
    constexpr float detour = 10; // for every metre that is missing
    // A radius of 0.5 at a gap of 0.3 lacks 0.2 m, which counts as 2 m of detour.
    return detour * std::max(0.0f, traveller.radius - Distance(gap.left, gap.right));
}

void PathSearch::Expand(NodeId node, const Traveller& traveller)
{
    const NavMesh& mesh = world.GetMesh();
    const Visit here = visits[node];
    const auto enter = [&](NodeId target, const Vector3& entry, float cost) {
        // One copy, so that walkability, tag and penalty come from the same moment even if the
        // game writes meanwhile.
        const NodeState state = mesh.states[target];
        if (state.IsWalkable() && (traveller.tags >> state.GetTag() & 1))
            Open(target, node, entry,
                 here.cost + cost + static_cast<float>(state.GetPenalty()) +
                     static_cast<float>(traveller.tagPenalties[state.GetTag()]));
    };
    for (const Connection& way : mesh.GetConnections(node))
    {
        const Vector3 entry = way.GetCrossing(here.entry, goal);
        enter(way.target, entry, (Distance(here.entry, entry) + GetSqueeze(way, traveller)) * costPerMetre);
    }
    for (const Link& link : world.GetLinks(node))
    {
        // Only an ordinary node leading to a link's end adds a walk: 2 m to an end and a link cost
        // of 5000 make 7000. Leaving a link for the ground keeps the entry where it was.
        const Vector3 mouth = world.IsLink(link.target) ? mesh.corners[link.target][0] : here.entry;
        const float approach = world.IsLink(node) ? 0 : Distance(here.entry, mouth) * costPerMetre;
        enter(link.target, mouth, static_cast<float>(link.cost) + approach);
    }
}

void PathSearch::Open(NodeId node, NodeId from, const Vector3& entry, float cost)
{
    // Ways into a node enter it at different places, so their estimates of the whole are compared, not their
    // costs.
    const float total = cost + Distance(entry, goal) * estimate;
    Visit& visit = visits[node];
    // Equal totals are turned away too, which saves a second candidate. Settled nodes hold -1 and
    // so are never opened again in this search.
    if (visit.search == number && visit.total <= total)
        return;
    visit = {number, from, entry, cost, total};
    candidates.push_back({total, node});
    std::ranges::push_heap(candidates, std::greater(), &Candidate::total);
}

std::vector<NodeId> PathSearch::GetWay(NodeId end) const
{
    std::vector<NodeId> way;
    // The start was opened from noNode, which ends the chain.
    for (NodeId node = end; node != noNode; node = visits[node].from)
        way.push_back(node);
    std::ranges::reverse(way);
    return way;
}
