/*
 * Finds the places where boats can land near a capture point. FindBeaches gathers shore samples
 * around the point, tries headings and widths at each, and lets CanLand probe the water behind and
 * the ground ahead. Of those that pass it keeps the nearest ones from which a soldier can walk to
 * the flag. Both read distances to solid things, so Measure has to run before them.
 */
#include "GeneratedLevel.h"
#include "Plane.h"

#include <algorithm>

/// The water is deep enough up to the shore, and whoever jumps out can walk on.
bool GeneratedLevel::CanLand(const Beach& beach) const
{
    constexpr float draught = 0.5f, steepest = 30;
    // Both edges and the middle of the beach are probed; positive ahead leads inland, negative out
    // to the water.
    for (const float aside : {-beach.width / 2, 0.0f, beach.width / 2})
    {
        const auto rise = [&](float ahead) {
            const Vector2 place = Beside(beach.at, beach.turn, {aside, ahead});
            return land.GetHeight(place) - land.GetWater(place);
        };
        // Five metres out the ground has to lie at least 0.5 m under water: a rise of -0.4 is too
        // shallow. Three metres inland it may still be up to 0.3 m under.
        if (rise(-5) > -draught || rise(3) < -0.3f)
            return false;
        for (const float ahead : {-20.0f, -14.0f, -8.0f})
            if (!IsPassable(Beside(beach.at, beach.turn, {aside, ahead}), Walker::Boat))
                return false;
        for (const float ahead : {3.0f, 6.0f, 9.0f, 14.0f})
            if (const Vector2 place = Beside(beach.at, beach.turn, {aside, ahead});
                land.GetSlope(place) > steepest || toSolid[place] < 0.8f ||
                GetFloor(place) < land.GetWater(place) - 0.3f)
                return false;
    }
    return true;
}

/// Two a place, as near to its flag as they can be, and narrow only where the shore is steep.
std::vector<Beach> GeneratedLevel::FindBeaches(const LevelPlan::Capture& point) const
{
    constexpr float farthest = 150, apart = 40; // metres
    constexpr std::size_t most = 2;
    std::vector<Vector2> shore;
    // The nearest point is compared by address, so point has to be an element of plan.points and
    // not a copy. Shore between two points thus goes to one of them.
    for (float x = -farthest; x <= farthest; x += 3)
        for (float y = -farthest; y <= farthest; y += 3)
            if (const Vector2 at = point.at + Vector2{x, y};
                std::abs(land.GetHeight(at) - land.GetWater(at)) < 0.6f &&
                Distance(at, point.at) < farthest && &plan.GetNearest(at) == &point)
                shore.push_back(at);
    std::vector<Beach> best;
    // A narrower width is tried when the wider one gave no beach at all; a single wide beach is
    // enough to stop.
    for (const float width : {12, 6, 2})
    {
        std::vector<Beach> all;
        for (const Vector2& at : shore)
            for (float turn = 0; turn < 360; turn += 20)
                if (const Beach beach{at, turn, width}; CanLand(beach))
                    all.push_back(beach);
        // Measured from 15 m inland, so of several headings at one spot the one facing the flag
        // comes first.
        std::ranges::stable_sort(all, {}, [&](const Beach& beach) {
            return Distance(Beside(beach.at, beach.turn, {0, 15}), point.at);
        });
        // The search for a way comes last in the condition, so it is spared for beaches that are
        // too many or too close to a chosen one.
        for (const Beach& beach : all)
            if (best.size() < most &&
                std::ranges::none_of(
                    best, [&](const Beach& other) { return Distance(other.at, beach.at) < apart; }) &&
                !FindWay(Beside(beach.at, beach.turn, {0, 9}), point.at, Walker::Soldier).steps.empty())
                best.push_back(beach);
        if (!best.empty())
            break;
    }
    return best;
}
