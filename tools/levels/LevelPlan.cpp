/*
 * Reads a level's plan from JSON, checks it and answers questions about its points. The Describe
 * functions tie each key to a member, and an item has a reader and writer of its own because it is
 * a short array. Reading fills the plan first, then checks size, places, owners and the names that
 * links use, so later lookups can rely on them. Failures are content errors that gather the field
 * and file on their way out.
 */
#include "LevelPlan.h"

#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "engine/scene/Class.h"
#include "engine/scene/types/ValueType.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace
{
// An array of a kind, 10 and -4 gives an item at (10, -4) with turn 0 and size 1. To give a size,
// the turn must be given too.
LevelPlan::Item ReadItem(const Json& json)
{
    if (!json.is_array() || json.size() < 3 || json.size() > 5)
        Refuse("a kind, two coordinates, perhaps a turn and a size", json);
    return {json[0],
            {json[1], json[2]},
            json.size() > 3 ? json[3].get<float>() : 0,
            json.size() > 4 ? json[4].get<float>() : 1};
}

// Writes all five values, even a turn or size that was left out when read, in the order the reader
// expects.
Json WriteItem(const LevelPlan::Item& item)
{
    return {item.kind, item.at.x, item.at.y, item.turn, item.size};
}
} // namespace

// The type is made on the first call and lives until the program ends, so the reference stays
// valid.
const MemberType& TypeFor(TypeTag<LevelPlan::Item>)
{
    static const ValueType<LevelPlan::Item> type(ReadItem, WriteItem);
    return type;
}

// The strings are the keys in the plan's file, so renaming one breaks existing plans. With a peak
// above 0 the land uses only at, radius and peak; the other values shape hills without one.
void LevelPlan::Hill::Describe(Class<Hill>& type)
{
    type.Field("at", &Hill::at);
    type.Field("radius", &Hill::radius);
    type.Field("height", &Hill::height);
    type.Field("top", &Hill::top);
    type.Field("cliffs", &Hill::cliffs);
    type.Field("frayed", &Hill::frayed);
    type.Field("peak", &Hill::peak);
}

// Depth counts from the sea's level of 0, not from the land around the river.
void LevelPlan::River::Describe(Class<River>& type)
{
    type.Field("points", &River::points);
    type.Field("width", &River::width);
    type.Field("depth", &River::depth);
    type.Field("banks", &River::banks);
}

// Size is the full extent along the lake's own axes, before its turn. Level is an absolute height
// and depth counts down from it.
void LevelPlan::Lake::Describe(Class<Lake>& type)
{
    type.Field("at", &Lake::at);
    type.Field("size", &Lake::size);
    type.Field("turn", &Lake::turn);
    type.Field("level", &Lake::level);
    type.Field("depth", &Lake::depth);
    type.Field("shore", &Lake::shore);
    type.Field("dams", &Lake::dams);
}

// Edge is the distance in metres over which the flat fades into the land around it.
void LevelPlan::Flat::Describe(Class<Flat>& type)
{
    type.Field("at", &Flat::at);
    type.Field("size", &Flat::size);
    type.Field("turn", &Flat::turn);
    type.Field("height", &Flat::height);
    type.Field("edge", &Flat::edge);
    type.Field("worn", &Flat::worn);
    type.Field("paved", &Flat::paved);
    type.Field("runway", &Flat::runway);
}

// Deck is the height over water and on the approaches to it. Banks of 0 are derived from the
// width: a road 8 metres wide gets 10.2.
void LevelPlan::Road::Describe(Class<Road>& type)
{
    type.Field("points", &Road::points);
    type.Field("width", &Road::width);
    type.Field("deck", &Road::deck);
    type.Field("poles", &Road::poles);
    type.Field("climbs", &Road::climbs);
    type.Field("banks", &Road::banks);
}

// The name is what links and middle refer to, so it has to match them exactly.
void LevelPlan::Capture::Describe(Class<Capture>& type)
{
    type.Field("name", &Capture::name);
    type.Field("shortName", &Capture::shortName);
    type.Field("owner", &Capture::owner);
    type.Field("at", &Capture::at);
    type.Field("spawn", &Capture::spawn);
    type.Field("turn", &Capture::turn);
    type.Field("captureRange", &Capture::captureRange);
    type.Field("captureRate", &Capture::captureRate);
    type.Field("protectRange", &Capture::protectRange);
    type.Field("items", &Capture::items);
    type.Field("cover", &Capture::cover);
}

// Both ends are names of points, and their order doesn't matter to the lookups below. A link may
// be open by land, by water or both.
void LevelPlan::Link::Describe(Class<Link>& type)
{
    type.Field("from", &Link::from);
    type.Field("to", &Link::to);
    type.Field("land", &Link::land);
    type.Field("water", &Link::water);
}

void LevelPlan::Zone::Describe(Class<Zone>& type)
{
    type.Field("kinds", &Zone::kinds);
    type.Field("at", &Zone::at);
    type.Field("radius", &Zone::radius);
    type.Field("inner", &Zone::inner);
    type.Field("spacing", &Zone::spacing);
    type.Field("groves", &Zone::groves);
    type.Field("small", &Zone::small);
    type.Field("large", &Zone::large);
}

void LevelPlan::Row::Describe(Class<Row>& type)
{
    type.Field("kind", &Row::kind);
    type.Field("points", &Row::points);
    type.Field("step", &Row::step);
    type.Field("skip", &Row::skip);
}

void LevelPlan::Layout::Describe(Class<Layout>& type)
{
    type.Field("point", &Layout::point);
    type.Field("gameMode", &Layout::gameMode);
    type.Field("role", &Layout::role);
}

void LevelPlan::Sound::Describe(Class<Sound>& type)
{
    type.Field("clip", &Sound::clip);
    type.Field("at", &Sound::at);
    type.Field("reach", &Sound::reach);
    type.Field("volume", &Sound::volume);
}

void LevelPlan::Breeze::Describe(Class<Breeze>& type)
{
    type.Field("towards", &Breeze::towards);
    type.Field("strength", &Breeze::strength);
}

void LevelPlan::Air::Describe(Class<Air>& type)
{
    type.Field("sun", &Air::sun);
    type.Field("from", &Air::from);
    type.Field("above", &Air::above);
    type.Field("aside", &Air::aside);
    type.Field("below", &Air::below);
    type.Field("haze", &Air::haze);
    type.Field("density", &Air::density);
    type.Field("ground", &Air::ground);
    type.Field("tint", &Air::tint);
    type.Field("exposure", &Air::exposure);
}

// Some values switch a feature off: an empty coast or valley, and a rim or snow of 0.
void LevelPlan::Describe(Class<LevelPlan>& type)
{
    type.Field("name", &LevelPlan::name);
    type.Field("story", &LevelPlan::story);
    type.Field("biome", &LevelPlan::biome);
    type.Field("size", &LevelPlan::size);
    type.Field("base", &LevelPlan::base);
    type.Field("roll", &LevelPlan::roll);
    type.Field("rim", &LevelPlan::rim);
    type.Field("beach", &LevelPlan::beach);
    type.Field("gap", &LevelPlan::gap);
    type.Field("stretch", &LevelPlan::stretch);
    type.Field("coast", &LevelPlan::coast);
    type.Field("valley", &LevelPlan::valley);
    type.Field("peaks", &LevelPlan::peaks);
    type.Field("snow", &LevelPlan::snow);
    type.Field("hills", &LevelPlan::hills);
    type.Field("rivers", &LevelPlan::rivers);
    type.Field("lakes", &LevelPlan::lakes);
    type.Field("flats", &LevelPlan::flats);
    type.Field("roads", &LevelPlan::roads);
    type.Field("points", &LevelPlan::points);
    type.Field("links", &LevelPlan::links);
    type.Field("layouts", &LevelPlan::layouts);
    type.Field("vehicles", &LevelPlan::vehicles);
    type.Field("returning", &LevelPlan::returning);
    type.Field("items", &LevelPlan::items);
    type.Field("rows", &LevelPlan::rows);
    type.Field("zones", &LevelPlan::zones);
    type.Field("sounds", &LevelPlan::sounds);
    type.Field("wind", &LevelPlan::wind);
    type.Field("ground", &LevelPlan::ground);
    type.Field("grading", &LevelPlan::grading);
    type.Field("day", &LevelPlan::day);
    type.Field("night", &LevelPlan::night);
    type.Field("middle", &LevelPlan::middle);
    type.Field("eye", &LevelPlan::eye);
    type.Field("look", &LevelPlan::look);
}

// The try covers the whole function, so a content error from any step gets the file's name; other
// exceptions pass unchanged.
LevelPlan LevelPlan::Read(const std::string& file)
try
{
    LevelPlan plan;
    TypeFor(TypeTag<LevelPlan>()).Read(&plan, {ParseJson(ReadText(file))});
    plan.CheckPlaces();
    // Looked up only for the error that a missing name throws. Because middle is looked up as
    // well, a plan read here has at least one point.
    for (const Link& link : plan.links)
    {
        plan.Get(link.from);
        plan.Get(link.to);
    }
    plan.Get(plan.middle);
    // Five looks in this order, and a sixth for snow only if the plan has a snow line; one too
    // many is refused as well.
    if (plan.ground.size() != (plan.snow > 0 ? 6 : 5))
        throw ContentError("what grass, earth, sand, rock, paving and snow look like").InField("ground");
    return plan;
}
catch (ContentError& error)
{
    throw error.InFile(file);
}

// The size comes first, as the limit for places is derived from it.
void LevelPlan::CheckPlaces() const
{
    constexpr float smallest = 128, largest = 4096; // metres
    if (size < smallest || size > largest)
        throw ContentError(fmt::format("expected {} to {} metres", smallest, largest)).InField("size");
    // The land is a square around (0, 0): with a size of 1024, a coordinate of 512 passes and 513
    // is refused.
    const auto check = [this](const Vector2& place) {
        if (std::max(std::abs(place.x), std::abs(place.y)) > size / 2)
            throw ContentError(fmt::format("the land ends {} metres from its middle", size / 2))
                .InField("at");
    };
    for (const Capture& point : points)
        InField(point.name, [&] {
            check(point.at);
            if (point.owner != "Blue" && point.owner != "Red" && point.owner != "Neutral")
                throw ContentError("expected Blue, Red or Neutral, found " + point.owner).InField("owner");
        });
    for (const Item& vehicle : vehicles)
        InField("vehicles", [&] { check(vehicle.at); });
}

// Compares exactly and returns the first match, so a second point of the same name can't be
// reached by it. It throws instead of returning a mark for none.
int LevelPlan::GetIndex(const std::string& point) const
{
    for (int i = 0; i < static_cast<int>(points.size()); ++i)
        if (points[i].name == point)
            return i;
    throw ContentError("there is no point " + point);
}

// The reference points into the plan's own list and is valid only while that list is unchanged.
const LevelPlan::Capture& LevelPlan::Get(const std::string& point) const
{
    return points[GetIndex(point)];
}

// Needs at least one point, as the result is dereferenced unchecked. Of two equally near, the
// earlier one is taken.
const LevelPlan::Capture& LevelPlan::GetNearest(const Vector2& place) const
{
    return *std::ranges::min_element(points, {},
                                     [&](const Capture& point) { return Length(point.at - place); });
}

// One water link at either end is enough.
bool LevelPlan::IsOnWater(const Capture& point) const
{
    return std::ranges::any_of(links, [&](const Link& link) {
        return link.water && (link.from == point.name || link.to == point.name);
    });
}

// Links count both ways: with links A to B and C to A, the neighbours of A are B and C. A pair
// linked twice by land appears twice, and the pointers lead into the plan's list of points.
std::vector<const LevelPlan::Capture*> LevelPlan::GetNeighbours(const Capture& point) const
{
    std::vector<const Capture*> neighbours;
    for (const Link& link : links)
        if (link.land && (link.from == point.name || link.to == point.name))
            neighbours.push_back(&Get(link.from == point.name ? link.to : link.from));
    return neighbours;
}
