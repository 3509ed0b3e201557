#include "Curves.h"
#include "Land.h"
#include "Plane.h"

#include <algorithm>

namespace
{
constexpr float deck = 5; // height of bridges above the sea
}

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
    steps.front().isFixed = steps.back().isFixed = true;
    const int last = static_cast<int>(steps.size()) - 1;
    for (int i = 0; i <= last; ++i)
        for (int k = std::max(i - 5, 0); steps[i].isWet && k <= std::min(i + 5, last); ++k)
        {
            steps[k].isFixed = true;
            steps[k].height = deck;
        }
    for (int pass = 0; pass < 300; ++pass)
        for (int i = 1; i < last; ++i)
            if (!steps[i].isFixed)
                steps[i].height =
                    Lerp(steps[i].height, (steps[i - 1].height + steps[i + 1].height) / 2, 0.6f);
    return steps;
}

void Land::Build(const LevelPlan::Road& line)
{
    const std::vector<Step> steps = GetSteps(line);
    Each([&](const Vector2& place, float height) {
        const Step& near =
            *std::ranges::min_element(steps, {}, [&](const Step& step) { return Distance(place, step.at); });
        const float edge = Distance(place, near.at) - line.width / 2 - cell * 0.7f;
        return near.isWet ? height : Lerp(near.height, height, Ramp(0, line.width * 0.9f + 3, edge));
    });
    for (const Step& step : steps)
        road.EachNear(step.at, 24,
                      [&](float& value, float away) { value = std::min(value, away - line.width / 2); });
    AddBridges(steps, line.width);
}

void Land::AddBridges(const std::vector<Step>& steps, float width)
{
    constexpr int bank = 4; // steps on which the ends rest
    const int last = static_cast<int>(steps.size()) - 1;
    for (int i = 0; i <= last; ++i)
    {
        if (!steps[i].isWet)
            continue;
        const Vector2 before = steps[std::max(i - bank, 0)].at, after = steps[std::min(i + bank, last)].at;
        if (i == 0 || !steps[i - 1].isWet)
            bridges.push_back({{before.x, deck, before.y}, {}, width});
        bridges.back().to = {after.x, deck, after.y};
    }
}
