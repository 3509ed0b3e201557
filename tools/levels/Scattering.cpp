/*
 * Puts things on a generated level by trying many places and keeping those that pass a shared
 * test. KeepPlaces writes zeros into the field kept where ground must stay clear, and Fits reads
 * them through IsFree, so the marks must be there before Scatter, CoverPlace or CoverWay runs.
 * Those three end with Measure(); between their own puts, the cover methods lower toCover
 * themselves. FindSpawns puts nothing down: it picks places by room and by what given eyes see.
 */
#include "Curves.h"
#include "GeneratedLevel.h"
#include "Plane.h"

#include <algorithm>

float GeneratedLevel::GetRandom(float from, float to)
{
    // The low 24 bits over 2 to the 24th make a share from 0 to just under 1, which a float holds
    // exactly.
    return from + (to - from) * static_cast<float>(random() & 0xffffff) / 16777216.0f;
}

Vector2 GeneratedLevel::GetSomewhere(const Vector2& around, float inner, float radius)
{
    // The root spreads places evenly over a disc: with inner 0 and radius 100, a draw of 0.25
    // gives 50 metres, within which a quarter of the disc lies.
    const float turn = GetRandom(0, 360), share = std::sqrt(GetRandom(0, 1));
    return Beside(around, turn, {0, Lerp(inner, radius, share)});
}

void GeneratedLevel::Keep(const Vector2& from, const Vector2& to, float radius)
{
    // Discs lie less than a metre apart: 8 metres give steps of 1/9, or 0.89 metres. The added 1
    // keeps the step finite when both ends are the same place.
    for (float share = 0; share <= 1; share += 1 / (Distance(from, to) + 1))
        kept.EachNear(Lerp(from, to, share), radius, [](float& value, float) { value = 0; });
}

void GeneratedLevel::KeepPlaces()
{
    for (int i = 0; i < kept.side * kept.side; ++i)
        if (land.GetToRoad(kept.GetMiddle(i)) < 0.6f)
            kept.values[i] = 0;
    for (const LevelPlan::Flat& flat : plan.flats)
        if (const Vector2 end{0, flat.size.y / 2}; flat.runway)
            Keep(Beside(flat.at, flat.turn, -end), Beside(flat.at, flat.turn, end), flat.size.x / 2);
    for (const LevelPlan::Capture& point : plan.points)
    {
        Keep(point.at, point.at, 2.5f);
        const Vector2 spawn = Beside(point.at, point.turn, point.spawn);
        Keep(spawn, spawn, 6);
    }
    for (const LevelPlan::Item& vehicle : plan.vehicles) // and the way out ahead of it
        Keep(vehicle.at, Beside(vehicle.at, vehicle.turn, {0, 8}),
             std::max(GetReach(vehicle.kind).x + 1, 2.5f));
    for (const PlacedThing& thing : placed) // most have rooms, and all have floors
        if (GetRule(thing.kind).stands == "level")
        {
            const Vector2 at{thing.at.x, thing.at.z}, half = GetReach(thing.kind) * thing.size;
            // Half sizes of 10 and 4 give narrow 4 and end {6, 0}: a disc of radius 4 swept from 6
            // to -6 covers the whole length, with round ends.
            const float narrow = std::min(half.x, half.y);
            const Vector2 end = half - Vector2{narrow, narrow};
            Keep(Beside(at, thing.turn.y, end), Beside(at, thing.turn.y, -end), narrow);
        }
}

bool GeneratedLevel::IsFree(const LevelPlan::Item& item, const Vector2& half) const
{
    for (const float x : {-1.0f, 0.0f, 1.0f})
        for (const float y : {-1.0f, 0.0f, 1.0f})
            if (kept[Beside(item.at, item.turn, half * Vector2{x, y})] == 0)
                return false;
    return true;
}

bool GeneratedLevel::Fits(const LevelPlan::Item& item, float slope) const
{
    const bool isTree = IsTree(item.kind);
    const float edge = plan.size / 2 - 6, trunk = 0.8f * item.size;
    // A tree is judged by its trunk, so the crown may reach over ground that is kept free.
    const Vector2 half = isTree ? Vector2{trunk, trunk} : GetReach(item.kind) * item.size;
    // Clearance grows with size: half sizes of 2 and 1.5 have a diagonal of 2.5, so toSolid must
    // be at least 1.875 + 0.9 metres. IsFree comes last because it looks at nine places.
    if (std::max(std::abs(item.at.x), std::abs(item.at.y)) > edge ||
        land.GetHeight(item.at) - land.GetWater(item.at) < (isTree ? 2.2f : 0.6f) ||
        (isTree && land.GetPaint(item.at).snow > 0.6f) || land.GetSlope(item.at) > slope ||
        toSolid[item.at] < Length(half) * 0.75f + (isTree ? 1.5f : 0.9f) || !IsFree(item, half))
        return false;
    const auto getCorner = [&](float x, float y) {
        return GetFloor(Beside(item.at, item.turn, half * Vector2{x, y}));
    };
    constexpr float hollow = 0.5f; // metres: below it, a tilted thing would hang in the air
    // On a plane, however steep, both pairs of opposite corners have the same sum, so this
    // measures twist alone: heights 0, 1, 1 and 2 pass, but one corner 0.6 metres off is refused.
    return isTree ||
           std::abs(getCorner(1, 1) + getCorner(-1, -1) - getCorner(1, -1) - getCorner(-1, 1)) < hollow;
}

void GeneratedLevel::Scatter(const LevelPlan::Zone& zone)
{
    const float area = zone.radius * zone.radius - zone.inner * zone.inner;
    // An inner of 0, a radius of 100 and a spacing of 10 make 2000 tries. The spacing must be
    // above zero.
    const int tries = static_cast<int>(20 * area / (zone.spacing * zone.spacing));
    // Holds far, or zero within the spacing of something this call has put down; other zones don't
    // count here.
    PlaneField taken(plan.size, PlaneField::far);
    for (int i = 0; i < tries; ++i)
    {
        const Vector2 at = GetSomewhere(zone.at, zone.inner, zone.radius);
        std::string kind = Pick(zone.kinds);
        constexpr float frost = 16; // metres below the snow
        if (plan.snow > 0 && kind.starts_with("pine") && land.GetHeight(at) > plan.snow - frost)
            kind = "pineFrosted";
        const float turn = GetRandom(0, 360), size = GetRandom(zone.small, zone.large);
        const LevelPlan::Item item{kind, at, turn, size};
        // Low grain leaves bare ground between groves, and the random tenth either way frays their
        // edges.
        if (GetGrain(at.x / 26 + 20, at.y / 26) < zone.groves + GetRandom(-0.1f, 0.1f) || taken[at] == 0 ||
            land.GetPaint(at).paving > 0.3f || !Fits(item, IsTree(kind) ? 32 : 20))
            continue;
        taken.EachNear(at, zone.spacing, [](float& value, float) { value = 0; });
        Put(item);
    }
    Measure();
}

/// Nobody at a point has to run farther than the plan's gap to cover that faces the nearest neighbour.
void GeneratedLevel::CoverPlace(const LevelPlan::Capture& point)
{
    const std::vector<const LevelPlan::Capture*> neighbours = plan.GetNeighbours(point);
    // Without neighbours, min_element would return the end, which must not be dereferenced.
    for (int i = 0; i < 900 && !point.cover.empty() && !neighbours.empty(); ++i)
    {
        const Vector2 at = GetSomewhere(point.at, 0, point.protectRange);
        // The threat is the neighbour nearest to the piece, not to the point, so pieces on
        // different sides can face different neighbours.
        const LevelPlan::Capture& threat = **std::ranges::min_element(
            neighbours, {}, [&](const LevelPlan::Capture* other) { return Distance(other->at, at); });
        const std::string& kind = Pick(point.cover);
        const LevelPlan::Item item{kind, at, GetHeading(threat.at - at) + GetRandom(-20, 20)};
        if (toCover[at] < plan.gap || !Fits(item, 25))
            continue;
        Put(item);
        toCover.Lower(at, plan.gap);
    }
    Measure();
}

/// On the way from point to point, a piece of cover stands beside the path wherever none came for too long.
void GeneratedLevel::CoverWay(const LevelPlan::Link& link)
{
    const LevelPlan::Capture &from = plan.Get(link.from), &to = plan.Get(link.to);
    const std::vector<Vector2> steps =
        link.land ? FindWay(from.at, to.at, Walker::Soldier).steps : std::vector<Vector2>();
    float bare = 0;
    // Both ends are left out, so that steps[i - 1] and steps[i + 1] exist. Written as i + 1 <
    // size, it also holds for an empty list, where size() - 1 would wrap around.
    for (std::size_t i = 1; i + 1 < steps.size(); ++i)
    {
        const Vector2& place = steps[i];
        bare = toCover[place] < reach ? 0 : bare + Distance(place, steps[i - 1]);
        const auto& kinds = (Distance(place, from.at) < Distance(place, to.at) ? from : to).cover;
        // If nothing fits, bare isn't reset, so the search goes on at the next step.
        if (bare > plan.stretch && !kinds.empty() &&
            CoverStep(place, Normalize(steps[i + 1] - steps[i - 1]), kinds))
            bare = 0;
    }
    Measure();
}

bool GeneratedLevel::CoverStep(const Vector2& place, const Vector2& ahead,
                               const std::vector<std::string>& kinds)
{
    constexpr int tries = 40;
    for (int i = 0; i < tries; ++i)
    {
        // From 2 to 8.65 metres, on alternating sides; the last twenty tries repeat these
        // distances with rocks. It counts on ahead having length one.
        const float aside = 2 + static_cast<float>(i % 20) * 0.35f;
        const Vector2 at = place + Vector2{ahead.y, -ahead.x} * (i % 2 ? aside : -aside);
        const std::string kind = i < tries / 2 ? Pick(kinds) : "rock";
        const LevelPlan::Item item{kind, at, GetHeading(ahead) + GetRandom(-25, 25)};
        if (!Fits(item, 30))
            continue;
        Put(item);
        toCover.Lower(at, reach, 1);
        return true;
    }
    return false;
}

/// Around an item's place, which is as wide as the item's size.
std::vector<Vector2> GeneratedLevel::ChooseSpawns(const LevelPlan::Item& around, const Vector2& flag,
                                                  float least, float apart, std::size_t count,
                                                  const std::vector<Vector2>& eyes) const
{
    std::vector<Vector2> chosen;
    for (int i = 0; i < 1500 && chosen.size() < count; ++i)
    {
        constexpr float golden = 137.5f; // degrees: never the same direction again
        // Rings repeat after 300 tries and directions after 144, so no pair of them comes twice in
        // 1500. The half keeps the first try off the middle: with least 0 and size 20 it lies 0.8
        // metres out.
        const float share = std::sqrt((static_cast<float>(i % 300) + 0.5f) / 300);
        const Vector2 at =
            Beside(around.at, static_cast<float>(i) * golden, {0, Lerp(least, around.size, share)});
        const auto isFar = [&](const Vector2& other) { return Distance(other, at) > apart; };
        const Vector2 ahead = at + Normalize(flag - at) * 2; // he looks there first
        // An eye that is itself inside something solid sees nothing and rules no place out.
        const auto isHidden = [&](const Vector2& eye) { return toSolid[eye] <= 0 || !Sees(eye, at); };
        if (std::max(std::abs(at.x), std::abs(at.y)) < plan.size / 2 - 10 &&
            GetFloor(at) > land.GetWater(at) + 0.4f && toSolid[at] > 1 && land.GetSlope(at) < 25 &&
            std::ranges::all_of(chosen, isFar) && obstacles.HasRoom({at.x, GetFloor(at), at.y}, 0.6f) &&
            obstacles.HasRoom({ahead.x, GetFloor(ahead), ahead.y}, 0.5f) &&
            std::ranges::all_of(eyes, isHidden))
            chosen.push_back(at);
    }
    return chosen;
}

/// Soldiers enter out of sight of every neighbouring point and, while theirs is contested, out of sight of
/// its flag.
GeneratedLevel::Spawns GeneratedLevel::FindSpawns(const LevelPlan::Capture& point) const
{
    std::vector<Vector2> neighbours, flag{point.at};
    for (const LevelPlan::Capture* other : plan.GetNeighbours(point))
    {
        neighbours.push_back(other->at);
        for (float turn = 60; turn < 360; turn += 60)
            neighbours.push_back(Beside(other->at, turn, {0, other->captureRange * 0.7f}));
    }
    for (float turn = 0; turn < 360; turn += 72)
        flag.push_back(Beside(point.at, turn, {0, 4}));
    const Vector2 spawn = Beside(point.at, point.turn, point.spawn);
    // Both lists may come back shorter than the 12 and 8 asked for. A capture range of 30 starts
    // the second ring at 24 metres, one of 20 at 18.
    return {ChooseSpawns({"", spawn, 0, 20}, point.at, 0, 2.4f, 12, neighbours),
            ChooseSpawns({"", point.at, 0, point.protectRange * 0.9f}, point.at,
                         std::max(18.0f, point.captureRange * 0.8f), 9, 8, flag)};
}
