#pragma once

#include "campaign/Resources.h"
#include "engine/scene/Ref.h"

#include <functional>
#include <vector>

class LevelClickable;

/// What the opponent knows of one level. Distances count the moves that end a battalion's turn; -1: there is
/// no way.
struct LevelState
{
    explicit LevelState(LevelClickable& level);

    bool HasUntappedSoldiers() const { return untappedSoldiers > 0; }

    Ref<LevelClickable> level;
    bool isEnemy = false, isNeutral = false, isMine = false;
    int adjacentEnemyCount = 0, adjacentFriendlyCount = 0, adjacentUntappedFriendlyCount = 0; // battalions
    int soldierCount = 0, untappedSoldiers = 0;                                               // his own ones
    int myArmyDistance = -1, enemyArmyDistance = -1, myHqDistance = -1, enemyHqDistance = -1;
    bool recruitAvailable = false;
};

/// The board as the opponent sees it before a move.
class WorldState
{
public:
    using IsRoot = std::function<bool(const LevelClickable&)>;

    /// The shortest way from a level to the nearest root.
    struct Way
    {
        Ref<LevelClickable> parent; // the next level on it; none for roots
        int distance = -1;
    };

    WorldState();

    const LevelState& GetLevelState(const LevelClickable& level) const;
    bool HasOverallResourceAdvantage() const;

    /// For all levels, in the order of their states.
    std::vector<Way> RunDijkstra(const IsRoot& isRoot, int team) const;
    const Way& FindWay(const std::vector<Way>& ways, const LevelClickable& level) const;

    std::vector<LevelState> allLevelStates;
    std::vector<Ref<LevelClickable>> reachableLevels; // in this turn
    bool ownsHq = false;

private:
    std::size_t GetPlace(const LevelClickable& level) const;
    void MeasureDistances();

    ConquestTeamResources::Amounts resourceGainAdvantage{}; // his income, less the player's
};

/// The levels themselves, their neighbours, and those beyond levels that let battalions move again.
std::vector<Ref<LevelClickable>> GetReachableLevelsFrom(std::vector<Ref<LevelClickable>> sources);
