/*
 * Lets paths cross a gap by way of two link nodes, one at each end. While enabled, the link
 * listens for finished scans; OnScanned makes the nodes where there are none yet, and Apply moves
 * them and joins them to each other and to the nearest nodes of the graphs for its type. The graph
 * masks must be set up before the scan is announced, since Apply searches through them.
 */
#include "ai/ways/PathfindingLink.h"

#include "ai/ways/PathfindingManager.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/Class.h"

#include <cmath>

void PathfindingLink::Describe(Class<PathfindingLink>& type)
{
    type.Field("end", &PathfindingLink::end);
    type.Field("costFactor", &PathfindingLink::costFactor);
    type.Field("oneWay", &PathfindingLink::oneWay);
    type.Field("type", &PathfindingLink::type);
}

void PathfindingLink::OnEnable()
{
    Navigation::OnScanned().AddListener(*this, [this] { OnScanned(); });
}

void PathfindingLink::OnDisable()
{
    Navigation::OnScanned().RemoveListeners(*this);
    for (const NavNode& node : {startNode, endNode})
        if (node)
            Navigation::GetWorld().DisconnectAll(node);
    // OnScanned adds nodes only where these are empty, so a link that is enabled again gets new
    // ones at the next scan.
    startNode = endNode = {};
}

void PathfindingLink::OnScanned()
{
    if (!IsOk())
        return;
    NavWorld& world = Navigation::GetWorld();
    // The pairs point at the members, so that a new node is kept for later scans and for Apply.
    for (const auto& [node, place] :
         {std::pair(&startNode, StartPosition()), std::pair(&endNode, EndPosition())})
    {
        if (!*node)
            *node = world.AddLinkNode(place);
        // Called after each scan, also for a node that was there before.
        OnNodeCreated(*node);
    }
    Apply();
}

/// A way that leads in one direction is entered at its start and left at its end.
void PathfindingLink::Apply()
{
    NavWorld& world = Navigation::GetWorld();
    const Vector3 start = StartPosition(), goal = EndPosition();
    // Both nodes lose their old connections before a new one is made; otherwise clearing the
    // second would cut what had just been joined to the first.
    for (const auto& [node, place] : {std::pair(startNode, start), std::pair(endNode, goal)})
    {
        world.MoveLinkNode(node, place);
        world.DisconnectAll(node);
    }
    // These two are joined both ways even if the link is one-way. The direction comes from the
    // graph's side: without the last two connections nothing leads from the graph to endNode, or
    // from startNode back.
    Connect(startNode, endNode, Distance(start, goal));
    Connect(endNode, startNode, Distance(start, goal));

    const std::uint32_t graphs = PathfindingManager::GetGraphMask(type);
    const NearestNode below = world.FindNearest(start, {.graphs = graphs}),
                      above = world.FindNearest(goal, {.graphs = graphs});
    if (!below.node || !above.node)
        return;
    Connect(below.node, startNode, below.distance);
    Connect(endNode, above.node, above.distance);
    if (oneWay)
        return;
    Connect(above.node, endNode, above.distance);
    Connect(startNode, below.node, below.distance);
}

void PathfindingLink::Connect(const NavNode& from, const NavNode& to, float length) const
{
    // With a costFactor of 2, three metres cost as much as six.
    Navigation::GetWorld().Connect(
        from, to, static_cast<std::uint32_t>(std::lround(costFactor * length * costPerMetre)));
}
