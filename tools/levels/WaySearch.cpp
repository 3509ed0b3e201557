/*
 * Decides where each kind of walker can go and finds ways between two places with an A* search
 * over a square grid. FindWay makes a new WaySearch for each call, since costs and queue are
 * filled once and not reset, and then measures the steps it returns. IsPassable alone holds the
 * rules of the ground; the search asks it once for a square and remembers the answer.
 */
#include "GeneratedLevel.h"
#include "Plane.h"

#include <algorithm>
#include <queue>

bool GeneratedLevel::IsPassable(const Vector2& place, Walker walker) const
{
    // On a bridge the slope of the land below doesn't matter.
    const float water = land.GetWater(place), height = GetFloor(place) - water,
                slope = FindBridge(place) ? 0 : land.GetSlope(place);
    if (walker == Walker::Boat)
        return land.GetHeight(place) < water - 1 && (toSolid[place] > 1.5f || height > 1);
    // Soldiers may wade up to 0.7 metres deep, while cars must stay 0.2 above the water.
    return walker == Walker::Car ? height > 0.2f && slope < 20 && toSolid[place] > 1.2f
                                 : height > -0.7f && slope < 35 && toSolid[place] > 0;
}

namespace
{
/// Finds the shortest way over squares of one metre, or two on a large level.
class WaySearch
{
public:
    WaySearch(const GeneratedLevel& level, Walker walker)
        : level(level), walker(walker), side(level.plan.size > 1024 ? 1024 : 512),
          cell(level.plan.size / static_cast<float>(side)), open(side * side, unknown),
          costs(side * side, infinity), before(side * side, -1)
    {
    }

    std::vector<Vector2> Find(const Vector2& from, const Vector2& to)
    {
        const int start = GetNearest(from), goal = GetNearest(to);
        if (start < 0 || goal < 0)
            return {};
        costs[start] = 0;
        // The goal is settled once it comes to the top. If the queue runs dry first, its cost
        // stays infinite and the way is empty.
        for (queue.push({0, start}); !queue.empty() && queue.top().second != goal;)
        {
            const int here = queue.top().second;
            queue.pop();
            Expand(here, goal);
        }
        std::vector<Vector2> steps;
        for (int i = costs[goal] < infinity ? goal : -1; i >= 0; i = before[i])
            steps.push_back(GetMiddle(i));
        std::ranges::reverse(steps);
        return steps;
    }

private:
    static constexpr signed char unknown = -1;

    Vector2 GetMiddle(int i) const
    {
        // The level is centred on the origin: at a size of 512, square 0 has its middle at -255.5
        // both ways.
        return Vector2{static_cast<float>(i % side) + 0.5f, static_cast<float>(i / side) + 0.5f} * cell -
               Vector2{level.plan.size, level.plan.size} / 2;
    }

    bool IsOpen(int i)
    {
        if (open[i] == unknown)
            open[i] = level.IsPassable(GetMiddle(i), walker);
        return open[i] > 0;
    }

    int GetNearest(const Vector2& place)
    {
        int best = -1;
        float nearest = walker == Walker::Boat ? 160 : 40; // metres from the flag to the water or the way
        // Distance is tested first, so that IsPassable is asked only about squares nearer than the
        // best so far.
        for (int i = 0; i < side * side; ++i)
            if (const float away = Distance(GetMiddle(i), place); away < nearest && IsOpen(i))
            {
                best = i;
                nearest = away;
            }
        return best;
    }

    void Expand(int here, int goal)
    {
        for (int down = -1; down <= 1; ++down)
            for (int right = -1; right <= 1; ++right)
            {
                const int x = here % side + right, y = here / side + down, next = y * side + x;
                // The bounds come before IsOpen, which would read outside the field. A diagonal
                // step also needs both squares beside it open, so that ways don't cut corners.
                if (x < 0 || y < 0 || x >= side || y >= side || next == here || !IsOpen(next) ||
                    !IsOpen(here + right) || !IsOpen(here + down * side))
                    continue;
                const float cost = costs[here] + (right && down ? 1.414f : 1) * cell;
                // The margin keeps rounding from queueing a square again for no real gain.
                // Outdated entries stay queued and do no harm, as they improve nothing.
                if (cost >= costs[next] - 0.001f)
                    continue;
                costs[next] = cost;
                before[next] = here;
                // The queue gives out the largest first, so the estimate is negated to get the
                // shortest.
                queue.push({-cost - Distance(GetMiddle(next), GetMiddle(goal)), next});
            }
    }

    const GeneratedLevel& level;
    const Walker walker;
    const int side;
    const float cell;
    std::vector<signed char> open;
    std::vector<float> costs;
    std::vector<int> before;
    std::priority_queue<std::pair<float, int>> queue;
};
} // namespace

Way GeneratedLevel::FindWay(const Vector2& from, const Vector2& to, Walker walker) const
{
    Way way{WaySearch(*this, walker).Find(from, to)};
    for (std::size_t i = 0; i < way.steps.size(); ++i)
    {
        way.length += i ? Distance(way.steps[i], way.steps[i - 1]) : 0;
        if (!FindBridge(way.steps[i]))
            way.steepest = std::max(way.steepest, land.GetSlope(way.steps[i]));
    }
    return way;
}
