/*
 * Makes cover points for a level from its navigation mesh. Generate walks along the edges of every
 * triangle, and SearchEdge notes places where the walkable ground ends at a wall that FindType
 * accepts. Prune then thins them out, worker threads measure how much can be seen from each, and
 * only after that are the objects created. Until then a place is plain data, which the threads can
 * share.
 */
#include "ai/CoverPlacer.h"

#include "ai/CoverPoint.h"
#include "ai/PathfindingManager.h"
#include "core/level/WaterLevel.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Probe.h"

#include <algorithm>
#include <future>
#include <thread>

namespace
{
constexpr int scenery = 1; // the layer
constexpr float spacing = 0.2f, apart = 1, closest = 0.8f, wallReach = 0.8f, waist = 0.7f, shoulder = 1.5f,
                leaning = 0.3f; // metres

// A candidate on the ground; outwards is a level unit vector from the mesh towards the wall.
// Coverage stays 0 until MeasureCoverage fills it in.
struct Place
{
    Vector3 position, outwards;
    CoverPointType type;
    int coverage = 0;
};

bool HasWall(const Vector3& from, const Vector3& outwards)
{
    return Physics::Raycast({from, outwards}, wallReach, scenery).has_value();
}

bool HasView(const Vector3& from, const Vector3& outwards)
{
    return !Physics::Sweep(Probe::Sphere(from, 0.1f), outwards, 3 * wallReach, scenery);
}

/// A wall that is wide enough to hide behind, and low or short enough to fire past.
std::optional<CoverPointType> FindType(const Vector3& point, const Vector3& outwards)
{
    const Vector3 right = Cross(Vector3::up, outwards), low = point + Vector3::up * waist,
                  high = point + Vector3::up * shoulder;
    // The wall must be there at waist height and also 0.4 m to at least one side, which leaves out
    // thin posts.
    if (!HasWall(low, outwards) ||
        (!HasWall(low + right * 0.4f, outwards) && !HasWall(low - right * 0.4f, outwards)))
        return {};
    // The order decides: a wall of 1 m can be fired over and gives Crouch, even near its end. At a
    // higher one the right side is tried before the left.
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
    // A point lies on the shared edge if its distances to both ends add up to the edge's length,
    // with 5 cm to spare. On an edge of 2 m the middle gives 1 + 1 and is open; 0.5 m beyond an
    // end gives 0.5 + 2.5 and isn't.
    return std::ranges::any_of(ways, [&](const Connection& way) {
        const float along = Length(way.right - way.left);
        return Length(point - way.left) + Length(point - way.right) < along + 0.05f;
    });
}

void SearchEdge(const Vector3& from, const Vector3& to, std::span<const Connection> ways,
                std::vector<Place>& places)
{
    const float length = Length(to - from);
    // The lower bound avoids a division by zero; an edge without length has no steps in the loop
    // below either.
    const Vector3 along = (to - from) / std::max(length, 0.001f);
    const Vector3 outwards = Normalize(Cross(along, Vector3::up)); // corners go clockwise
    for (float passed = spacing / 2; passed < length; passed += spacing)
    {
        const Vector3 point = from + along * passed;
        if (IsOpen(ways, point) || !HasWall(point + Vector3::up * waist, outwards) ||
            WaterLevel::IsInWater(point))
            continue;
        // The mesh may lie a little off the real ground, so the place is set down on the scenery,
        // and FindType takes its heights from there.
        const auto ground = Physics::Raycast({point + Vector3::up * 2, -Vector3::up}, 10, scenery);
        if (!ground)
            continue;
        const auto type = FindType(ground->point, outwards);
        if (!type)
            continue;
        places.push_back({ground->point, outwards, *type});
        // Comes on top of the loop's own step: after a find at 0.1 m the next test is at 1.3 m.
        passed += apart;
    }
}

// Neighbouring edges can yield nearly the same place; the first one stays. Both tests must hold,
// so two places 0.5 m apart at a corner, facing at right angles, are both kept.
void Prune(std::vector<Place>& places)
{
    std::vector<Place> kept;
    for (const Place& place : places)
        if (std::ranges::none_of(kept, [&](const Place& other) {
                return Length(place.position - other.position) < closest &&
                       Dot(place.outwards, other.outwards) > 0.7f;
            }))
            kept.push_back(place);
    places = std::move(kept);
}

/// How much of the level can be seen from there, and fired at.
int MeasureCoverage(const Place& place, const std::vector<Vector3>& samples)
{
    const Vector3 eye = place.position + Vector3::up * shoulder;
    const auto seen = std::ranges::count_if(samples, [&](const Vector3& sample) {
        // Counts samples within about 45 degrees of the outward direction with no scenery between.
        return Dot(Normalize(sample - eye), place.outwards) > 0.707f &&
               !Physics::Linecast(eye, sample, scenery);
    });
    const bool hasRoof = Physics::Raycast({eye, Vector3::up}, 5, scenery).has_value();
    // Places under the open sky count half: 30 samples seen give 30 below a roof within 5 m and 15
    // without one.
    return static_cast<int>(std::min<std::ptrdiff_t>(seen, 255)) / (hasRoof ? 1 : 2);
}

void MeasureCoverage(std::vector<Place>& places, const std::vector<Vector3>& samples)
{
    Physics::Prepare();
    // The number of hardware threads may be reported as 0, hence the minimum of one.
    const std::size_t threads = std::max(1u, std::thread::hardware_concurrency());
    std::vector<std::future<void>> workers;
    for (std::size_t first = 0; first < threads; ++first)
        workers.push_back(std::async(std::launch::async, [&, first] {
            // Each worker takes every threads-th place: of four, the second handles 1, 5, 9 and so
            // on. No two write to the same place and the samples are only read, so no lock is
            // needed as long as neither list changes size.
            for (std::size_t i = first; i < places.size(); i += threads)
                places[i].coverage = MeasureCoverage(places[i], samples);
        }));
    // Waits for all workers, which use the lists by reference, and passes on an exception from any
    // of them.
    for (std::future<void>& worker : workers)
        worker.get();
}
} // namespace

void CoverPlacer::Generate(Transform& parent)
{
    constexpr std::size_t mostSamples = 40;
    const NavMesh& mesh = Navigation::GetWorld().GetMesh();
    std::vector<Place> places;
    std::vector<Vector3> samples;
    // Spreads the samples over the mesh and keeps them to 40 at most: 100 triangles give a step of
    // 3 and 34 samples.
    const std::size_t step = mesh.GetSize() / mostSamples + 1;
    for (NodeId node = 0; node < mesh.GetSize(); ++node)
    {
        const Corners& corners = mesh.corners[node];
        for (int i = 0; i < 3; ++i)
            SearchEdge(corners[i], corners[(i + 1) % 3], mesh.GetConnections(node), places);
        if (node % step == 0)
            samples.push_back(mesh.GetCentre(node) + Vector3::up * 1.3f);
    }
    Prune(places);
    MeasureCoverage(places, samples);
    for (const Place& place : places)
    {
        auto& point = GameObject::Create("Cover Point").AddComponent<CoverPoint>();
        point.type = place.type;
        point.coverage = place.coverage;
        point.GetTransform().SetParent(&parent);
        point.GetTransform().SetPosition(place.position);
        // Forward becomes the direction towards the wall, which CoverPoint::CoversDirection
        // compares with.
        point.GetTransform().SetRotation(Quaternion::LookRotation(place.outwards));
    }
}
