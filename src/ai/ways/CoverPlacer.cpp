/*
 * Marks the nodes of all navigation graphs with tags and penalties, and places cover points along
 * the walls that border the infantry's ground. Generate searches the closed edges of walkable
 * triangles, thins out what it found, measures how much each place overlooks, and hands the result
 * to CoverPointList. The meshes and the scenery must be there beforehand, since everything is
 * found by casting rays at them. Between the steps the finds travel as plain Place values in one
 * vector.
 */
#include "ai/ways/CoverPlacer.h"

#include "ai/ways/CoverPointList.h"
#include "ai/ways/PathfindingBox.h"
#include "ai/ways/PathfindingManager.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Probe.h"
#include "engine/scene/World.h"
#include "level/WaterLevel.h"
#include "vehicles/TurretSpawner.h"

#include <algorithm>
#include <cmath>
#include <future>
#include <thread>
#include <unordered_map>

namespace
{
constexpr float apart = 1, wallReach = 0.8f, waist = 0.7f, shoulder = 1.5f,
                leaning = 0.3f; // metres

// A find before it becomes a cover point. outwards is level and points from the walkable ground to
// the wall.
struct Place
{
    Vector3 position, outwards;
    CoverPointType type;
    int coverage = 0;
};

bool HasWall(const Vector3& from, const Vector3& outwards)
{
    return Physics::Raycast({from, outwards}, wallReach, Layer::Scenery).has_value();
}

bool HasView(const Vector3& from, const Vector3& outwards)
{
    // A thin sphere, not a ray, so that a narrow slit doesn't pass for a view. It must get 2.4
    // metres far, well beyond where a wall may stand.
    return !Physics::Sweep(Probe::Sphere(from, 0.1f), outwards, 3 * wallReach, Layer::Scenery);
}

/// A wall that is wide enough to hide behind, and low or short enough to fire past.
std::optional<CoverPointType> FindType(const Vector3& point, const Vector3& outwards)
{
    const Vector3 right = Cross(Vector3::up, outwards), low = point + Vector3::up * waist,
                  high = point + Vector3::up * shoulder;
    // A wall is needed at the waist and also 0.4 metres to one side at least, which rules out
    // poles.
    if (!HasWall(low, outwards) ||
        (!HasWall(low + right * 0.4f, outwards) && !HasWall(low - right * 0.4f, outwards)))
        return {};
    // The order decides: whoever can fire over the wall crouches, and where both sides are free he
    // leans right.
    if (HasView(high, outwards))
        return CoverPointType::Crouch;
    if (HasView(high + right * leaning, outwards))
        return CoverPointType::LeanRight;
    if (HasView(high - right * leaning, outwards))
        return CoverPointType::LeanLeft;
    return {};
}

/// Whether one can walk on from here, into the next triangle.
bool IsOpen(std::span<const Connection> ways, const Vector3& point)
{
    // A point lies on the passage if its distances to both ends add up to the passage's length,
    // give or take 5 centimetres. On a passage of 2 metres, half a metre off the middle gives
    // 2.24, which is too much.
    return std::ranges::any_of(ways, [&](const Connection& way) {
        const float along = Length(way.right - way.left);
        return Length(point - way.left) + Length(point - way.right) < along + 0.05f;
    });
}

/// Close to the wall.
Place MakePlace(Vector3 point, const Vector3& outwards, CoverPointType type)
{
    constexpr float radius = 0.5f; // metres
    if (const auto wall =
            Physics::Sweep(Probe::Sphere(point + Vector3::up * radius, radius), outwards, 5, Layer::Scenery))
    {
        // Half a metre back from where the sphere touched, at the old height. Without a wall
        // within 5 metres the point stays where it was.
        const Vector3 beside = wall->point - outwards * radius;
        point = {beside.x, point.y, beside.z};
    }
    return {point, outwards, type};
}

void SearchEdge(const Vector3& from, const Vector3& to, float spacing, std::span<const Connection> ways,
                std::vector<Place>& places)
{
    const float length = Length(to - from);
    // The lower limit keeps an edge without length from dividing by zero.
    const Vector3 along = (to - from) / std::max(length, 0.001f);
    const Vector3 outwards = Normalize(Cross(along, Vector3::up)); // corners go clockwise
    // The spacing must be above zero, or this never ends; FindSpacing sees to that.
    for (float passed = spacing / 2; passed < length; passed += spacing)
    {
        const Vector3 point = from + along * passed;
        if (IsOpen(ways, point) || !HasWall(point + Vector3::up * waist, outwards) ||
            WaterLevel::IsInWater(point))
            continue;
        // The mesh only comes close to the real ground, so the ground is looked for from 2 metres
        // above to 8 below.
        const auto ground = Physics::Raycast({point + Vector3::up * 2, -Vector3::up}, 10, Layer::Scenery);
        if (!ground)
            continue;
        const auto type = FindType(ground->point, outwards);
        if (!type)
            continue;
        places.push_back(MakePlace(ground->point, outwards, *type));
        // A find skips another metre: with a spacing of 0.5, the next look after 0.25 is at 1.75.
        passed += apart;
    }
}

/// Of those that lie close together and face the same way, one is enough.
void Prune(std::vector<Place>& places)
{
    constexpr float closest = 0.8f, cell = 1; // metres
    std::unordered_map<std::uint64_t, std::vector<Place>> cells;
    const auto getKey = [](float x, float z) {
        // x fills the upper half and z the lower. The casts to 32 bits keep a negative z from
        // spilling over into x.
        return static_cast<std::uint64_t>(static_cast<std::uint32_t>(std::lround(x / cell))) << 32 |
               static_cast<std::uint32_t>(std::lround(z / cell));
    };
    // Each place that stays is entered into the cells, and later ones are measured against it, so
    // the first of a cluster survives. Height counts in the distance, which keeps places on
    // different floors apart.
    std::erase_if(places, [&](const Place& place) {
        const auto isSame = [&](const Place& other) {
            return Length(place.position - other.position) < closest &&
                   Dot(place.outwards, other.outwards) >= 0.707f;
        };
        // Places closer than 0.8 metres can lie across the border of a cell, but no further than
        // the next one.
        for (const float x : {-cell, 0.0f, cell})
            for (const float z : {-cell, 0.0f, cell})
                if (const auto near = cells.find(getKey(place.position.x + x, place.position.z + z));
                    near != cells.end() && std::ranges::any_of(near->second, isSame))
                    return true;
        cells[getKey(place.position.x, place.position.z)].push_back(place);
        return false;
    });
}

void DropThoseAtTurrets(std::vector<Place>& places)
{
    const std::vector<Ref<TurretSpawner>> turrets = World::FindAll<TurretSpawner>();
    std::erase_if(places, [&](const Place& place) {
        return std::ranges::any_of(turrets, [&](const Ref<TurretSpawner>& turret) {
            return Distance(turret->GetTransform().GetPosition(), place.position) < 2;
        });
    });
}

/// Where enemies may be: some of the nodes of all graphs, and the ground at the height of a soldier there.
std::vector<Vector3> FindSamples()
{
    constexpr std::size_t enough = 400;
    const NavMesh& mesh = Navigation::GetWorld().GetMesh();
    // A mesh of 10000 nodes is read in steps of 25, which gives 400. Small ones are read in steps
    // of 6, which also keeps the step from being zero.
    const std::size_t step = std::max<std::size_t>(mesh.GetSize() / enough, 6);
    std::vector<Vector3> samples;
    for (NodeId node = 0; node < mesh.GetSize(); node += static_cast<NodeId>(step))
        if (mesh.states[node].IsWalkable())
        {
            const Vector3 place = mesh.GetCentre(node);
            samples.push_back(place);
            if (const auto ground =
                    Physics::Raycast({place + Vector3::up * 20, -Vector3::up}, 50, Layer::Scenery))
                samples.push_back(ground->point + Vector3::up * 1.3f);
        }
    return samples;
}

/// How much of the level can be seen from there, and fired at.
int MeasureCoverage(const Place& place, const std::vector<Vector3>& samples)
{
    // The eye is where CoverPoint puts it, so that the measure fits what a soldier sees from
    // there.
    const Vector3 eye = CoverPoint::GetRayOrigin(place.type, place.position, place.outwards);
    int seen = 0;
    // Only samples within 45 degrees of the front count. It stops at 255, because the coverage is
    // later stored in a byte.
    for (const Vector3& sample : samples)
        if (Dot(Normalize(sample - eye), place.outwards) > 0.707f &&
            !Physics::IsBlocked(eye, sample, Layer::Scenery) && ++seen == 255)
            break;
    const bool hasRoof = Physics::Raycast({eye, Vector3::up}, 5, Layer::Scenery).has_value();
    // Places under the open sky count half, so 255 becomes 127.
    return hasRoof ? seen : seen / 2;
}

void MeasureCoverage(std::vector<Place>& places)
{
    const std::vector<Vector3> samples = FindSamples();
    // Done once, before the workers start casting rays.
    Physics::Prepare();
    // The number of processors may be reported as 0, hence at least one.
    const std::size_t threads = std::max(1u, std::thread::hardware_concurrency());
    std::vector<std::future<void>> workers;
    for (std::size_t first = 0; first < threads; ++first)
        workers.push_back(std::async(std::launch::async, [&, first] {
            // Each worker takes every so many places: with 4 threads, the second has 1, 5, 9. No
            // two write to the same place, and the samples are only read.
            for (std::size_t i = first; i < places.size(); i += threads)
                places[i].coverage = MeasureCoverage(places[i], samples);
        }));
    // Waits for all of them, for they use the vectors of this function, and passes on what a
    // worker has thrown.
    for (std::future<void>& worker : workers)
        worker.get();
}

/// Ways through deep water are long, and so are steep ones for cars.
void MarkGround(const NavNode& node, bool isSteepnessBad)
{
    constexpr float wading = 1, steepPenalty = 1000; // metres; for a wall
    constexpr std::uint32_t underwaterPenalty = 10000;
    // A single deep corner isn't enough; two or more must lie deeper than a metre.
    const bool isUnderwater = std::ranges::count_if(node.GetCorners(), [](const Vector3& corner) {
                                  float depth;
                                  return WaterLevel::IsInWater(corner, depth) && depth > wading;
                              }) > 1;
    // 0 on level ground and 1 at a wall. A slope of 45 degrees gives 0.293, a penalty of 293.
    const float steepness = isSteepnessBad ? 1 - node.GetNormal().y : 0;
    if (isUnderwater)
        node.SetTag(PathfindingManager::UNDERWATER_TAG);
    node.SetPenalty((isUnderwater ? underwaterPenalty : 0) +
                    static_cast<std::uint32_t>(std::lround(steepness * steepPenalty)));
}

void MarkWater(const NavNode& node)
{
    constexpr float shallow = 2; // metres
    // A node counts as shallow if the bottom is met within 2 metres below it.
    const bool isShallow =
        Physics::Raycast({node.GetPosition(), -Vector3::up}, shallow, Layer::Scenery).has_value();
    node.SetTag(isShallow ? PathfindingManager::SHALLOW_WATER_TAG : PathfindingManager::DEFAULT_TAG);
}

/// Metres between the places that are looked at, as the graph's box says.
float FindSpacing(const std::string& graph)
{
    constexpr float closest = 0.05f;
    for (const Ref<PathfindingBox>& box : World::FindAll<PathfindingBox>())
        if (box->GetGraphName() == graph)
            return std::max(box->coverPointSpacing, closest);
    return closest;
}

void MarkNodes(int graph)
{
    NavWorld& world = Navigation::GetWorld();
    const PathfindingBoxType type = PathfindingManager::GetTypeFromGraphName(world.GetName(graph));
    for (const NavNode& node : world.GetNodes(graph))
        if (node.IsWalkable())
            type == PathfindingBoxType::Boat ? MarkWater(node)
                                             : MarkGround(node, type == PathfindingBoxType::Car);
}

void SearchEdges(int graph, std::vector<Place>& places)
{
    NavWorld& world = Navigation::GetWorld();
    // Cover is for soldiers on foot, so the other graphs are only marked.
    if (PathfindingManager::GetTypeFromGraphName(world.GetName(graph)) != PathfindingBoxType::Infantry)
        return;
    const float spacing = FindSpacing(world.GetName(graph));
    for (const NavNode& node : world.GetNodes(graph))
        if (const Corners& corners = node.GetCorners(); node.IsWalkable())
            for (int i = 0; i < 3; ++i)
                SearchEdge(corners[i], corners[(i + 1) % 3], spacing,
                           world.GetMesh().GetConnections(node.GetId()), places);
}
} // namespace

void CoverPlacer::Generate(Transform& parent)
{
    // The old points go first, so that generating again replaces them and doesn't add to them.
    for (const Ref<CoverPoint>& old : parent.GetGameObject().FindAllInChildren<CoverPoint>())
        DestroyNow(old->GetGameObject());
    std::vector<Place> places;
    for (int graph = 0; graph < Navigation::GetWorld().GetGraphCount(); ++graph)
    {
        MarkNodes(graph);
        SearchEdges(graph, places);
    }
    // Thinned out before the measuring, which casts up to a ray per sample for each place that is
    // left.
    Prune(places);
    DropThoseAtTurrets(places);
    MeasureCoverage(places);
    std::vector<CoverPointList::Entry> entries;
    for (const Place& place : places)
        entries.push_back({place.position, Quaternion::LookRotation(place.outwards), place.type,
                           static_cast<std::uint8_t>(place.coverage)});
    CoverPointList::Create(entries, parent);
}
