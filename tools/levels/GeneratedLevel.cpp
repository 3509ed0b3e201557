/*
 * Builds a complete level from its plan, all within the constructor. Put and Lay append to placed,
 * and most things also go to obstacles; Measure turns the obstacles into the distance fields
 * toSolid and toCover, which the later steps read. Ground is shaped before anything stands on it,
 * fixed things come before rows and cover, and spawns, beaches and vehicles come last. Once built,
 * the level answers questions about floor, bridges and sight.
 */
#include "GeneratedLevel.h"

#include "Curves.h"
#include "Plane.h"

#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "engine/files/Json.h"
#include "engine/files/Suggestion.h"
#include "engine/scene/Class.h"
#include "engine/scene/types/MapType.h"

#include <algorithm>
#include <array>
#include <filesystem>

namespace
{
constexpr float pillar = 8; // metres: higher bridges rest on an arch
}

// These names are the keys by which a rule is read from kinds.json, so a change here needs the
// same change there.
void PlacingRule::Describe(Class<PlacingRule>& type)
{
    type.Field("stands", &PlacingRule::stands);
    type.Field("doors", &PlacingRule::doors);
    type.Field("clear", &PlacingRule::clear);
    type.Field("paved", &PlacingRule::paved);
    type.Field("onRoads", &PlacingRule::onRoads);
    type.Field("model", &PlacingRule::model);
    type.Field("spawner", &PlacingRule::spawner);
}

GeneratedLevel::GeneratedLevel(const std::string& folder, const std::string& name)
    : plan(LevelPlan::Read(std::filesystem::path(folder) / (name + ".json"))), land(plan),
      toSolid(plan.size, PlaneField::far), toCover(plan.size, PlaneField::far),
      kept(plan.size, PlaneField::far)
{
    // Rules have to be there before the first item is handled: MakeRoom and Put look up each kind
    // and fail on an unknown one.
    TypeFor(TypeTag<decltype(rules)>()).Read(&rules, {ParseJson(ReadText(folder + "/kinds.json"))});
    const std::vector<LevelPlan::Item> items = GetItems();
    // Levels the ground first, because LayRoads takes the height of dams from it and Put the
    // height of things.
    MakeRoom(items);
    LayRoads();
    for (const LevelPlan::Item& item : items)
        Put(item);
    // The rows and poles that follow place nothing where kept is 0 or less, so what needs free
    // room has to be known by now.
    KeepPlaces();
    for (const LevelPlan::Row& row : plan.rows)
        Line(row);
    for (const LevelPlan::Road& road : plan.roads)
        if (road.poles)
            LineWithPoles(road);
    // Until this first call both fields hold nothing but the far value.
    Measure();
    for (const LevelPlan::Capture& point : plan.points)
        CoverPlace(point);
    // Zones are scattered in the first round after the links got their cover, so the other three
    // rounds meet the ways as the trees left them.
    for (int round = 0; round < 4; ++round) // trees and new cover shift the ways
    {
        for (const LevelPlan::Link& link : plan.links)
            CoverWay(link);
        for (const LevelPlan::Zone& zone : plan.zones)
            if (round == 0)
                Scatter(zone);
    }
    // One entry for each point in the plan's order; the checks rely on the equal index.
    for (const LevelPlan::Capture& point : plan.points)
        spawns.push_back(FindSpawns(point));
    for (const LevelPlan::Capture& point : plan.points)
        if (plan.IsOnWater(point))
            std::ranges::copy(FindBeaches(point), std::back_inserter(beaches));
    // Vehicles come after the last Measure, so toSolid doesn't contain them and still tells how
    // much room there is where they stand.
    for (const LevelPlan::Item& item : plan.vehicles)
        Put(item);
}

// Joins the plan's own items with a flag for each point and the point's items. Those are given
// relative to their point, so they are turned and moved with it: an item turned by 30 at a point
// turned by 90 ends up at 120. The plan keeps its values, as copies are changed.
std::vector<LevelPlan::Item> GeneratedLevel::GetItems() const
{
    std::vector<LevelPlan::Item> items = plan.items;
    for (const LevelPlan::Capture& point : plan.points)
    {
        items.push_back({"flag", point.at});
        for (LevelPlan::Item item : point.items)
        {
            item.at = Beside(point.at, point.turn, item.at);
            item.turn += point.turn;
            items.push_back(item);
        }
    }
    return items;
}

// Throws a ContentError for an unknown kind, with a suggestion drawn from the known names, so
// callers never get an empty rule.
PlacingRule GeneratedLevel::GetRule(const std::string& kind) const
{
    if (const auto rule = rules.find(kind); rule != rules.end())
        return rule->second;
    std::vector<std::string> known;
    for (const auto& [name, rule] : rules)
        known.push_back(name);
    throw ContentError("there is no such thing" + SuggestName(kind, known)).InField(kind);
}

std::string GeneratedLevel::GetModel(const std::string& kind) const
{
    const PlacingRule rule = GetRule(kind);
    return rule.model.empty() ? kind : rule.model;
}

const Footprint& GeneratedLevel::GetFootprint(const std::string& kind) const
{
    return obstacles.GetFootprint(GetModel(kind));
}

void GeneratedLevel::MakeRoom(const std::vector<LevelPlan::Item>& items)
{
    for (const LevelPlan::Item& item : items)
        if (GetRule(item.kind).stands == "level")
        {
            const Footprint& foot = GetFootprint(item.kind);
            // The middle of a footprint may lie beside the item's origin, so the offset is scaled
            // and turned along with the item.
            land.MakeRoom(Beside(item.at, item.turn, foot.GetMiddle() * item.size),
                          foot.GetSize() * item.size, item.turn);
            if (GetRule(item.kind).paved)
                land.Pave(item.at, foot.GetSize().x / 2 * item.size);
        }
}

void GeneratedLevel::LayRoads()
{
    for (const auto& [from, to, width] : land.bridges)
    {
        Lay("bridge", {from.x, from.z}, {to.x, to.z}, 7.6f, from.y);
        if (from.y > pillar)
            placed.push_back(
                {"bridgeArch", Lerp(from, to, 0.5f), {0, GetHeading({to.x - from.x, to.z - from.z}), 0}});
    }
    // Dams are listed as pairs of ends: five entries make two dams, and the fifth is ignored. The
    // ground at the first end gives the height of the whole dam.
    for (const LevelPlan::Lake& lake : plan.lakes)
        for (std::size_t i = 0; i + 1 < lake.dams.size(); i += 2)
            Lay("dam", lake.dams[i], lake.dams[i + 1], 12, land.GetHeight(lake.dams[i]));
    constexpr float slab = 25; // metres of runway
    // The ends are drawn in by half a slab each: a flat 200 m long gets 175 m of runway, seven
    // slabs, with 12.5 m left at either end.
    for (const LevelPlan::Flat& flat : plan.flats)
        if (const Vector2 end{0, (flat.size.y - slab) / 2}; flat.runway)
            Lay("runway", Beside(flat.at, flat.turn, -end), Beside(flat.at, flat.turn, end), slab,
                flat.height);
}

void GeneratedLevel::Lay(const std::string& kind, const Vector2& from, const Vector2& to, float length,
                         float height)
{
    // Rounded up, so pieces overlap rather than leave gaps: 20 m of bridge at 7.6 m make three
    // pieces, 6.67 m apart. Equal ends give none.
    const int count = static_cast<int>(std::ceil(Distance(from, to) / length));
    for (int i = 0; i < count; ++i)
    {
        const Vector2 at = Lerp(from, to, (static_cast<float>(i) + 0.5f) / static_cast<float>(count));
        // A low bridge alternates between plain pieces and spans, a high one consists of spans.
        // The last slab of a runway is turned round to face outwards like the first.
        const bool isEnd = kind == "runway" && (i == 0 || i == count - 1),
                   isSpan = kind == "bridge" && (i % 2 == 1 || height > pillar); // boats pass below
        placed.push_back({kind + (isEnd    ? "End"
                                  : isSpan ? "Span"
                                           : ""),
                          {at.x, height, at.y},
                          {0, GetHeading(to - from) + (isEnd && i ? 180.0f : 0.0f), 0}});
        if (kind == "dam" && i % 3 == 1)
            placed.back().kind = "damGate";
        // Added under the plain kind, so spans and gates count as the same obstacle as the other
        // pieces. Runways are no obstacle.
        if (kind == "bridge" || kind == "dam")
            obstacles.Add(kind, placed.back());
    }
}

// Stands an item on the floor as its rule says, then records it twice: in placed under its kind
// and in obstacles under its model. The distance fields don't know it until the next Measure.
void GeneratedLevel::Put(const LevelPlan::Item& item)
{
    const PlacingRule rule = GetRule(item.kind);
    const Footprint& foot = GetFootprint(item.kind);
    const Vector2 low = foot.low * item.size, high = foot.high * item.size;
    constexpr float inset = 0.7f; // corners are seldom filled
    const auto getFloor = [&](float x, float y) {
        return GetFloor(Beside(item.at, item.turn, Vector2{x, y} * inset));
    };
    const std::array corners = {getFloor(low.x, low.y), getFloor(high.x, low.y), getFloor(low.x, high.y),
                                getFloor(high.x, high.y)};
    const auto [southWest, southEast, northWest, northEast] = corners;
    PlacedThing thing{item.kind, {item.at.x, 0, item.at.y}, {0, item.turn, 0}, item.size};
    thing.at.y = (southWest + southEast + northWest + northEast) / 4;
    if (rule.stands == "afloat")
        thing.at.y = land.GetWater(item.at) - 0.1f;
    else if (rule.stands == "tilted")
    {
        const Vector2 size = (high - low) * inset;
        // South corners at 3 m and north ones at 1 m give a fall of 2; over a size of 4 m that is
        // a tilt of about 26.6 degrees. The size is inset as well, since the heights were taken
        // there.
        const float fall = (southWest + southEast - northWest - northEast) / 2,
                    lean = (southEast + northEast - southWest - northWest) / 2;
        thing.turn.x = std::atan(fall / size.y) * degreesPerRadian;
        thing.turn.z = std::atan(lean / size.x) * degreesPerRadian;
    }
    else if (rule.stands != "stepped")
        thing.at.y = std::ranges::min(corners); // so that none floats
    placed.push_back(thing);
    obstacles.Add(GetModel(item.kind), thing);
    if (rule.clear)
        Keep(Beside(item.at, item.turn, {0, -high.y / 2}), Beside(item.at, item.turn, {0, high.y / 2}),
             high.x);
    // Keeps a strip free from the door to a quarter farther out: a door 4 m from the origin needs
    // the way up to 5 m.
    for (const Vector2& door : rule.doors)
        Keep(Beside(item.at, item.turn, door * item.size),
             Beside(item.at, item.turn, door * (item.size * 1.25f)), 1.6f);
}

void GeneratedLevel::Line(const LevelPlan::Row& row)
{
    const Vector2 reach = GetReach(row.kind);
    const float turn = reach.y > reach.x ? 0 : 90; // its longer side follows the line
    for (std::size_t i = 0; i + 1 < row.points.size(); ++i)
    {
        const Vector2 from = row.points[i], way = row.points[i + 1] - from;
        // The step is stretched to fill the line evenly: 10 m at a step of 3 give three things, at
        // 1.67, 5 and 8.33 m. A short line still gets one.
        const int count = std::max(1, static_cast<int>(Length(way) / row.step + 0.5f));
        for (int k = 0; k < count; ++k)
        {
            const Vector2 at = from + way * ((static_cast<float>(k) + 0.5f) / static_cast<float>(count));
            // A skip of 0 leaves no gaps by chance.
            if (kept[at] > 0 && GetRandom(0, 1) >= row.skip)
                Put({row.kind, at, GetHeading(way) + turn});
        }
    }
}

void GeneratedLevel::LineWithPoles(const LevelPlan::Road& road)
{
    constexpr std::size_t apart = 14;        // samples of the curve, two metres each
    const float beside = road.width / 2 + 2; // metres from its middle
    const Curve curve = MakeCurve(road.points);
    // The first pole comes 14 m along the road and the others 28 m apart; the next sample has to
    // exist because it gives the direction.
    for (std::size_t i = apart / 2; i + 1 < curve.size(); i += apart)
    {
        const float turn = GetHeading(curve[i + 1] - curve[i]);
        const LevelPlan::Item pole{"pole", Beside(curve[i], turn, {beside, 0}), turn};
        if (kept[pole.at] > 0 && land.GetHeight(pole.at) > 1 && land.GetPaint(pole.at).paving == 0)
            Put(pole);
    }
}

void GeneratedLevel::Measure()
{
    // Both fields start afresh, so nothing stays behind from an earlier call.
    std::ranges::fill(toSolid.values, PlaneField::far);
    std::ranges::fill(toCover.values, PlaneField::far);
    obstacles.Mark(toSolid, toCover, [&](const Vector2& place) { return GetFloor(place); });
    toSolid.Spread();
    toCover.Spread();
}

float GeneratedLevel::GetFloor(const Vector2& place) const
{
    const Land::Span* const bridge = FindBridge(place);
    // Where the ground rises above the deck, as it may near the ends, the ground counts.
    return bridge ? std::max(land.GetHeight(place), bridge->from.y) : land.GetHeight(place);
}

const Land::Span* GeneratedLevel::FindBridge(const Vector2& place) const
{
    for (const Land::Span& bridge : land.bridges)
    {
        const Vector2 from{bridge.from.x, bridge.from.z}, to{bridge.to.x, bridge.to.z};
        const float share = GetShare(place, from, to);
        // The ends themselves don't count, while half a metre beside the deck still does. The
        // pointer leads into land.bridges and is null away from bridges.
        if (share > 0 && share < 1 && Distance(place, Lerp(from, to, share)) < bridge.width / 2 + 0.5f)
            return &bridge;
    }
    return nullptr;
}

bool GeneratedLevel::Sees(const Vector2& from, const Vector2& to) const
{
    // The eye is higher than the head it looks for, so the answer may differ when the two places
    // are swapped.
    const Vector3 eye{from.x, GetFloor(from) + 1.65f, from.y}, head{to.x, GetFloor(to) + 1.5f, to.y};
    const float away = Distance(eye, head);
    // Ground is sampled every 2 m between the two: at 7 m apart, after 2, 4 and 6 m. It is the
    // bare land without bridges; obstacles are asked last.
    for (float gone = 2; gone < away; gone += 2)
        if (const Vector3 point = Lerp(eye, head, gone / away); land.GetHeight({point.x, point.z}) > point.y)
            return false;
    return !obstacles.IsBetween(eye, head);
}
