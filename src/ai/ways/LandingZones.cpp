/*
 * Finds a helicopter landing place for each spawn point that has no custom one. The search spreads
 * over the navmesh from the node closest to the spawn point and rates triangles by size and
 * flatness. Physics tests, the costlier part, run only where a triangle would beat the best so
 * far. If no place passes, the spawn point is left as it was.
 */
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/math/Maths.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "engine/scene/Transform.h"
#include "level/WaterLevel.h"
#include "places/SpawnPoint.h"

#include <cmath>
#include <stdexcept>
#include <unordered_set>

namespace
{
constexpr std::size_t mostNodes = 512;
constexpr float farthest = 200;                    // metres beyond the capture range
constexpr float smallest = 1e6f, flattest = 0.95f; // square millimetres; upwards part of the normal
constexpr LayerMask obstacles = Layers::walkable | Layer::NoLanding;

std::optional<Vector3> FindGround(const Vector3& below, float reach)
{
    const auto hit = Physics::Raycast({below, -Vector3::up}, reach, Layers::walkable);
    return hit ? std::optional(hit->point) : std::nullopt;
}

/// Nothing is in the way of the rotor, nor above it.
bool IsClear(const Vector3& place)
{
    constexpr float radius = 10, highest = 1000; // metres
    // The capsule's round end reaches down by its radius, so its centre starts at 10.2 m to stay
    // 0.2 m above the place. Any lower, the ground itself could block it.
    const Vector3 low = place + Vector3::up * (radius + 0.2f);
    return !Physics::Check(Probe::Box(place + Vector3::up * 4, {radius, 1, radius}), obstacles) &&
           !Physics::Check(Probe::Capsule(low, low + Vector3::up * highest, radius), obstacles);
}

bool IsDry(const Vector3& place)
{
    constexpr float deepest = 0.4f; // metres
    float depth;
    return !WaterLevel::IsInWater(place, depth) || depth <= deepest;
}

/// There is ground on all sides, at about the same height.
bool HasGroundAround(const Vector3& place)
{
    constexpr int rays = 8;
    // Each ray starts 3 m above the place and ends 1.5 m below it, so a drop of 2 m on one of the
    // eight sides rules the place out.
    constexpr float radius = 6, above = 3, reach = 4.5f; // metres
    for (int i = 0; i < rays; ++i)
    {
        const float turn = static_cast<float>(i) * 2 * pi / rays;
        const Vector3 beside{radius * std::cos(turn), above, radius * std::sin(turn)};
        if (!FindGround(place + beside, reach))
            return false;
    }
    return true;
}

/// The nodes around a place, the nearest first.
std::vector<NavNode> Spread(const NavNode& start)
{
    std::vector<NavNode> nodes{start};
    std::unordered_set<std::uint32_t> known{start.GetId()};
    // The vector is also the queue: nodes found are appended and visited in turn, so the search
    // goes ring by ring. The connections of the last node visited can lead past mostNodes, hence
    // the cut below.
    for (std::size_t i = 0; i < nodes.size() && nodes.size() < mostNodes; ++i)
        for (const NavNode& next : nodes[i].GetConnections())
            if (next.GetTag() != PathfindingManager::UNDERWATER_TAG && known.insert(next.GetId()).second)
                nodes.push_back(next);
    nodes.resize(std::min(nodes.size(), mostNodes));
    return nodes;
}
} // namespace

void PathfindingManager::GenerateLandingZones()
{
    // Errors are caught for each spawn point, so that one without a node nearby doesn't keep the
    // others from theirs.
    for (const Ref<SpawnPoint>& spawn : ActorManager::instance->spawnPoints)
        try
        {
            if (!spawn->HasCustomLandingZone())
                GenerateSpawnPointLandingZones(*spawn);
        }
        catch (const std::exception& error)
        {
            Log(LogKind::Warning, std::string("Could not generate helicopter landing zone: ") + error.what());
        }
}

/// Large and flat triangles are best.
void PathfindingManager::GenerateSpawnPointLandingZones(SpawnPoint& spawn)
{
    const Vector3 center = spawn.GetTransform().GetPosition();
    const NavNode start = FindClosestNode(center, PathfindingBoxType::Infantry);
    if (!start)
        throw std::runtime_error("Could not find an infantry node close to spawnpoint " +
                                 spawn.GetGameObject().name);
    std::optional<Vector3> best;
    float bestScore = 0;
    for (const NavNode& node : Spread(start))
    {
        // A level triangle of 3e6 scores 20 * 0.5 = 10; one of 5e6 with 0.97 upwards scores 40 *
        // 0.2 = 8 and loses.
        const float size = (node.GetSurfaceArea() - smallest) * 0.00001f,
                    flatness = (node.GetNormal().y - flattest) * 10;
        // The two signs are tested apart, since two negative values would multiply to a good
        // score. Of equal scores the earlier node stays.
        if (node.IsLink() || size < 0 || flatness < 0 || size * flatness <= bestScore ||
            Length(ToGround(node.GetPosition() - center)) >= spawn.GetCaptureRange() + farthest)
            continue;
        const auto place = FindGround(node.GetPosition() + Vector3::up * 6, 20);
        if (!place || !IsClear(*place) || !IsDry(*place) || !HasGroundAround(*place))
            continue;
        best = place;
        bestScore = size * flatness;
    }
    if (best)
        spawn.SetGeneratedHelicopterLandingZone(FindGround(*best + Vector3::up * 50, 100).value_or(*best));
}
