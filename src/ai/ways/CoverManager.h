/*
 * Offers searches for free cover through static methods that work on the one instance, which Awake
 * sets and StartGame fills. They return an empty reference when nothing suits or there is no
 * instance.
 */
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
    static Ref<CoverPoint> GetCoverPositionAgainstTarget(const Vector3& point, const Vector3& target);
    static Ref<CoverPoint> GetCoverPositionAgainstDirection(const Vector3& point, const Vector3& direction);
    static Ref<CoverPoint> ClosestVacantCoveringAwayFrom(const Vector3& point); // with one's back to it

    static inline Ref<CoverManager> instance;

    // All cover points of the level, including those that lie outside the grid.
    std::vector<Ref<CoverPoint>> coverPoints;

private:
    // One rectangle of ground with the cover points on it. Pointers from FindCell hold only until
    // the grid is set up again.
    struct Cell
    {
        std::vector<Ref<CoverPoint>> points;
        bool isCqc = false;
    };
    using Condition = std::function<bool(const CoverPoint&)>;

    void SetupCoverGrid();
    void ChooseCellSize(const Vector2& ground);
    Cell* FindCell(const Vector3& position); // none outside
    static Ref<CoverPoint> FindClosest(const std::vector<Ref<CoverPoint>>& among, const Vector3& point,
                                       const Condition& suits);
    static Ref<CoverPoint> FindInCell(const Vector3& point, const Condition& suits);

    // Cells per side, so the grid has the square of this.
    int coverGridDimensions = 32;
    Vector2 coverGridOrigin, coverGridCellSize; // metres along x and z
    std::vector<Cell> coverGrid;                // row after row
};
