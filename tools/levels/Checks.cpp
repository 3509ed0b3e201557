/*
 * Measures a generated level against the rules of play and prints what it finds. CheckLevel resets
 * the shared count of broken rules and runs the checks one after another; each hands its verdicts
 * to Expect, which prints and counts the failures. A broken rule stops nothing, so one run reports
 * them all. The level itself stays unchanged.
 */
#include "Checks.h"

#include "GeneratedLevel.h"
#include "Plane.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <ranges>

namespace
{
// Shared by all checks and set back by CheckLevel, so levels have to be checked one at a time.
int broken = 0;

void Expect(bool isKept, const std::string& otherwise)
{
    if (isKept)
        return;
    ++broken;
    fmt::print("  BROKEN: {}\n", otherwise);
}

std::string At(const Vector2& place)
{
    return fmt::format(" at {:.0f} {:.0f}", place.x, place.y);
}

struct Bareness
{
    float covered = 0; // share of the way
    float longest = 0; // metres without cover
    Vector2 end;
};

// Adds up the metres since the last covered step and keeps the longest such stretch with its end.
// With steps 2 m apart that are bare, bare, covered, bare, the sum runs 2, 4, 0, 2 and longest is
// 4. An empty way leaves all at zero.
Bareness MeasureCover(const GeneratedLevel& level, const Way& way)
{
    Bareness found;
    float bare = 0;
    for (std::size_t i = 1; i < way.steps.size(); ++i)
    {
        const bool isCovered = level.toCover[way.steps[i]] < GeneratedLevel::reach;
        bare = isCovered ? 0 : bare + Distance(way.steps[i], way.steps[i - 1]);
        found.covered += isCovered ? 1 / static_cast<float>(way.steps.size()) : 0;
        if (bare > found.longest)
        {
            found.longest = bare;
            found.end = way.steps[i];
        }
    }
    return found;
}

// A beach doesn't record its point; it counts for the point nearest to it, the same test by which
// FindBeaches assigns shore.
bool HasBeach(const GeneratedLevel& level, const std::string& name)
{
    return std::ranges::any_of(
        level.beaches, [&](const Beach& beach) { return level.plan.GetNearest(beach.at).name == name; });
}

void CheckLinks(const GeneratedLevel& level)
{
    for (const LevelPlan::Link& link : level.plan.links)
    {
        const Vector2 from = level.plan.Get(link.from).at, to = level.plan.Get(link.to).at;
        const std::string name = link.from + " - " + link.to;
        fmt::print("  {:22} {:3.0f} m", name, Distance(from, to));
        // A link may go by land, by water or both, so the two parts are checked independently and
        // share one printed line.
        if (link.land)
        {
            const Way foot = level.FindWay(from, to, Walker::Soldier),
                      car = level.FindWay(from, to, Walker::Car);
            const Bareness bare = MeasureCover(level, foot);
            fmt::print("; on foot {:.0f} m, up to {:.1f} degrees, cover beside {:.0f} %, none for {:.0f} m; "
                       "by car {:.0f} m, {:.1f} degrees",
                       foot.length, foot.steepest, 100 * bare.covered, bare.longest, car.length,
                       car.steepest);
            // FindWay reports failure by a way without steps.
            Expect(!foot.steps.empty() && !car.steps.empty(), name + " can't be walked or driven");
            // With 200 m on foot, the drive has to stay below 250 m.
            Expect(car.length < 1.25f * foot.length, name + " is a detour for cars");
            Expect(bare.longest <= 25, name + " lacks cover" + At(bare.end));
        }
        if (link.water)
        {
            for (const std::string& end : {link.from, link.to})
                Expect(HasBeach(level, end), end + " has no beach for boats");
            const Way boat = level.FindWay(from, to, Walker::Boat);
            fmt::print("; by boat {:.0f} m", boat.length);
            Expect(!boat.steps.empty(), name + " can't be sailed");
        }
        fmt::print("\n");
    }
}

/// Both teams reach the middle at the same time, each from the nearest of its places.
void CheckRace(const GeneratedLevel& level)
{
    const Vector2 middle = level.plan.Get(level.plan.middle).at;
    for (const Walker walker : {Walker::Soldier, Walker::Car})
    {
        std::map<std::string, float> shortest;
        // Spawns and points share their index, because the constructor of GeneratedLevel adds one
        // entry of spawns for each point in order.
        for (std::size_t i = 0; i < level.spawns.size(); ++i)
            if (const std::string& owner = level.plan.points[i].owner;
                owner != "Neutral" && !level.spawns[i].normal.empty())
            {
                const float length = level.FindWay(level.spawns[i].normal[0], middle, walker).length;
                // The first length of an owner is inserted, later ones find it there and replace
                // it if they are shorter.
                const auto known = shortest.try_emplace(owner, length).first;
                known->second = std::min(known->second, length);
            }
        const auto ways = std::views::values(shortest);
        // The size is tested first, since the largest and smallest of an empty range are
        // undefined. The longer way has to stay below 1.1 times the shorter: 300 m against 320 m
        // is fair, against 340 m it isn't.
        Expect(shortest.size() == 2 && std::ranges::max(ways) < 1.1f * std::ranges::min(ways),
               "the race to the middle is unfair");
        fmt::print("  to the middle {}: {:.0f} m\n", walker == Walker::Car ? "by car" : "on foot",
                   fmt::join(ways, " and "));
    }
}

void CheckSpawns(const GeneratedLevel& level)
{
    for (std::size_t i = 0; i < level.spawns.size(); ++i)
    {
        const std::string& name = level.plan.points[i].name;
        const std::size_t normal = level.spawns[i].normal.size(),
                          contested = level.spawns[i].contested.size();
        fmt::print("  {}: {} places to enter, {} while contested\n", name, normal, contested);
        Expect(normal >= 11 && contested >= 4, name + " lacks room to enter");
    }
}

/// Of random pairs of soldiers within 150 m, near the fight, how many see each other?
void CheckSight(const GeneratedLevel& level)
{
    // A fixed seed and a generator whose numbers the standard prescribes give the same pairs on
    // each run, so the share changes with the level and not by chance.
    std::mt19937 random(3);
    // The low 24 bits over 2^24 fit a float exactly, so the share can be 0 but is never rounded up
    // to 1.
    const auto getShare = [&] { return static_cast<float>(random() & 0xffffff) / 16777216.0f; };
    // Draws until a place fits, so some dry, passable ground has to lie within the radius and more
    // than 8 m from the edge of the level.
    const auto findStand = [&](const Vector2& around, float radius) {
        for (;;)
        {
            // The root spreads the places evenly over the disc: a quarter of them falls within
            // half the radius. Without it half of them would crowd there.
            const float turn = getShare() * 360, away = std::sqrt(getShare()) * radius;
            const Vector2 place = Beside(around, turn, {0, away});
            if (std::max(std::abs(place.x), std::abs(place.y)) < level.plan.size / 2 - 8 &&
                level.GetFloor(place) > level.land.GetWater(place) &&
                level.IsPassable(place, Walker::Soldier))
                return place;
        }
    };
    constexpr int pairs = 2000;
    int seen = 0;
    for (int i = 0; i < pairs; ++i)
    {
        // Points take turns as the centre, so each gets about the same number of pairs. The first
        // soldier stands within 90 m of the point, the second within 150 m of the first.
        const Vector2 a = findStand(level.plan.points[i % level.plan.points.size()].at, 90);
        seen += level.Sees(a, findStand(a, 150));
    }
    constexpr int least = 10, most = 35;
    // Whole numbers cut the fraction off: 699 of 2000 pairs count as 34 % and pass, 700 make 35 %
    // and fail.
    const int share = 100 * seen / pairs;
    fmt::print("  {} % of all pairs within 150 m see each other\n", share);
    Expect(share >= least, fmt::format("a maze: {} % see each other, {} have to", share, least));
    Expect(share < most, fmt::format("an open field: {} % see each other, less than {} may", share, most));
}

// Compares the four lower corners of a thing with the floor below them. The highest gap tells
// whether it floats, the deepest whether it is buried.
void CheckStanding(const GeneratedLevel& level, const PlacedThing& thing, const PlacingRule& rule)
{
    const Vector2 at{thing.at.x, thing.at.z}, half = level.GetReach(thing.kind) * (thing.size * 0.6f);
    // Starts lower than any real gap, so the first corner replaces it.
    float above = -PlaneField::far, below = -PlaneField::far;
    for (const float x : {-1.0f, 1.0f})
        for (const float z : {-1.0f, 1.0f})
        {
            // The full turn is applied, tilt included, so the corners of a tilted thing follow its
            // slope.
            const Vector3 corner =
                Matrix::Place(thing.at, Quaternion::Euler(thing.turn)) * Vector3{x * half.x, 0, z * half.y};
            // Positive above the floor, negative below it. Gaps of 0.3, -0.2, 0.1 and -0.5 give an
            // above of 0.3 and a below of 0.5.
            const float gap = corner.y - level.GetFloor({corner.x, corner.z});
            above = std::max(above, gap);
            below = std::max(below, -gap);
        }
    // Put sets a stepped thing at the mean height of its corners and not at the lowest, so on a
    // slope its lower side hangs higher and is allowed more.
    Expect(above < (rule.stands == "stepped" ? 1.2f : 0.4f), thing.kind + " floats" + At(at));
    Expect(below < 0.9f, thing.kind + " is buried" + At(at));
    for (const Vector2& door : rule.doors)
        Expect(level.toSolid[Beside(at, thing.turn.y, door * thing.size)] > 0.4f,
               thing.kind + " has a blocked door" + At(at));
}

void CheckThings(const GeneratedLevel& level)
{
    for (const PlacedThing& thing : level.placed)
    {
        const PlacingRule rule = level.GetRule(thing.kind);
        // Bridges and dams are laid at a height of their own and floating things follow the water,
        // so their distance to the ground says nothing.
        if (thing.kind.starts_with("bridge") || thing.kind.starts_with("dam") || rule.stands == "afloat" ||
            IsTree(thing.kind) || thing.kind == "bush" || thing.kind == "rock")
            continue;
        CheckStanding(level, thing, rule);
        const Vector2 at{thing.at.x, thing.at.z};
        Expect(rule.onRoads || !rule.spawner.empty() || level.land.GetToRoad(at) > -1,
               thing.kind + " blocks a road" + At(at));
    }
}

/// A point owns what stands within its range.
void CheckVehicles(const GeneratedLevel& level)
{
    // Goes through everything placed, so things with a spawner among the plan's items are covered
    // as well as its vehicles. Kinds without a spawner pass at once.
    for (const PlacedThing& thing : level.placed)
    {
        const Vector2 at{thing.at.x, thing.at.z};
        const auto isOwner = [&](const LevelPlan::Capture& point) {
            return Distance(point.at, at) < point.protectRange;
        };
        Expect(level.GetRule(thing.kind).spawner.empty() || std::ranges::any_of(level.plan.points, isOwner),
               "no point owns the " + thing.kind + At(at));
    }
    const Vector2 middle = level.plan.Get(level.plan.middle).at;
    for (const LevelPlan::Item& vehicle : level.plan.vehicles)
    {
        const std::string name = vehicle.kind + At(vehicle.at), spawner = level.GetRule(vehicle.kind).spawner;
        // Boats are let off the test for room, and the way to the middle is searched for cars
        // alone.
        Expect(spawner == "boat" || level.toSolid[vehicle.at] > level.GetReach(vehicle.kind).x * 0.8f,
               "something stands in the " + name);
        Expect(spawner != "car" || !level.FindWay(vehicle.at, middle, Walker::Car).steps.empty(),
               "there is no way out for the " + name);
    }
}
} // namespace

bool CheckLevel(const GeneratedLevel& level)
{
    // Without this, a level would inherit the failures of the one checked before it.
    broken = 0;
    fmt::print("{}, {} things\n", level.plan.name, level.placed.size());
    for (void (*const check)(const GeneratedLevel&) :
         {CheckLinks, CheckRace, CheckSpawns, CheckSight, CheckThings, CheckVehicles})
        check(level);
    fmt::print("  {} rules broken\n", broken);
    return broken == 0;
}
