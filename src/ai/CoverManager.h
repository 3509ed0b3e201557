#pragma once

#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

#include <functional>

class CoverPoint;

/// Knows where soldiers find cover in the level.
class CoverManager : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    void StartGame();
    static bool IsInCqcCell(const Vector3& position); // where houses stand close together
    static Ref<CoverPoint> ClosestVacant(const Vector3& point);
    static Ref<CoverPoint> GetCoverPositionAgainstDirection(const Vector3& point, const Vector3& direction);
    static Ref<CoverPoint> ClosestVacantCoveringAwayFrom(const Vector3& point); // with one's back to it

    static inline Ref<CoverManager> instance;

    std::vector<Ref<CoverPoint>> coverPoints;

private:
    static constexpr int dimensions = 32;

    void BuildGrid();
    int FindCell(const Vector3& position) const; // -1: outside
    static Ref<CoverPoint> FindClosest(const std::vector<Ref<CoverPoint>>& among, const Vector3& point,
                                       const std::function<bool(const CoverPoint&)>& suits);

    Vector2 coverGridOrigin, coverGridCellSize;
    std::vector<std::vector<Ref<CoverPoint>>> coverGrid; // row after row
};
