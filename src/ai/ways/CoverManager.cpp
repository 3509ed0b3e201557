/*
 * Collects the level's cover points at the start of the game, sorts them into a square grid over
 * the infantry's ground, and answers searches for free cover. Searches against a target or a
 * direction look only into the cell of the asker, while the other two go through all points; both
 * kinds end in FindClosest. The grid also tells which cells are crowded enough for close quarters.
 * StartGame has to run first, or the searches find nothing. The geometry of a single cover point,
 * its facing and its eye, is here as well.
 */
#include "ai/ways/CoverManager.h"

#include "ai/ways/CoverPoint.h"
#include "ai/ways/PathfindingBox.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/math/Maths.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "places/SpawnPoint.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
constexpr float reach = 20;             // metres
constexpr float closeQuarters = 0.015f; // cover points on a square metre that make it house to house fighting

/// The lowest and the highest corner of all the ground that soldiers may reach.
std::pair<Vector2, Vector2> MeasureGround()
{
    // Without an infantry box these stay the wrong way round, low above high, by which
    // SetupCoverGrid knows that there is no ground. The y of both holds the world's z.
    Vector2 low{infinity, infinity}, high{-infinity, -infinity};
    for (const Ref<PathfindingBox>& box : World::FindAll<PathfindingBox>())
        if (box->type == PathfindingBoxType::Infantry)
            for (const float x : {-0.5f, 0.5f})
                for (const float z : {-0.5f, 0.5f})
                {
                    const Vector3 corner = box->GetTransform().TransformPoint({x, -0.5f, z});
                    low = {std::min(low.x, corner.x), std::min(low.y, corner.z)};
                    high = {std::max(high.x, corner.x), std::max(high.y, corner.z)};
                }
    return {low, high};
}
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
    // 0.707 is the cosine of 45 degrees, so a point covers a quarter of the circle, half of it to
    // either side of its forward.
    return Dot(Normalize(ToGround(direction)), GetTransform().GetForward()) >= 0.707f;
}

bool CoverPoint::CanSee(const Vector3& point) const
{
    const Vector3 eye = GetRayOrigin(type, GetTransform().GetPosition(), GetTransform().GetForward());
    return !Physics::IsBlocked(eye, point, Layers::opaque);
}

Vector3 CoverPoint::GetRayOrigin(CoverPointType type, const Vector3& position, const Vector3& forward)
{
    constexpr float height = 1.5f, lean = 0.3f; // metres
    // Up cross forward gives the right-hand side: facing along z, a LeanRight point at the origin
    // has its eye at (0.3, 1.5, 0).
    const Vector3 right = Cross(Vector3::up, forward);
    const float aside = type == CoverPointType::LeanRight  ? lean
                        : type == CoverPointType::LeanLeft ? -lean
                                                           : 0;
    return position + Vector3::up * height + right * aside;
}

void CoverManager::StartGame()
{
    // Filled before the grid, which is sorted from this list.
    coverPoints = World::FindAll<CoverPoint>();
    for (const Ref<SpawnPoint>& spawn : ActorManager::instance->spawnPoints)
        spawn->FindCoverPoints();
    SetupCoverGrid();
}

void CoverManager::SetupCoverGrid()
{
    const auto [low, high] = MeasureGround();
    // Emptied before the check, so that a level without ground has no cells and FindCell returns
    // null for every position.
    coverGrid.clear();
    if (!(low.x < high.x && low.y < high.y))
        return;
    coverGridOrigin = low;
    ChooseCellSize(high - low);
    coverGrid.resize(static_cast<std::size_t>(coverGridDimensions) * coverGridDimensions);
    // Points outside the measured ground get no cell, but searches through all points still find
    // them.
    for (const Ref<CoverPoint>& point : coverPoints)
        if (Cell* const cell = FindCell(point->GetTransform().GetPosition()))
            cell->points.push_back(point);
    // The limit grows with the area: a cell of 30 by 30 metres gives 13.5, rounded up to 14, so it
    // takes 15 points to make it close quarters.
    const float few = std::ceil(coverGridCellSize.x * closeQuarters * coverGridCellSize.y);
    for (Cell& cell : coverGrid)
        cell.isCqc = static_cast<float>(cell.points.size()) > few;
}

void CoverManager::ChooseCellSize(const Vector2& ground)
{
    constexpr float smallest = 15; // metres
    // The finest grid whose cells are more than 15 metres on their shorter side wins. Ground of
    // 640 by 400 metres would get cells of 20 by 12.5 with 32, so it takes 16, with 40 by 25. On
    // small ground 8 stays, however small its cells.
    for (const int side : {32, 16, 8})
    {
        coverGridDimensions = side;
        coverGridCellSize = ground / static_cast<float>(side);
        if (std::min(coverGridCellSize.x, coverGridCellSize.y) > smallest)
            break;
    }
}

CoverManager::Cell* CoverManager::FindCell(const Vector3& position)
{
    if (coverGrid.empty())
        return nullptr;
    const float x = (position.x - coverGridOrigin.x) / coverGridCellSize.x,
                z = (position.z - coverGridOrigin.y) / coverGridCellSize.y;
    const auto side = static_cast<float>(coverGridDimensions);
    // Checked before the casts, which round towards zero and would put -0.5 into cell 0. The far
    // edges belong to no cell, and written this way the test turns away NaN too.
    if (!(x >= 0 && z >= 0 && x < side && z < side))
        return nullptr;
    return &coverGrid[static_cast<int>(z) * coverGridDimensions + static_cast<int>(x)];
}

bool CoverManager::IsInCqcCell(const Vector3& position)
{
    const Cell* const cell = instance ? instance->FindCell(position) : nullptr;
    return cell && cell->isCqc;
}

Ref<CoverPoint> CoverManager::FindClosest(const std::vector<Ref<CoverPoint>>& among, const Vector3& point,
                                          const Condition& suits)
{
    Ref<CoverPoint> found;
    // Starting at the reach leaves out whatever is 20 metres away or more.
    float nearest = reach;
    for (const Ref<CoverPoint>& candidate : among)
    {
        const float distance = Length(candidate->GetTransform().GetPosition() - point);
        // The condition comes last, since it may cast rays, and is asked only of free points
        // closer than the best so far.
        if (distance < nearest && !candidate->taken && suits(*candidate))
        {
            nearest = distance;
            found = candidate;
        }
    }
    return found;
}

Ref<CoverPoint> CoverManager::FindInCell(const Vector3& point, const Condition& suits)
{
    // Neighbouring cells aren't searched, so closer cover just across the border is missed.
    const Cell* const cell = instance ? instance->FindCell(point) : nullptr;
    return cell ? FindClosest(cell->points, point, suits) : Ref<CoverPoint>();
}

Ref<CoverPoint> CoverManager::ClosestVacant(const Vector3& point)
{
    return instance ? FindClosest(instance->coverPoints, point, [](const CoverPoint&) { return true; })
                    : Ref<CoverPoint>();
}

Ref<CoverPoint> CoverManager::GetCoverPositionAgainstTarget(const Vector3& point, const Vector3& target)
{
    // The direction is taken from the asker to the target, not from the candidate, but the view is
    // tested from the candidate.
    return FindInCell(point, [&](const CoverPoint& candidate) {
        return candidate.CoversDirection(target - point) && candidate.CoversPointAndCanSee(target);
    });
}

Ref<CoverPoint> CoverManager::GetCoverPositionAgainstDirection(const Vector3& point, const Vector3& direction)
{
    return FindInCell(point,
                      [&](const CoverPoint& candidate) { return candidate.CoversDirection(direction); });
}

Ref<CoverPoint> CoverManager::ClosestVacantCoveringAwayFrom(const Vector3& point)
{
    // The direction runs from the given point to the candidate, so the cover found looks away from
    // that point.
    const auto facesAway = [&](const CoverPoint& candidate) {
        return candidate.CoversDirection(candidate.GetTransform().GetPosition() - point);
    };
    return instance ? FindClosest(instance->coverPoints, point, facesAway) : Ref<CoverPoint>();
}
