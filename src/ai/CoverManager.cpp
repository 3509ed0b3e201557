/*
 * Collects the level's cover points and answers which vacant one suits a soldier. StartGame must
 * run first: it finds the points, or has CoverPlacer make them, sorts them into a grid over the
 * ground and gives every spawn point its own list. The static queries go through instance and
 * return an empty reference when there is none or nothing suits. They don't claim a point; they
 * only read its taken flag.
 */
#include "ai/CoverManager.h"

#include "ai/CoverPlacer.h"
#include "ai/CoverPoint.h"
#include "ai/PathfindingManager.h"
#include "core/ActorManager.h"
#include "core/Extensions.h"
#include "engine/math/Maths.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "modes/SpawnPoint.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float reach = 20;             // metres
constexpr float closeQuarters = 0.015f; // cover points on a square metre that make it house to house fighting
} // namespace

void Describe(Enum<CoverPointType>& type)
{
    type.Value("LeanLeft", CoverPointType::LeanLeft)
        .Value("LeanRight", CoverPointType::LeanRight)
        .Value("Crouch", CoverPointType::Crouch);
}

void CoverPoint::Describe(Class<CoverPoint>& type)
{
    type.Field("type", &CoverPoint::type);
    type.Field("coverage", &CoverPoint::coverage);
}

bool CoverPoint::CoversDirection(const Vector3& direction) const
{
    // Within about 45 degrees to either side of the point's forward direction; height is ignored.
    return Dot(Normalize(ToGround(direction)), GetTransform().GetForward()) >= 0.707f;
}

void CoverManager::StartGame()
{
    coverPoints = World::FindAll<CoverPoint>();
    // Points placed in the level take precedence. Generated ones are found by the second search,
    // as they are components in the world like the others.
    if (coverPoints.empty() && PathfindingManager::instance)
    {
        CoverPlacer::Generate(GameObject::Create("Cover").GetTransform());
        coverPoints = World::FindAll<CoverPoint>();
    }
    BuildGrid();
    for (const Ref<SpawnPoint>& spawn : ActorManager::instance->spawnPoints)
    {
        // Emptied first, so that another start doesn't list points twice. The widest coverage
        // comes first, and equal ones keep their order.
        spawn->sortedCoverPoints.clear();
        for (const Ref<CoverPoint>& point : coverPoints)
            if (spawn->IsInsideProtectRange(point->GetTransform().GetPosition()))
                spawn->sortedCoverPoints.push_back(point);
        std::ranges::stable_sort(spawn->sortedCoverPoints, std::greater(),
                                 [](const Ref<CoverPoint>& point) { return point->coverage; });
    }
}

void CoverManager::BuildGrid()
{
    // Done even without points, so the grid holds all its cells whatever follows.
    coverGrid.assign(dimensions * dimensions, {});
    if (coverPoints.empty())
        return;
    Vector2 low{infinity, infinity}, high{-infinity, -infinity};
    for (const Ref<CoverPoint>& point : coverPoints)
    {
        const Vector3 place = point->GetTransform().GetPosition();
        low = {std::min(low.x, place.x), std::min(low.y, place.z)};
        high = {std::max(high.x, place.x), std::max(high.y, place.z)};
    }
    // The margin of 1 m on each side keeps the outermost points inside the grid and the cells
    // larger than zero, even with a single point. For x from 0 to 62 the origin is -1 and a cell 2
    // m wide, so the point at 62 falls in column 31.
    coverGridOrigin = {low.x - 1, low.y - 1};
    coverGridCellSize = {(high.x - low.x + 2) / dimensions, (high.y - low.y + 2) / dimensions};
    for (const Ref<CoverPoint>& point : coverPoints)
        coverGrid[FindCell(point->GetTransform().GetPosition())].push_back(point);
}

int CoverManager::FindCell(const Vector3& position) const
{
    // Without points BuildGrid sets no cell size, so there is nothing to divide by.
    if (coverPoints.empty())
        return -1;
    const float x = (position.x - coverGridOrigin.x) / coverGridCellSize.x,
                z = (position.z - coverGridOrigin.y) / coverGridCellSize.y;
    // Written as a negation so that NaN counts as outside too. Column 3 in row 2 gives cell 2 * 32
    // + 3 = 67.
    if (!(x >= 0 && z >= 0 && x < dimensions && z < dimensions))
        return -1;
    return static_cast<int>(z) * dimensions + static_cast<int>(x);
}

// Compares the number of points in the cell with its area: a cell of 10 by 10 m needs more than
// 1.5 points, so two make it close quarters. Taken points count as well.
bool CoverManager::IsInCqcCell(const Vector3& position)
{
    if (!instance)
        return false;
    const int cell = instance->FindCell(position);
    const Vector2 size = instance->coverGridCellSize;
    return cell != -1 &&
           static_cast<float>(instance->coverGrid[cell].size()) > closeQuarters * size.x * size.y;
}

Ref<CoverPoint> CoverManager::FindClosest(const std::vector<Ref<CoverPoint>>& among, const Vector3& point,
                                          const std::function<bool(const CoverPoint&)>& suits)
{
    Ref<CoverPoint> found;
    // Starting at the reach rules out anything 20 m away or farther. Each find lowers the limit,
    // and of two equally near points the first one stays.
    float nearest = reach;
    for (const Ref<CoverPoint>& candidate : among)
    {
        const float distance = Length(candidate->GetTransform().GetPosition() - point);
        if (!candidate->taken && distance < nearest && suits(*candidate))
        {
            nearest = distance;
            found = candidate;
        }
    }
    return found;
}

Ref<CoverPoint> CoverManager::ClosestVacant(const Vector3& point)
{
    return instance ? FindClosest(instance->coverPoints, point, [](const CoverPoint&) { return true; })
                    : Ref<CoverPoint>();
}

/// Only in the cell of the grid in which he stands.
Ref<CoverPoint> CoverManager::GetCoverPositionAgainstDirection(const Vector3& point, const Vector3& direction)
{
    const int cell = instance ? instance->FindCell(point) : -1;
    return cell == -1 ? Ref<CoverPoint>()
                      : FindClosest(instance->coverGrid[cell], point, [&](const CoverPoint& candidate) {
                            return candidate.CoversDirection(direction);
                        });
}

Ref<CoverPoint> CoverManager::ClosestVacantCoveringAwayFrom(const Vector3& point)
{
    return instance ? FindClosest(instance->coverPoints, point,
                                  [&](const CoverPoint& candidate) {
                                      // The point has to face the way he would walk to it. From
                                      // the origin, one at (0, 0, 5) that faces +z suits, and one
                                      // that faces back towards him doesn't.
                                      return candidate.CoversDirection(
                                          candidate.GetTransform().GetPosition() - point);
                                  })
                    : Ref<CoverPoint>();
}
