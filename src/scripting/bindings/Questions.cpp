/*
 * Lets scripts question the world and draw debug lines. The helpers turn script arguments into
 * what the engine takes, a RaycastTarget into a layer mask and a range into a bounded one, run the
 * query and convert the answer into values a script can hold, such as HitRecord lists or
 * optionals. ExposeQuestions then binds them by signature under Physics, Pathfinding, Water and
 * Debug. Node searches and debug lines are also charged to the running script through CountSteps.
 */
#include "ai/ways/PathfindingManager.h"
#include "engine/math/Matrix4.h"
#include "engine/navigation/NavWorld.h"
#include "engine/navigation/Navigation.h"
#include "game/GameManager.h"
#include "level/WaterLevel.h"
#include "scripting/Expose.h"
#include "scripting/Limits.h"
#include "scripting/bindings/Bindings.h"
#include "scripting/bindings/HitRecord.h"
#include "ui/guides/IngameDebugGizmos.h"
#include "weapons/pickups/ResupplyPacks.h"

#include <algorithm>

/// What a question about the world is about: layers, as a mask.
enum class RaycastTarget
{
    // Each set bit is one layer: 12 is 4 + 8, so bits 2 and 3, and 26 is 2 + 8 + 16, so bits 1, 3
    // and 4.
    Default = 1,
    Opaque = 3,
    OpaqueAndVehicles = 3,
    Vehicle = 12,
    Hitbox = 26,
    // Negative masks mean all layers but a few. -12618245 is ~12618244, which leaves out bits 2,
    // 9, 11, 15, 22 and 23. The next value is lower by 2097152, or 2 to the 21st, so it leaves out
    // bit 21 as well.
    ProjectileHit = -12618245,
    PenetratingProjectileHit = -14715397,
    ActorWalkable = 2232321
};
// The names given here are the ones scripts write, so renaming one breaks scripts even though the
// C++ still builds.
static void Describe(Enum<RaycastTarget>& type)
{
    type.Value("Default", RaycastTarget::Default).Value("Opaque", RaycastTarget::Opaque);
    type.Value("OpaqueAndVehicles", RaycastTarget::OpaqueAndVehicles);
    type.Value("Vehicle", RaycastTarget::Vehicle).Value("Hitbox", RaycastTarget::Hitbox);
    type.Value("ProjectileHit", RaycastTarget::ProjectileHit);
    type.Value("PenetratingProjectileHit", RaycastTarget::PenetratingProjectileHit);
    type.Value("ActorWalkable", RaycastTarget::ActorWalkable);
}

namespace
{
// Upper limit for the hits or colliders of one query. It is the size of the buffers handed to the
// physics.
constexpr std::size_t mostHits = 256;

using Hit = std::optional<HitRecord>;
// A miss becomes an empty optional, so callers needn't treat it separately.
Hit ToRecord(const std::optional<RaycastHit>& hit)
{
    return hit ? Hit(HitRecord{*hit}) : Hit();
}
// The cast keeps the bit pattern, which the negative masks rely on.
LayerMask ToMask(RaycastTarget target)
{
    return LayerMask(static_cast<int>(target));
}
// A script may pass anything as a range: -5 becomes 0, and math.huge becomes Physics::endless.
float Shorten(float range)
{
    return std::clamp(range, 0.0f, Physics::endless);
}

Hit Cast(const Ray& ray, float range, RaycastTarget target)
{
    return ToRecord(Physics::Raycast(ray, Shorten(range), ToMask(target)));
}
Hit CastBetween(const Vector3& start, const Vector3& end, RaycastTarget target)
{
    return ToRecord(Physics::Linecast(start, end, ToMask(target)));
}
// The ball starts with its centre at the ray's origin, and the range is how far that centre
// travels.
Hit CastBall(const Ray& ray, float radius, float range, RaycastTarget target)
{
    return ToRecord(
        Physics::Sweep(Probe::Sphere(ray.origin, radius), ray.direction, Shorten(range), ToMask(target)));
}

// Shared by the queries with many hits. ask gets the buffer, fills it from the front and returns
// how many entries are valid; those are copied in the order the physics gave them.
template <class Ask>
std::vector<HitRecord> Gather(const Ask& ask)
{
    // The buffer lives on the stack and only for this call, so the records must be made before
    // returning.
    RaycastHit found[mostHits];
    std::vector<HitRecord> records;
    for (int i = 0, count = ask(std::span(found)); i < count; ++i)
        records.push_back({found[i]});
    return records;
}
std::vector<HitRecord> CastAll(const Ray& ray, float range, RaycastTarget target)
{
    return Gather([&](std::span<RaycastHit> hits) {
        return Physics::RaycastAll(ray, hits, Shorten(range), ToMask(target));
    });
}
std::vector<HitRecord> CastBallAll(const Ray& ray, float radius, float range, RaycastTarget target)
{
    return Gather([&](std::span<RaycastHit> hits) {
        return Physics::SweepAll(Probe::Sphere(ray.origin, radius), ray.direction, hits, Shorten(range),
                                 ToMask(target));
    });
}

std::vector<Ref<Collider>> FindIn(const Probe& probe, RaycastTarget target)
{
    // Overlap writes into existing elements, so the vector starts at full size with empty
    // references and is then cut to the count returned. With no colliders it ends up empty.
    std::vector<Ref<Collider>> found(mostHits);
    found.resize(Physics::Overlap(probe, found, ToMask(target)));
    return found;
}
// The Ask templates build the probe and leave the question to their parameter: IsAnythingIn makes
// them return a bool, FindIn a list of colliders. A new question about a volume needs only a
// function with the same two parameters.
template <auto ask>
auto AskBall(const Vector3& position, float radius, RaycastTarget target)
{
    return ask(Probe::Sphere(position, radius), target);
}
template <auto ask>
auto AskCapsule(const Vector3& start, const Vector3& end, float radius, RaycastTarget target)
{
    return ask(Probe::Capsule(start, end, radius), target);
}
template <auto ask>
auto AskBox(const Vector3& center, const Vector3& halfExtents, const Quaternion& orientation,
            RaycastTarget target)
{
    return ask(Probe::Box(center, halfExtents, orientation), target);
}
// Cheaper for a script than counting the result of FindIn, as no list has to be built and handed
// over.
bool IsAnythingIn(const Probe& probe, RaycastTarget target)
{
    return Physics::Check(probe, ToMask(target));
}

// Pairs the node with its position, so distances can be compared and scripts can read the place
// without asking the node again.
struct PathfindingNode
{
    NavNode node;
    Vector3 position;
};

// Walks all nodes of every graph of the wanted type, leaving out those with the underwater tag
// unless underWater is set. Several graphs may match, so visit can be called for more than one.
template <class Visit>
void EachNode(const Visit& visit, PathfindingBoxType type, bool underWater)
{
    NavWorld& world = Navigation::GetWorld();
    for (int graph = 0; graph < world.GetGraphCount(); ++graph)
        if (PathfindingManager::GetTypeFromGraphName(world.GetName(graph)) == type)
        {
            const std::vector<NavNode> nodes = world.GetNodes(graph);
            // Charged before the nodes are visited, one step per full hundred: 2500 nodes cost 25
            // steps, 99 cost none.
            CountSteps(Running::now, static_cast<long>(nodes.size() / 100));
            for (const NavNode& node : nodes)
                if (underWater || node.GetTag() != PathfindingManager::UNDERWATER_TAG)
                    visit(node, node.GetPosition());
        }
}
std::vector<PathfindingNode> FindNodes(const Vector3& center, float radius, PathfindingBoxType type,
                                       bool underWater)
{
    std::vector<PathfindingNode> found;
    EachNode(
        [&](const NavNode& node, const Vector3& position) {
            // Strictly less, so a radius of 0 finds nothing, not even a node exactly at the
            // center.
            if (Distance(position, center) < radius)
                found.push_back({node, position});
        },
        type, underWater);
    return found;
}
std::optional<PathfindingNode> FindNearestOf(const Vector3& position, PathfindingBoxType type,
                                             bool underWater)
{
    std::optional<PathfindingNode> nearest;
    EachNode(
        [&](const NavNode& node, const Vector3& place) {
            // A node at an equal distance doesn't replace the earlier one. Without a matching node
            // the optional stays empty.
            if (!nearest || Distance(place, position) < Distance(nearest->position, position))
                nearest = {node, place};
        },
        type, underWater);
    return nearest;
}
// Asks the navigation world directly instead of visiting nodes, so neither type nor water tag
// plays a part, and the result can differ from FindNearestOf.
std::optional<PathfindingNode> FindNearest(const Vector3& position)
{
    const NavNode node = Navigation::GetWorld().FindNearest(position).node;
    // A node that converts to false means nothing was found.
    return node ? std::optional(PathfindingNode{node, node.GetPosition()}) : std::nullopt;
}

// -1 marks a dry position, which keeps it apart from a depth of 0 at the surface.
float GetWaterDepth(const Vector3& position)
{
    float depth = 0;
    return WaterLevel::IsInWater(position, depth) ? depth : -1;
}

void DrawLine(const Vector3& from, const Vector3& to, const Color& color, float duration)
{
    // Counted before the check, so a script costs the same whether gizmos are on or off.
    CountSteps(Running::now, 1); // it is kept
    if (IngameDebugGizmos::IsEnabled())
        IngameDebugGizmos::DrawLine(from, to, color, std::min(duration, 60.0f));
}
// Both ends are moved by the matrix. DrawRay adds from and direction before calling this, so the
// matrix also turns and scales the direction.
void DrawPlacedLine(const Vector3& from, const Vector3& to, const Color& color, float duration,
                    const Matrix4& place)
{
    DrawLine((place * from).GetVector(), (place * to).GetVector(), color, duration);
}
} // namespace

void ExposeQuestions()
{
    ExposeMask<RaycastTarget>("RaycastTarget");
    Expose<PathfindingBoxType>("PathfindingNodeType");

    // Signatures and functions must agree in the order of parameters. The two arguments after a
    // ray in Spherecast are radius, then range, both floats, so swapping them would compile.
    ExposeStatic("Physics") = {
        {"gravity", &Physics::gravity},
        {"Raycast(ray, range, target)", Cast},
        {"RaycastAll(ray, range, target)", CastAll},
        {"Linecast(start, end, target)", CastBetween},
        {"Spherecast(ray, radius, range, target)", CastBall},
        {"SpherecastAll(ray, radius, range, target)", CastBallAll},
        {"CheckSphere(position, radius, target)", AskBall<IsAnythingIn>},
        {"CheckCapsule(start, end, radius, target)", AskCapsule<IsAnythingIn>},
        {"CheckBox(center, halfExtents, orientation, target)", AskBox<IsAnythingIn>},
        {"OverlapSphere(position, radius, target)", AskBall<FindIn>},
        {"OverlapCapsule(start, end, radius, target)", AskCapsule<FindIn>},
        {"OverlapBox(center, halfExtents, orientation, target)", AskBox<FindIn>},
    };

    Expose<PathfindingNode>("PathfindingNode") = {
        {"const position", &PathfindingNode::position},
        {"RandomPointOnSurface()", [](const PathfindingNode& node) { return node.node.GetRandomPoint(); }},
        {"ToString()", [](const PathfindingNode&) { return "Lua.Wrapper.WPathfindingNode"; }},
    };
    // The short form of FindNodes stands for infantry nodes outside water.
    ExposeStatic("Pathfinding") = {
        {"FindNodes(center, radius)",
         [](const Vector3& center, float radius) {
             return FindNodes(center, radius, PathfindingBoxType::Infantry, false);
         }},
        {"FindNodes(center, radius, type, underWater)", FindNodes},
        {"FindNearestNode(position)", FindNearest},
        {"FindNearestNode(position, type, underWater)", FindNearestOf},
    };

    Expose<ResupplyCrate>("ResupplyCrate");

    // IsInWater is also called with a depth to fill in, so As picks the form that takes the
    // position alone.
    ExposeStatic("Water") = {
        {"GetWaterLevel()", WaterLevel::GetHeight},
        {"SetWaterLevel(height)", [](float height) { WaterLevel::instance->height = height; }},
        {"IsInWater(position)", As<bool(const Vector3&)>(WaterLevel::IsInWater)},
        {"GetWaterDepth(position)", GetWaterDepth},
        {"Raycast(ray, range)",
         [](const Ray& ray, float range) { return ToRecord(WaterLevel::Raycast(ray, Shorten(range))); }},
    };

    ExposeStatic("Debug") = {
        {"isTestMode", GameManager::IsTestingContentMod},
        {"DrawLine(from, to, color, duration = 0)", DrawLine},
        {"DrawLine(from, to, color, duration, localToWorldMatrix)", DrawPlacedLine},
        {"DrawRay(from, direction, color, duration = 0)",
         [](const Vector3& from, const Vector3& direction, const Color& color, float duration) {
             DrawLine(from, from + direction, color, duration);
         }},
        {"DrawRay(from, direction, color, duration, localToWorldMatrix)",
         [](const Vector3& from, const Vector3& direction, const Color& color, float duration,
            const Matrix4& place) { DrawPlacedLine(from, from + direction, color, duration, place); }},
    };
}
