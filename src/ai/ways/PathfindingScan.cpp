/*
 * Makes navigation graphs out of the level's solid colliders and water. For each box, the
 * triangles are collected and scanned bit by bit in a sequence that reports progress; then all
 * graphs go into the world together, and areas that no relevant point is near are closed.
 * ScanCustomLevelAsync puts those points down beforehand and places cover afterwards, and
 * ScanCustomLevel runs it to the end in one call. The steps build on each other, so their order
 * matters.
 */
#include "ai/ways/CoverPlacer.h"
#include "ai/ways/PathfindingBox.h"
#include "ai/ways/PathfindingManager.h"
#include "core/Layers.h"
#include "engine/navigation/BoxScan.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/platform/Log.h"
#include "engine/render/Terrain.h"
#include "engine/render/Water.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "level/WaterLevel.h"
#include "places/SpawnPoint.h"
#include "vehicles/VehicleSpawner.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <set>
#include <thread>

void Describe(Enum<PathfindingRelevantPointType>& type)
{
    type.Value("Ground", PathfindingRelevantPointType::Ground);
    type.Value("Water", PathfindingRelevantPointType::Water);
}

void PathfindingRelevantPoint::Describe(Class<PathfindingRelevantPoint>& type)
{
    type.Field("type", &PathfindingRelevantPoint::type);
}

namespace
{

/// Two triangles, from one half before the middle to one half behind it.
void AddSquare(std::vector<Vector3>& corners, const std::function<Vector3(float x, float z)>& at)
{
    // Shared corners are repeated, since each three in a row make a triangle. Both triangles turn
    // the same way, so both face up.
    for (const Vector3& corner : {at(-0.5f, -0.5f), at(-0.5f, 0.5f), at(0.5f, -0.5f), //
                                  at(0.5f, -0.5f), at(-0.5f, 0.5f), at(0.5f, 0.5f)})
        corners.push_back(corner);
}

/// The top of a box of water.
void AddWater(const Transform& place, std::vector<Vector3>& corners)
{
    AddSquare(corners, [&](float x, float z) { return place.TransformPoint({x, 0.5f, z}); });
}

void AddSea(const Volume& box, std::vector<Vector3>& corners)
{
    const float level = WaterLevel::GetHeight();
    AddSquare(corners, [&](float x, float z) {
        // Position and turn come from the box, only the height from the water. In a box 100 wide,
        // x runs from -50 to 50 before it is placed.
        const Vector3 place = box.ToWorld(Vector3(x, 0, z) * box.size);
        return Vector3(place.x, level, place.z);
    });
}

/// Everything solid that stays where it is, the ground first.
Surface CollectSurface(LayerMask layers)
{
    Surface surface;
    // Two passes put the vertices of terrains before all others, so one number is enough to tell
    // them apart: with terrainVertices at 600, vertex 600 is the first of something else.
    for (const bool isGround : {true, false})
    {
        // Triggers stop nobody, and what has a rigidbody may move away, so neither belongs to a
        // lasting graph.
        for (const Ref<Collider>& collider : World::FindAll<Collider>())
            if (layers.Has(collider->GetLayer()) && !collider->isTrigger && !collider->GetRigidbody() &&
                (dynamic_cast<const TerrainCollider*>(&*collider) != nullptr) == isGround)
                collider->AddTriangles(surface.vertices);
        if (isGround)
            surface.terrainVertices = static_cast<int>(surface.vertices.size());
    }
    return surface;
}

/// What the box's travellers walk on, drive on, or see of the water.
Surface CollectSurface(const PathfindingBox& box)
{
    Surface surface =
        CollectSurface(box.type == PathfindingBoxType::Infantry ? Layer::Scenery : Layers::solid);
    // Water is added behind the solid vertices, so terrainVertices stays right.
    if (box.type == PathfindingBoxType::Boat && WaterLevel::instance)
    {
        AddSea(box.GetVolume(), surface.vertices);
        for (const Ref<WaterVolume>& water : World::FindAll<WaterVolume>())
            AddWater(water->GetTransform(), surface.vertices);
    }
    // Has to follow the last vertex. No vertex is shared, so the indices just count up: six
    // vertices give 0, 1, 2 and 3, 4, 5.
    surface.triangles.resize(surface.vertices.size());
    for (std::size_t i = 0; i < surface.triangles.size(); ++i)
        surface.triangles[i] = static_cast<int>(i);
    return surface;
}
} // namespace

/// Of scenes without any box, soldiers walk through everything there is.
std::vector<Ref<PathfindingBox>> PathfindingManager::FindBoxes()
{
    std::vector<Ref<PathfindingBox>> boxes = World::FindAll<PathfindingBox>();
    const std::vector<Vector3> corners =
        boxes.empty() ? CollectSurface(Layer::Scenery).vertices : std::vector<Vector3>();
    // Either the level has boxes, or there is nothing solid to put one around; in that case the
    // list is empty and no graph gets made.
    if (corners.empty())
        return boxes;
    // Starts at a real corner, since starting at the origin would stretch the box to there.
    Bounds bounds{corners.front(), {}};
    for (const Vector3& corner : corners)
        bounds.Encapsulate(corner);
    GameObject& object = GameObject::Create("Level", &GetTransform());
    object.GetTransform().SetPosition(bounds.center);
    // Leaves one metre on each side and three above and below, which is more than the 1.9 metres
    // of headroom that infantry needs on the highest ground.
    object.GetTransform().SetLocalScale(bounds.GetSize() + Vector3(2, 6, 2));
    auto& box = object.AddComponent<PathfindingBox>();
    box.cellSize = 0.2f;
    box.characterRadius = 0.4f;
    box.coverPointSpacing = 0.2f;
    box.maxSlope = 45;
    return {box};
}

namespace
{
/// Other water ends where the ground does.
bool LiesInTheSea(const Terrain& ground)
{
    const GameObject& level = ground.GetTransform().GetRoot().GetGameObject();
    // One water that isn't a pond is enough, anywhere under the same root as the ground.
    return std::ranges::any_of(level.FindAllInChildren<Water>(true),
                               [](const Ref<Water>& water) { return !water->isPond; });
}
} // namespace

/// Boats may sail around capes that reach the border.
void PathfindingManager::EncloseGround(const Terrain& ground)
{
    constexpr float margin = 2, highest = 50; // metres beside the ground, and above its highest point
    constexpr float offshore = 200;           // half of it on each side
    const Vector3 size{ground.size + margin, ground.heightRange + highest + margin, ground.size + margin},
        sea = LiesInTheSea(ground) ? Vector3{offshore, 0, offshore} : Vector3();
    // Puts the bottom of the box one margin below the ground's position. With a heightRange of 100
    // the box is 152 high and its middle lies at 74, so it reaches from -2 to 150. Sideways the
    // position is taken as the middle of the ground.
    const Vector3 middle = ground.GetTransform().GetPosition() + Vector3::up * (size.y / 2 - margin);
    for (const Ref<PathfindingBox>& box : GetGameObject().FindAllInChildren<PathfindingBox>())
    {
        box->GetTransform().SetPosition(middle);
        box->GetTransform().SetLocalScale(box->type == PathfindingBoxType::Boat ? size + sea : size);
    }
}

Sequence<PathfindingManager::Progress> PathfindingManager::FindAndScanAsync()
{
    // Comes before any surface is collected, because a boat's surface asks WaterLevel for the
    // height of the sea.
    WaterLevel::ForceFindWaterVolumesForPathfinding();
    const std::vector<Ref<PathfindingBox>> boxes = FindBoxes();
    std::vector<NavWorld::Graph> graphs;
    for (const Ref<PathfindingBox>& box : boxes)
    {
        BoxScan scan(box->GetSettings(), CollectSurface(*box));
        const auto done = static_cast<float>(graphs.size()), all = static_cast<float>(boxes.size());
        Progress progress{fmt::format("Scanning graph {} of {}", graphs.size() + 1, boxes.size())};
        while (!scan.IsDone())
        {
            // Finished graphs count as whole ones: halfway through the second of four, this is (1
            // + 0.5) / 4 = 0.375.
            progress.share = (done + scan.GetProgress()) / all;
            co_yield progress;
        }
        graphs.push_back({box->GetGraphName(), scan.Take()});
    }
    // The world gets its graphs only when the last one is done, so a sequence that is dropped
    // halfway leaves the older ones in place.
    Navigation::GetWorld().SetGraphs(graphs);
    // Links look for their nearest nodes through the masks when the scan is finished, so the masks
    // come first.
    SetupGraphMasks();
    Navigation::FinishScan();
    PruneGraphNodes();
}

Sequence<PathfindingManager::Progress> PathfindingManager::ScanCustomLevelAsync()
{
    // The points have to stand before the scan, because its last step closes the areas that none
    // of them keeps open.
    SetupImplicitRelevantPathfindingPoints();
    for (auto scan = FindAndScanAsync(); scan.Next();)
        co_yield scan.GetValue();
    // Reached only if the caller takes the sequence to its end; the cover is missing otherwise.
    CoverPlacer::Generate(GetTransform());
}

void PathfindingManager::ScanCustomLevel()
try
{
    // Blocks the caller until all is done, with a short sleep between steps instead of a busy
    // loop.
    for (auto scan = ScanCustomLevelAsync(); scan.Next();)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, error.what());
}

void PathfindingManager::SetupImplicitRelevantPathfindingPoints()
{
    // Old points would keep areas open that nobody needs any more. Those that stand elsewhere in
    // the level stay and count as well, since PruneGraphNodes looks through the whole world.
    for (const Ref<PathfindingRelevantPoint>& point :
         GetGameObject().FindAllInChildren<PathfindingRelevantPoint>())
        DestroyNow(point->GetGameObject()); // of an earlier scan
    for (const Ref<SpawnPoint>& point : World::FindAll<SpawnPoint>())
        if (point->isRelevantPathfindingPoint)
            AddRelevantPathfindingPoint(point->GetTransform().GetPosition(),
                                        PathfindingRelevantPointType::Ground);
    for (const Ref<VehicleSpawner>& spawner : World::FindAll<VehicleSpawner>())
        if (spawner->isRelevantPathfindingPointForBoats && spawner->VehiclePrefabIsWatercraft())
            AddRelevantPathfindingPoint(spawner->GetTransform().GetPosition(),
                                        PathfindingRelevantPointType::Water);
}

void PathfindingManager::AddRelevantPathfindingPoint(const Vector3& position,
                                                     PathfindingRelevantPointType type)
{
    GameObject& object = GameObject::Create("Relevant Pathfinding Point", &GetTransform());
    object.GetTransform().SetPosition(position + Vector3::up);
    object.AddComponent<PathfindingRelevantPoint>().type = type;
}

NearestNode PathfindingManager::FindKeptNode(const PathfindingRelevantPoint& point, int graph)
{
    constexpr float reach = 20; // metres
    NavWorld& world = Navigation::GetWorld();
    const bool isBoat = GetTypeFromGraphName(world.GetName(graph)) == PathfindingBoxType::Boat;
    // Water points count for boats only, and ground points for infantry and cars only.
    if ((point.type == PathfindingRelevantPointType::Water) != isBoat)
        return {};
    const NearestNode nearest =
        world.FindNearest(point.GetTransform().GetPosition(), {.graphs = 1u << graph, .walkable = false});
    // A point exactly 20 metres away is already too far.
    return nearest.distance < reach ? nearest : NearestNode();
}

void PathfindingManager::PruneGraphNodes()
{
    NavWorld& world = Navigation::GetWorld();
    // One node near a point keeps its whole area. All points are gathered before anything is
    // closed, so an area stays open if a single point needs it.
    std::set<std::uint32_t> relevant;
    for (const Ref<PathfindingRelevantPoint>& point : World::FindAll<PathfindingRelevantPoint>())
        for (int graph = 0; graph < world.GetGraphCount(); ++graph)
            if (const NearestNode kept = FindKeptNode(*point, graph); kept.node)
                relevant.insert(kept.node.GetArea());
    // Every node is set, open or closed. This would open again what an AvoidanceBox has closed, so
    // ApplyAvoidanceBoxes belongs after it. With no relevant point within reach, every node ends
    // up closed.
    for (int graph = 0; graph < world.GetGraphCount(); ++graph)
        for (const NavNode& node : world.GetNodes(graph))
            node.SetWalkable(relevant.contains(node.GetArea()));
}
