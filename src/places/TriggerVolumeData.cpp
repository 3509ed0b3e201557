/*
 * Computes the bounds of a polygon with floor and ceiling, tests points against it and records
 * which actors are inside.
 */
#include "places/TriggerVolumeData.h"

#include "core/SMath.h"
#include "engine/math/Maths.h"

void TriggerVolumeRuntimeData::GenerateBounds()
{
    const Vector2 first = vertices.at(0);
    // The first vertex gives the box its full height; the others, at height 0, only widen it.
    // Without vertices at throws.
    localBounds = Bounds::Between({first.x, -floor, first.y}, {first.x, ceiling, first.y});
    for (const Vector2& vertex : vertices)
        localBounds.Encapsulate({vertex.x, 0, vertex.y});
    UpdateWorldBounds();
}

void TriggerVolumeRuntimeData::UpdateWorldBounds()
{
    worldBounds = SMath::TransformBounds(localBounds, Inverse(worldToLocalMatrix));
}

void TriggerVolumeRuntimeData::UpdateTransform(const Matrix& worldToLocal)
{
    worldToLocalMatrix = worldToLocal;
    UpdateWorldBounds();
}

bool TriggerVolumeRuntimeData::PointIsInVolume(const Vector3& worldPoint) const
{
    // The world box encloses the turned local box and may be larger, so it only rules out distant
    // points cheaply.
    if (!worldBounds.Contains(worldPoint))
        return false;
    const Vector3 point = WorldToLocal(worldPoint);
    if (!localBounds.Contains(point))
        return false;

    bool isInside = false; // after an odd number of edges on the way there
    for (std::size_t i = 0; i < vertices.size(); ++i)
    {
        Vector2 a = vertices[i], b = vertices[(i + 1) % vertices.size()];
        if (a.y > b.y)
            std::swap(a, b);
        // Counts edges crossed on the side of smaller x. In a square from 0 to 4 a point at (1, 2)
        // has one such edge and is inside; at (5, 2) it has two and isn't. Leaving out the upper
        // end counts a shared corner once, and level edges would divide by almost zero.
        if (!Approximately(a.y, b.y) && a.y <= point.z && point.z < b.y &&
            a.x + (point.z - a.y) * (b.x - a.x) / (b.y - a.y) < point.x)
            isInside = !isInside;
    }
    return isInside;
}

bool TriggerVolumeActorState::UpdateActorFlag(int actorIndex, bool isInside, bool isTeam0)
{
    // Actor 70 has bit 6 of word 1; the index must lie between 0 and 255.
    std::uint64_t& word = inside[actorIndex / 64];
    const std::uint64_t bit = 1ull << (actorIndex % 64);
    const bool isNew = static_cast<bool>(word & bit) != isInside;
    word = isInside ? word | bit : word & ~bit;
    (isTeam0 ? team0Actors : team1Actors) += isInside;
    return isNew;
}
