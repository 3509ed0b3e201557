/*
 * Lays a trail of crumbs on the ground and uncovers it as the player follows. Strew builds the
 * whole mesh at once and stores in every corner how far along the path it lies. Update then only
 * moves one distance forward and hands it to the material, so the mesh stays as it is while the
 * trail grows. When the target distance reaches the end of the path, the encounter is created
 * there, once.
 */
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Time.h"
#include "modes/haunted/SpiritTrack.h"

#include <algorithm>
#include <utility>

namespace
{
// A ray starts 5 m above a point and runs 25 m down, so it finds ground as far as 20 m below that
// point.
constexpr float rayStart = 5, rayLength = 25; // metres

/// Three small tetrahedra around a place on the ground, as far along the trail as the distance says.
void AddCrumbs(Mesh::Triangles& mesh, const Vector3& above, float distance)
{
    constexpr int CRUMBS_PER_GROUP = 3;
    constexpr float CRUMB_RANDOM_OFFSET = 0.3f, CRUMB_VERTICAL_OFFSET = -0.1f, CRUMB_SIZE_MIN = 0.03f,
                    CRUMB_SIZE_MAX = 0.1f;
    constexpr Vector3 a{0, -1, 1}, b{-1, -1, -1}, c{1, -1, -1}, d{0, 1, 0};
    // Where no walkable ground is hit the group is left out, yet Strew still counts it as made.
    const auto ground = Physics::Raycast({above, -Vector3::up}, rayLength, Layers::walkable);
    if (!ground)
        return;
    for (int crumb = 0; crumb < CRUMBS_PER_GROUP; ++crumb)
    {
        const Vector3 place = ground->point + ToGround(Random::InsideUnitSphere() * CRUMB_RANDOM_OFFSET) +
                              Vector3::up * CRUMB_VERTICAL_OFFSET;
        const Quaternion turn = Random::Rotation();
        const float size = Random::Range(CRUMB_SIZE_MIN, CRUMB_SIZE_MAX), tone = Random::Value();
        // Each three corners are one face, four faces to a crumb. Corners are not shared, so a
        // crumb takes 12, and the index has to be read before its position is added.
        for (const Vector3& corner : {a, b, c, b, a, d, a, c, d, c, b, d})
        {
            mesh.corners.push_back(static_cast<int>(mesh.positions.size()));
            mesh.positions.push_back(place + turn * corner * size);
            mesh.uvs.push_back({distance, tone});
        }
    }
}

float GetLength(const std::vector<Vector3>& path)
{
    float length = 0;
    for (std::size_t i = 1; i < path.size(); ++i)
        length += Distance(path[i - 1], path[i]);
    return length;
}
} // namespace

/// About one group of crumbs a metre.
Mesh& SpiritTrack::Track::Strew(const std::vector<Vector3>& path)
{
    // 1820 groups of 3 crumbs with 12 corners each make 65,520 corners. Whoever raises one of
    // these numbers must lower another.
    constexpr float MAX_PATH_CRUMB_GROUPS = 1820; // more corners than the mesh may have
    const float length = GetLength(path), groups = std::min(length, MAX_PATH_CRUMB_GROUPS);
    Mesh::Triangles triangles;
    float distance = 0;
    int made = 0;
    for (std::size_t i = 1; i < path.size(); ++i)
    {
        distance += Distance(path[i - 1], path[i]);
        // The count runs on across segments, so fractions aren't lost: steps of 0.4 m give no
        // group, none, then one at 1.2 m. Groups gather around the segment's end, not between its
        // points.
        for (const int wanted = static_cast<int>(groups / length * distance); made < wanted; ++made)
            AddCrumbs(triangles, path[i] + Random::InsideUnitSphere() + Vector3::up * rayStart, distance);
    }
    Mesh& mesh = *new Mesh;
    mesh.SetTriangles(triangles);
    return mesh;
}

// The length is taken from the member, since the parameter has been moved from by then. This
// relies on path being declared before pathLength.
SpiritTrack::Track::Track(std::vector<Vector3> way, MeshRenderer& renderer, const Ref<GameObject>& encounter)
    : path(std::move(way)), renderer(renderer), encounter(encounter), pathLength(GetLength(path))
{
    trackDistance.push_back(0);
    for (std::size_t i = 1; i < path.size(); ++i)
        trackDistance.push_back(trackDistance.back() + Distance(path[i - 1], path[i]));
}

void SpiritTrack::Track::Show(bool isSeen)
{
    renderer->SetEnabled(isSeen);
}

void SpiritTrack::Track::Update(const Vector3& player)
{
    constexpr float REVEAL_TRACK_DISTANCE = 6, REVEAL_SPEED = 4, REVEAL_SPEED_AUTOCOMPLETE = 10,
                    VISIBILITY_AHEAD_METERS = 0.5f;
    // While the player is within reach of the next point the target keeps running ahead. Once he
    // strays, progress stops at the last target.
    if (Length(ToGround(player - path.at(progressIndex))) < REVEAL_TRACK_DISTANCE)
        Reveal();
    // The target is complete before the lights arrive, so the encounter already stands there while
    // the last stretch is still being shown.
    if (IsCompleted() && !std::exchange(hasEncounter, true))
        CreateEncounter();
    progress = MoveTowards(progress, targetProgress,
                           (IsCompleted() ? REVEAL_SPEED_AUTOCOMPLETE : REVEAL_SPEED) * Time::delta);
    // At most one point is passed in a call, and the index stays on the last one.
    if (progress > trackDistance[progressIndex])
        progressIndex = std::min(progressIndex + 1, path.size() - 1);
    renderer->GetMaterial().SetFloat("_VisDistance", progress + VISIBILITY_AHEAD_METERS);
}

/// The last stretch shows itself.
void SpiritTrack::Track::Reveal()
{
    constexpr float ahead = 0.5f, REVEAL_COMPLETE_DISTANCE = 30; // metres
    targetProgress = std::clamp(progress + ahead, 0.0f, pathLength);
    // On a trail of 100 m the target jumps to 100.5 once progress has passed 69.5, and Update
    // covers the rest at the faster speed. A trail under 30 m is completed by the first call.
    if (targetProgress > pathLength - REVEAL_COMPLETE_DISTANCE)
        targetProgress = pathLength + ahead;
}

void SpiritTrack::Track::CreateEncounter()
{
    const Vector3 end = path.back();
    const auto ground =
        Physics::Raycast({end + Vector3::up * rayStart, -Vector3::up}, rayLength, Layers::walkable);
    made = Instantiate(*encounter, {.position = ground ? ground->point : end, .rotation = Quaternion()});
}
