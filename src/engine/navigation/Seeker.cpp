/*
 * Asks for one path at a time and marks its nodes with a penalty that makes them dearer for
 * others. Start drops the previous request and trail, then hands over a copy of the traveller; the
 * callback lays the new trail before it calls onPath. A failed path leaves no trail but is still
 * reported.
 */
#include "engine/navigation/Seeker.h"

#include "engine/navigation/Navigation.h"
#include "engine/scene/Class.h"
#include "engine/scene/Guard.h"

#include <algorithm>

void Seeker::Describe(Class<Seeker>&) {}

void Seeker::StartPath(const Vector3& from, const Vector3& to, std::uint32_t graphs)
{
    Start({.from = from, .to = to, .limits = {.graphs = graphs}, .traveller = traveller});
}

void Seeker::StartFlee(const Vector3& from, const Vector3& danger, float length, float spread,
                       std::uint32_t graphs)
{
    Start({.from = from,
           .to = danger,
           .limits = {.graphs = graphs},
           .traveller = traveller,
           .flee = true,
           .length = length,
           .spread = spread});
}

void Seeker::Cancel()
{
    Navigation::Cancel(request);
    WipeTrail();
}

void Seeker::Start(const PathRequest& wanted)
{
    // The old trail has to go first, or the new search would pay for it.
    Cancel();
    // The component may be gone by the time the path arrives, so the reference is tested.
    request = Navigation::FindPath(wanted, [self = Ref(*this)](const Path& path) {
        if (!self)
            return;
        self->LeaveTrail(path);
        if (self->onPath)
            Guard(*self, "onPath", [&] { self->onPath(path); });
    });
}

void Seeker::LeaveTrail(const Path& path)
{
    if (trailPenalty == 0)
        return;
    for (const NavNode& node : path.nodes)
    {
        const std::uint32_t before = node.GetPenalty();
        node.AddPenalty(trailPenalty);
        // Penalties are capped, so the real growth is kept, not the amount asked for.
        trail.push_back({node, node.GetPenalty() - before});
    }
}

void Seeker::WipeTrail()
{
    for (const auto& [node, penalty] : trail)
        if (node) // it goes with its graph
            node.SetPenalty(node.GetPenalty() - std::min(node.GetPenalty(), penalty));
    trail.clear();
}
