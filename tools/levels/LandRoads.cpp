/*
 * Lays roads into the ground and finds their bridges. A road becomes a row of steps with heights,
 * some of them fixed; the free ones are spread evenly or smoothed between those. The ground is
 * then drawn to the nearest step, the distance field is updated, and each wet stretch gets a span.
 * The steps are taken from the heights before the road changes them.
 */
#include "Curves.h"
#include "Land.h"
#include "Plane.h"

#include <algorithm>

/// A road keeps its ends and level places, crosses water on a bridge, and loses its bumps elsewhere.
std::vector<Land::Step> Land::GetSteps(const LevelPlan::Road& line) const
{
    std::vector<Step> steps;
    for (const Vector2& at : MakeCurve(line.points))
    {
        const auto isIn = [&](const LevelPlan::Flat& flat) {
            return GetOutside(at, flat.at, flat.size, flat.turn) == 0;
        };
        const float height = GetHeight(at);
        steps.push_back({at, height, std::ranges::any_of(plan.flats, isIn), height < 0.7f});
    }
    // Fixed ends are what the climbing and smoothing below start from. The curve must have at
    // least one step.
    steps.front().isFixed = steps.back().isFixed = true;
    const int last = static_cast<int>(steps.size()) - 1;
    // Wet steps 20 to 24 put steps 15 to 29 at deck height, replacing even the height of a flat or
    // an end.
    for (int i = 0; i <= last; ++i)
        for (int k = std::max(i - 5, 0); steps[i].isWet && k <= std::min(i + 5, last); ++k)
        {
            steps[k].isFixed = true;
            steps[k].height = line.deck;
        }
    if (line.climbs)
        Climb(steps);
    Smooth(steps);
    return steps;
}

/// Evenly from one fixed place to the next.
void Land::Climb(std::vector<Step>& steps)
{
    for (std::size_t i = 1, from = 0; i < steps.size(); ++i)
    {
        if (!steps[i].isFixed)
            continue;
        for (std::size_t k = from + 1; k < i; ++k)
        {
            // Fixed heights of 10 at step 2 and 16 at step 5 give 12 and 14 between. Afterwards no
            // step is free, so smoothing changes nothing.
            steps[k].isFixed = true;
            steps[k].height = Lerp(steps[from].height, steps[i].height,
                                   static_cast<float>(k - from) / static_cast<float>(i - from));
        }
        from = i;
    }
}

void Land::Smooth(std::vector<Step>& steps)
{
    // Works in place: a bump of 14 between two fixed 10s drops to 11.6 in the first pass.
    for (int pass = 0; pass < 300; ++pass)
        for (std::size_t i = 1; i + 1 < steps.size(); ++i)
            if (!steps[i].isFixed)
                steps[i].height =
                    Lerp(steps[i].height, (steps[i - 1].height + steps[i + 1].height) / 2, 0.6f);
}

void Land::Build(const LevelPlan::Road& line)
{
    const std::vector<Step> steps = GetSteps(line);
    Vector2 low = steps[0].at, high = low;
    for (const Step& step : steps)
    {
        low = {std::min(low.x, step.at.x), std::min(low.y, step.at.y)};
        high = {std::max(high.x, step.at.x), std::max(high.y, step.at.y)};
    }
    const Vector2 half = (high - low) / 2;
    const float banks = line.banks > 0 ? line.banks : line.width * 0.9f + 3,
                reach = std::max(half.x, half.y) + line.width + banks + 2 * cell;
    EachNear(low + half, reach, [&](const Vector2& place, float height) {
        const Step& near =
            *std::ranges::min_element(steps, {}, [&](const Step& step) { return Distance(place, step.at); });
        const float edge = Distance(place, near.at) - line.width / 2 - cell * 0.7f;
        // Under a bridge the ground stays; its dry approaches are raised or lowered to the deck.
        return near.isWet ? height : Lerp(near.height, height, Ramp(0, banks, edge));
    });
    for (const Step& step : steps)
        road.EachNear(step.at, 24,
                      [&](float& value, float away) { value = std::min(value, away - line.width / 2); });
    AddBridges(steps, line);
}

void Land::AddBridges(const std::vector<Step>& steps, const LevelPlan::Road& line)
{
    constexpr int bank = 4; // steps on which the ends rest
    const int last = static_cast<int>(steps.size()) - 1;
    for (int i = 0; i <= last; ++i)
    {
        if (!steps[i].isWet)
            continue;
        // Four steps of rest lie within the five set to deck height, so the ends meet level
        // ground.
        const Vector2 before = steps[std::max(i - bank, 0)].at, after = steps[std::min(i + bank, last)].at;
        if (i == 0 || !steps[i - 1].isWet)
            bridges.push_back({{before.x, line.deck, before.y}, {}, line.width});
        bridges.back().to = {after.x, line.deck, after.y};
    }
}
