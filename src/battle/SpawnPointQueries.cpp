/*
 * Answers questions about where a team can appear or land by walking the list of spawn points that
 * ActorManager holds. Random questions start the walk at a random index and take the first point
 * that fits; questions of distance offer the candidates one after another to a small record of the
 * best so far. Where nothing fits, the answer is an empty reference, so callers have to check it.
 */
#include "ai/ways/LandingZone.h"
#include "battle/ActorManager.h"
#include "engine/math/Random.h"
#include "engine/scene/Transform.h"
#include "places/SpawnPoint.h"

namespace
{
using Points = std::vector<Ref<SpawnPoint>>;

/// The first one that fits, from here on and around.
template <class Condition>
Ref<SpawnPoint> Scan(const Points& points, std::size_t start, const Condition& condition)
{
    // The remainder wraps the walk: with 5 points and start 3 it looks at 3, 4, 0, 1, 2. An empty
    // list never reaches the division.
    for (std::size_t i = 0; i < points.size(); ++i)
        if (const Ref<SpawnPoint>& point = points[(start + i) % points.size()]; condition(*point))
            return point;
    return {};
}

template <class Condition>
Ref<SpawnPoint> ScanFromAnywhere(const Condition& condition)
{
    const Points& points = ActorManager::instance->spawnPoints;
    if (points.empty())
        return {};
    return Scan(points, static_cast<std::size_t>(Random::RangeInt(0, static_cast<int>(points.size()))),
                condition);
}

/// Of several that are equally near, the first.
template <class T>
struct Nearest
{
    void Offer(const Ref<T>& candidate)
    {
        const float offered = Distance(candidate->GetTransform().GetPosition(), position);
        // Strictly less, so a tie keeps the earlier one. The starting distance of 9999999 is also
        // a limit: whatever is as far as that is never found.
        if (offered < distance)
        {
            distance = offered;
            found = candidate;
        }
    }

    Vector3 position;
    Ref<T> found = {};
    float distance = 9999999;
};
} // namespace

Ref<SpawnPoint> ActorManager::RandomSpawnPoint()
{
    return ScanFromAnywhere([](const SpawnPoint&) { return true; });
}

Ref<SpawnPoint> ActorManager::GetSpawnPointForTeam(int team)
{
    return Scan(instance->spawnPoints, 0, [&](const SpawnPoint& point) { return point.owner == team; });
}

Ref<SpawnPoint> ActorManager::RandomSpawnPointForTeam(int team)
{
    return ScanFromAnywhere([&](const SpawnPoint& point) { return point.owner == team; });
}

Ref<SpawnPoint> ActorManager::RandomFrontlineSpawnPointForTeam(int team)
{
    // Wanted is a point of the team that is unsafe or on the front line. If there is none, a
    // second walk with a new random start takes any of the team's points.
    const Ref<SpawnPoint> found = ScanFromAnywhere([&](const SpawnPoint& point) {
        return point.owner == team && (!point.IsSafe() || point.IsFrontLine());
    });
    return found ? found : RandomSpawnPointForTeam(team);
}

Ref<SpawnPoint> ActorManager::RandomEnemySpawnPoint(int team)
{
    // Points with any other owner value count, not just those of the opposing team.
    return ScanFromAnywhere([&](const SpawnPoint& point) { return point.owner != team; });
}

Ref<SpawnPoint> ActorManager::ClosestSpawnPoint(const Vector3& position)
{
    Nearest<SpawnPoint> nearest{position};
    for (const Ref<SpawnPoint>& point : instance->spawnPoints)
        nearest.Offer(point);
    return nearest.found;
}

Ref<SpawnPoint> ActorManager::ClosestSpawnPointOwnedBy(const Vector3& position, int team)
{
    Nearest<SpawnPoint> nearest{position};
    for (const Ref<SpawnPoint>& point : instance->spawnPoints)
        if (point->owner == team)
            nearest.Offer(point);
    return nearest.found;
}

Ref<LandingZone> ActorManager::ClosestLandingZone(const Vector3& position)
{
    Nearest<LandingZone> nearest{position};
    for (const Ref<SpawnPoint>& point : instance->spawnPoints)
        for (const Ref<LandingZone>& zone : point->landingZones)
            nearest.Offer(zone);
    return nearest.found;
}
