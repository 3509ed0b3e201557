/*
 * Shapes the ground of a level as a square grid of corner heights and answers questions about
 * height, slope, water and paint. The constructor makes natural land first, then rivers, lakes,
 * flats and roads reshape it in that order, each working on the heights that the step before left.
 * Later calls for buildings and paving change the same grid and fields, so an answer holds only
 * until the next such call. The plan is kept by reference and must outlive the land.
 */
#include "Land.h"

#include "Curves.h"
#include "Plane.h"

#include <algorithm>

// A size of 1024 gives 256 cells of 4 metres, one of 2048 gives 1024 cells of 2. Heights belong to
// corners, so there is one more each way than there are cells.
Land::Land(const LevelPlan& plan)
    : plan(plan), cells(plan.size > 1024 ? 1024 : 256), cell(plan.size / static_cast<float>(cells)),
      heights((cells + 1) * (cells + 1)), road(plan.size, PlaneField::far), worn(plan.size, 0),
      paved(plan.size, 0)
{
    Each([&](const Vector2& place, float) { return GetNatural(place); });
    for (const LevelPlan::River& river : plan.rivers)
        Cut(river);
    for (const LevelPlan::Lake& lake : plan.lakes)
        Fill(lake);
    for (const LevelPlan::Flat& flat : plan.flats)
        Build(flat);
    // Roads come last: they look for water in the finished heights and keep the level of the flats
    // they cross.
    for (const LevelPlan::Road& line : plan.roads)
        Build(line);
}

// Visits a square of corners and overwrites each height in place. The shape must fade out by
// itself within the reach, and must not read heights around it, as some of them are already new.
void Land::EachNear(const Vector2& middle, float reach, const Shape& shape)
{
    const auto find = [&](float along) {
        return std::clamp(static_cast<int>((along + plan.size / 2) / cell), 0, cells);
    };
    for (int row = find(middle.y - reach); row <= find(middle.y + reach); ++row)
        for (int column = find(middle.x - reach); column <= find(middle.x + reach); ++column)
        {
            float& height = heights[row * (cells + 1) + column];
            height = shape(Vector2{static_cast<float>(column) * cell - plan.size / 2,
                                   static_cast<float>(row) * cell - plan.size / 2},
                           height);
        }
}

float Land::GetNatural(const Vector2& place) const
{
    // Coast and hills are measured from a shifted place, so their outlines waver: a grain of 0.9
    // moves it by 0.4 * 26 = 10.4 metres.
    const Vector2 bent = place + Vector2{GetGrain(place.x / 45 + 3, place.y / 45) - 0.5f,
                                         GetGrain(place.x / 45, place.y / 45 + 8) - 0.5f} *
                                     26;
    // Without a coast, 200 metres inland is far enough for the full roll below.
    float inland = 200, height = plan.base;
    if (!plan.coast.empty())
    {
        inland = GetDistance(bent, plan.coast, true);
        // The sea floor sinks to about -7 at 70 metres out and never below -11. Returning here
        // keeps hills, mountains and rim out of the sea.
        if (!IsInside(bent, plan.coast))
            return -11 * (1 - std::exp(-inland / 70));
        const float shore = plan.beach * Lerp(0.5f, 1.3f, GetGrain(place.x / 90 + 5, place.y / 90));
        // With a shore of 40 metres and a base of 6, the beach climbs to 2 metres, and the other 4
        // are added between 34 and 60 metres inland.
        height =
            0.05f * std::min(inland, shore) + (plan.base - 2) * Ramp(shore * 0.85f, shore * 1.5f, inland);
    }
    height += GetGrain(place.x / 40, place.y / 40) * plan.roll * Ramp(30, 90, inland);
    for (const LevelPlan::Hill& hill : plan.hills)
        if (hill.peak <= 0)
            height += GetHill(hill, place, bent);
    if (!plan.valley.empty())
        height += GetMountains(place);
    // Peaks are absolute heights that replace the land instead of adding to it, so they follow the
    // other hills and the mountains. The cone is whole up to 0.6 of the radius and has merged into
    // the land at its edge.
    for (const LevelPlan::Hill& hill : plan.hills)
        if (const float away = Distance(bent, hill.at); hill.peak > 0 && away < hill.radius)
            height = Lerp(hill.peak - away * Lerp(0.45f, 1.1f, GetGrain(place.x / 50, place.y / 50 + 12)),
                          height, Ramp(hill.radius * 0.6f, hill.radius, away));
    return plan.rim > 0 ? height + GetRim(place, bent) : height;
}

float Land::GetHill(const LevelPlan::Hill& hill, const Vector2& place, const Vector2& bent) const
{
    const float frayed = (GetGrain(place.x / 38 + hill.at.x, place.y / 38) - 0.5f) * (hill.radius - hill.top);
    const float away = Distance(bent, hill.at) + frayed * 0.7f * hill.frayed;
    if (away > hill.radius)
        return 0;
    const float rise = hill.height * Ramp(hill.radius, hill.top, away) *
                       Lerp(0.85f, 1.15f, GetGrain(place.x / 22, place.y / 22 + 60));
    constexpr float step = 9; // metres from terrace to terrace
    // For a rise of 21 and a grain of 0.9, terrace is 2.96 and stepped 9 * 2.65 = 23.85. The
    // larger of the two is taken below, so terraces lift a slope but never dig into it.
    const float terrace = rise / step + GetGrain(place.x / 34 + 9, place.y / 34) * 0.7f;
    const float stepped =
        step * (std::floor(terrace) + Ramp(0.55f, 0.95f, terrace - std::floor(terrace)) - 0.35f);
    const float isRough = Ramp(0.38f, 0.6f, GetGrain(place.x / 55 + 17, place.y / 55)); // on some sides only
    return Lerp(rise, std::max(rise, stepped), hill.cliffs * isRough);
}

/// Mountains close the level in; ridges and terraces, so that no ring shows.
float Land::GetRim(const Vector2& place, const Vector2& bent) const
{
    // Stretching y makes the rise begin nearer to the middle that way: in a level of 1000 metres,
    // at about 330 along x but 275 along y, where the grain is 0.5.
    const float away = Length({bent.x, bent.y * 1.2f}) / (plan.size / 2) +
                       (GetGrain(place.x / 55 + 70, place.y / 55) - 0.5f) * 0.3f;
    // Highest where the grain passes 0.5 and zero at 0 and 1, which makes crests along a line
    // rather than round bumps.
    const float ridge = 1 - std::abs(GetGrain(place.x / 70 + 3, place.y / 70 + 7) * 2 - 1);
    const float rise = Ramp(0.66f, 1, away) * plan.rim * (0.35f + ridge);
    constexpr float step = 13;
    const float terrace = rise / step + GetGrain(place.x / 30 + 4, place.y / 30) * 0.9f;
    const float stepped =
        step * (std::floor(terrace) + Ramp(0.4f, 0.95f, terrace - std::floor(terrace)) - 0.45f);
    const float isRough = Ramp(0.42f, 0.62f, GetGrain(place.x / 60 + 31, place.y / 60)); // here and there
    return Lerp(rise, std::max(stepped, rise * 0.8f), isRough * 0.8f);
}

/// A steep foot, then ridges that grow with the distance from the valley.
float Land::GetMountains(const Vector2& place) const
{
    const auto bend = [&](float wide, float by) {
        return Vector2{GetGrain(place.x / wide + 40, place.y / wide) - 0.5f,
                       GetGrain(place.x / wide, place.y / wide + 50) - 0.5f} *
               by;
    };
    const Vector2 bent = place + bend(130, 70) + bend(34, 16);
    if (IsInside(bent, plan.valley))
        return 0;
    const auto getRidge = [&](float wide) {
        return 1 - std::abs(GetGrain(bent.x / wide + 3, bent.y / wide + 7) * 2 - 1);
    };
    const float away = GetDistance(bent, plan.valley, true),
                ridges = getRidge(230) * 0.6f + getRidge(90) * 0.28f + getRidge(38) * 0.12f;
    // The foot takes a fifth of the peaks within 62 metres. With peaks of 100, the far land lies
    // between 40, where ridges is 0, and 120, where it is 1.
    const float rise =
        plan.peaks * (0.2f * Ramp(0, 62, away) + 0.8f * Ramp(35, 330, away) * (0.25f + ridges));
    constexpr float step = 26; // metres from ledge to ledge
    const float ledge = rise / step + GetGrain(place.x / 60 + 4, place.y / 60) * 2.4f;
    // Only the difference between a stair and the even slope, which is zero at both ends of a
    // ledge, so that neighbouring ledges join without a gap.
    const float stepped = step * (Ramp(0.2f, 0.9f, ledge - std::floor(ledge)) - ledge + std::floor(ledge));
    const float isRough = Ramp(0.48f, 0.66f, GetGrain(place.x / 90 + 31, place.y / 90)); // here and there
    return rise + stepped * isRough * 0.35f;
}

void Land::Cut(const LevelPlan::River& river)
{
    const Curve curve = MakeCurve(river.points);
    Each([&](const Vector2& place, float height) {
        const float away =
            GetDistance(place, curve) + (GetGrain(place.x / 14, place.y / 14) - 0.5f) * 5 - river.width / 2;
        // A river 20 metres wide and 3 deep has its full bed of -3.3 from 7 metres inside its
        // edge. Taking the lower height afterwards leaves deeper sea untouched.
        const float bed = -river.depth * Ramp(0, -river.width * 0.35f, away) - 0.3f;
        return std::min(height, Lerp(bed, height, Ramp(0, river.banks, away)));
    });
}

/// Its shore rises gently for some metres, and falls back to the land behind that.
void Land::Fill(const LevelPlan::Lake& lake)
{
    const auto bend = [](float along, float wide) { return (GetGrain(along / wide, wide) - 0.5f) * 30; };
    EachNear(lake.at, Length(lake.size) / 2 + 60, [&](const Vector2& place, float height) {
        const Vector2 local = Beside({}, -lake.turn, place - lake.at) * 2;
        constexpr float corners = 3.5f; // 2 would make it an ellipse
        // It is 1 on the outline, less within. The bend can only add to ashore, so a ragged shore
        // moves inwards and the water stays inside the outline.
        const float round = std::pow(std::pow(std::abs(local.x / lake.size.x), corners) +
                                         std::pow(std::abs(local.y / lake.size.y), corners),
                                     1 / corners),
                    ashore = (round - 1) * std::min(lake.size.x, lake.size.y) / 2 +
                             std::abs(bend(place.x, 37) + bend(place.y, 51)) * Ramp(1.1f, 0.9f, round);
        const float bed = lake.level - lake.depth,
                    shore = lake.level + 1.5f + 0.22f * std::clamp(ashore, 0.0f, 20.0f);
        // Up to 16 metres ashore the ground is at least as high as the shore, which holds the
        // water in where the land is low; higher land stays.
        if (ashore > 0)
            return std::max(height, Lerp(shore, height, Ramp(16, 28, ashore)));
        // At the waterline this gives the higher of shore and land, just as the branch above does,
        // so both sides meet.
        return std::max(Lerp(shore, bed, Ramp(0, lake.shore, -ashore)),
                        Lerp(height, bed, Ramp(0, 20, -ashore)));
    });
}

float Land::GetWater(const Vector2& place) const
{
    // The whole rectangle of a lake counts, its corners too, and the first lake that holds the
    // place wins. Elsewhere the water stands at 0.
    for (const LevelPlan::Lake& lake : plan.lakes)
        if (GetOutside(place, lake.at, lake.size, lake.turn) == 0)
            return lake.level;
    return 0;
}

void Land::Build(const LevelPlan::Flat& flat)
{
    // A height of -90 or less means none is given: the ground in the middle decides, read before
    // it is reshaped.
    const float level = flat.height > -90 ? flat.height : GetHeight(flat.at);
    EachNear(flat.at, Length(flat.size) / 2 + flat.edge + cell, [&](const Vector2& place, float height) {
        // The level part reaches 0.7 of a cell further, because heights at the edge are
        // interpolated from corners beyond it.
        const float away = GetOutside(place, flat.at, flat.size, flat.turn) - cell * 0.7f;
        return Lerp(level, height, Ramp(0, flat.edge, away));
    });
    for (int i = 0; i < worn.side * worn.side; ++i)
    {
        const Vector2 place = worn.GetMiddle(i);
        if (Distance(place, flat.at) > Length(flat.size))
            continue;
        // The larger value wins, so overlapping flats don't wipe out each other's paving.
        if (flat.paved || flat.runway)
            paved.values[i] =
                std::max(paved.values[i], Ramp(1.5f, 0, GetOutside(place, flat.at, flat.size, flat.turn)));
        const float away = GetOutside(place, flat.at, flat.size - Vector2{12, 12}, flat.turn) -
                           GetGrain(place.x / 9 + 60, place.y / 9 + 60) * 9 + 3;
        worn.values[i] = std::max(worn.values[i], flat.worn * Ramp(6, -4, away));
    }
}

// Needs the distances to roads, which the constructor fills in. Near a road, up to a metre from
// its edge, the old height is kept whole, even under the building's own area.
void Land::MakeRoom(const Vector2& at, const Vector2& size, float turn)
{
    const float level = GetHeight(at);
    EachNear(at, Length(size) / 2 + 7 + 2 * cell, [&](const Vector2& place, float height) {
        const float away = Ramp(0, 7, GetOutside(place, at, size, turn) - cell * 1.1f);
        return Lerp(level, height, std::max(away, Ramp(5, 1, GetToRoad(place)))); // roads stay as they are
    });
}

float Land::GetCorner(int column, int row) const
{
    return heights[std::clamp(row, 0, cells) * (cells + 1) + std::clamp(column, 0, cells)];
}

// Each cell is two triangles that meet on the line from b to c, where both formulas agree: corners
// 0, 2, 4 and 10 give 3 in the middle either way. Beyond the land the border's height goes on.
float Land::GetHeight(const Vector2& place) const
{
    const float x = (place.x + plan.size / 2) / cell, y = (place.y + plan.size / 2) / cell;
    const int column = static_cast<int>(std::floor(x)), row = static_cast<int>(std::floor(y));
    const float u = x - std::floor(x), v = y - std::floor(y);
    const float a = GetCorner(column, row), b = GetCorner(column + 1, row), c = GetCorner(column, row + 1),
                d = GetCorner(column + 1, row + 1);
    return u + v < 1 ? a + (b - a) * u + (c - a) * v : d + (c - d) * (1 - u) + (b - d) * (1 - v);
}

float Land::GetSlope(const Vector2& place) const
{
    const Vector2 east{1, 0}, north{0, 1};
    const Vector2 rise{GetHeight(place + east) - GetHeight(place - east),
                       GetHeight(place + north) - GetHeight(place - north)};
    // The heights lie two metres apart, hence the half: a rise of 2 metres between them is 45
    // degrees.
    return std::atan(Length(rise) / 2) * degreesPerRadian;
}

/// Where a cliff begins, its foot still lies flat.
float Land::GetSteepest(const Vector2& place) const
{
    float steepest = GetSlope(place);
    for (const Vector2& side : {Vector2{cell, 0}, Vector2{-cell, 0}, Vector2{0, cell}, Vector2{0, -cell}})
        steepest = std::max(steepest, GetSlope(place + side));
    return steepest;
}

void Land::Pave(const Vector2& at, float radius)
{
    paved.EachNear(at, radius, [&](float& value, float away) {
        value = std::max(value, Ramp(radius, radius - 1, away));
    });
}

Land::Paint Land::GetPaint(const Vector2& place) const
{
    const float grain = GetGrain(place.x / 14, place.y / 14), height = GetHeight(place),
                above = height - GetWater(place) + grain * 1.2f - 0.6f, slope = GetSlope(place),
                track = Ramp(1.2f, -1.2f, GetToRoad(place)),
                line = plan.snow + (GetGrain(place.x / 70, place.y / 70) - 0.5f) * 50 + grain * 14;
    // The steepest slope takes five slopes to find, so it is looked up only near water.
    const float scree = plan.snow > 0 ? Ramp(-26, -6, height - line) : 0, shore = Ramp(3.1f, 1.7f, above),
                cliff = shore > 0 ? Ramp(28, 38, GetSteepest(place)) : 0;
    // On a cliff by the water, the share that sand loses goes to rock. Snow is painted last and
    // would cover a road, so it leaves out the track.
    return {std::max(track, worn[place]), shore * (1 - cliff),
            std::max({Ramp(21.5f, 38.7f, slope), scree, shore * cliff}), paved[place],
            plan.snow > 0 ? Ramp(-9, 9, height - line) * Ramp(58, 46, slope) * (1 - track) : 0};
}
