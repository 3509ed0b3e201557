#pragma once

#include "engine/math/Bounds.h"
#include "engine/math/Matrix.h"
#include "engine/math/Vector2.h"
#include "engine/scene/types/RecordType.h"

#include <cstdint>
#include <vector>

/// The form of a trigger volume: a polygon on its ground plane, with a floor and a ceiling.
struct TriggerVolumeRuntimeData
{
    static void Describe(Class<TriggerVolumeRuntimeData>& type);
    void GenerateBounds();
    void UpdateWorldBounds();
    void UpdateTransform(const Matrix& worldToLocal);
    Vector3 WorldToLocal(const Vector3& worldPoint) const { return worldToLocalMatrix * worldPoint; }
    bool PointIsInVolume(const Vector3& worldPoint) const;

    std::vector<Vector2> vertices; // x and z, as its object sees them
    float ceiling = 0, floor = 0;  // metres above and below
    Bounds worldBounds, localBounds;
    Matrix worldToLocalMatrix;
    bool actorQueryActive = false; // wants to know who is inside
};

/// Who was in a trigger volume when the registry last looked.
struct TriggerVolumeActorState
{
    static constexpr int TOTAL_ACTORS_SUPPORTED = 256;

    void ClearTeamCounters() { team0Actors = team1Actors = 0; }
    bool GetActorIsInside(int actorIndex) const
    {
        return actorIndex < TOTAL_ACTORS_SUPPORTED && inside[actorIndex / 64] >> (actorIndex % 64) & 1;
    }
    bool UpdateActorFlag(int actorIndex, bool isInside, bool isTeam0); // whether that is new

    std::uint64_t inside[4] = {}; // a bit for each soldier
    int team0Actors = 0, team1Actors = 0;
};
