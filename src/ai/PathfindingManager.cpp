/*
 * Provides the navigation graphs of the level and answers which of them suit soldiers, cars and
 * boats. Graphs come from loaded bytes or, failing that, from a scan of the colliders in the
 * world. Setup finishes the graphs first and then sorts them into bit masks by name, and the
 * queries on spawn points and reachability rest on those masks. The masks are shared by the whole
 * program, not kept per manager.
 */
#include "ai/PathfindingManager.h"

#include "core/ActorManager.h"
#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "engine/navigation/BoxScan.h"
#include "engine/navigation/GraphFile.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/platform/Log.h"
#include "engine/scene/World.h"
#include "modes/SpawnPoint.h"

#include <algorithm>

namespace
{
/// Everything solid that stays where it is, the ground first.
Surface CollectSurface()
{
    Surface surface;
    // Two passes put the terrain's vertices at the front of the list, so that one number,
    // terrainVertices, is enough to tell ground from other things.
    for (const bool isGround : {true, false})
    {
        // Triggers and whatever hangs on a rigidbody are left out, since they don't block or don't
        // stay in place.
        for (const Ref<Collider>& collider : World::FindAll<Collider>())
            if (collider->GetLayer() == 0 && !collider->isTrigger && !collider->GetRigidbody() &&
                (dynamic_cast<const TerrainCollider*>(&*collider) != nullptr) == isGround)
                collider->AddTriangles(surface.vertices);
        if (isGround)
            surface.terrainVertices = static_cast<int>(surface.vertices.size());
    }
    // Vertices aren't shared between triangles, so the indices simply count up: 0, 1, 2 is the
    // first triangle, 3, 4, 5 the second.
    surface.triangles.resize(surface.vertices.size());
    for (std::size_t i = 0; i < surface.triangles.size(); ++i)
        surface.triangles[i] = static_cast<int>(i);
    return surface;
}

/// The ground with all that stands on it. Things without any ground count by themselves.
Volume Enclose(const Surface& surface)
{
    constexpr float highest = 50; // metres above the ground
    const bool hasGround = surface.terrainVertices > 0;
    const auto end = hasGround ? surface.vertices.begin() + surface.terrainVertices : surface.vertices.end();
    // Starts from a real vertex rather than from the origin, which might lie far outside. The
    // surface must therefore not be empty.
    Bounds bounds{surface.vertices.front(), {}};
    std::for_each(surface.vertices.begin(), end, [&](const Vector3& vertex) { bounds.Encapsulate(vertex); });
    // Ground reaching from 0 to 20 gives bounds from 0 to 70. The margin below then adds 6 to the
    // height, making it 76.
    if (hasGround)
        bounds.Encapsulate(bounds.GetMax() + Vector3(0, highest, 0));
    return {bounds.center, bounds.GetSize() + Vector3(2, 6, 2), {}};
}
} // namespace

void PathfindingManager::LoadGraphs(const std::string& bytes)
try
{
    // Stays false until the graphs are both parsed and handed over. An exception on the way skips
    // the last line, and the setup then falls back to a scan.
    hasGraphs = false;
    Navigation::GetWorld().SetGraphs(ParseGraphs(bytes));
    hasGraphs = true;
}
catch (const std::exception& error)
{
    Log(LogKind::Warning,
        std::string("The level's ways can't be used, it is scanned instead: ") + error.what());
}

void PathfindingManager::SetupCustomLevelPathfinding()
{
    if (hasGraphs)
        Navigation::FinishScan(); // now that everything stands
    else
        ScanCustomLevel();
    // Has to come last, as it reads the names of the graphs that are in place by now.
    SetupGraphMasks();
}

void PathfindingManager::ScanCustomLevel()
{
    const Surface surface = CollectSurface();
    // Nothing solid means nothing to scan, and Enclose needs at least one vertex.
    if (surface.vertices.empty())
        return;
    BoxScan scan({.name = "Infantry",
                  .volume = Enclose(surface),
                  .cellSize = 0.2f,
                  .radius = 0.4f,
                  .height = 1.9f,
                  .climb = 0.5f},
                 surface);
    Navigation::GetWorld().SetGraphs({{"Infantry", scan.Take()}});
    Navigation::FinishScan();
}

void PathfindingManager::SetupGraphMasks()
{
    const NavWorld& world = Navigation::GetWorld();
    constexpr char letters[] = {'I', 'C', 'B'};
    for (int type = 0; type < 3; ++type)
    {
        // Bit n stands for graph n. With graphs named "Infantry", "Car" and "Infantry2" the masks
        // become 5, 2 and 0.
        graphMasks[type] = 0;
        for (int graph = 0; graph < world.GetGraphCount(); ++graph)
            if (world.GetName(graph).starts_with(letters[type]))
                graphMasks[type] |= 1u << graph;
    }
}

void PathfindingManager::FindClosestNavmeshesToSpawnPoints()
{
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
    {
        std::uint32_t* const areas[] = {&point->closestInfantryNavmeshArea, &point->closestCarNavmeshArea,
                                        &point->closestBoatNavmeshArea};
        for (int type = 0; type < 3; ++type)
        {
            // An empty mask skips the search, and like a search without result it leaves the area
            // at ~0u.
            const NearestNode nearest =
                graphMasks[type] ? Navigation::GetWorld().FindNearest(point->GetTransform().GetPosition(),
                                                                      {.graphs = graphMasks[type]})
                                 : NearestNode();
            *areas[type] = nearest.node ? nearest.node.GetArea() : ~0u;
        }
    }
}

bool PathfindingManager::IsReachable(const Vector3& from, std::uint32_t area)
{
    const std::uint32_t graphs = GetGraphMask(PathfindingBoxType::Infantry);
    if (graphs == 0)
        return true; // open ground
    const NearestNode nearest = Navigation::GetWorld().FindNearest(from, {.graphs = graphs});
    // Both places must lie in the same connected area; a start with no node near it counts as
    // unreachable.
    return nearest.node && nearest.node.GetArea() == area;
}

void PathfindingManager::GenerateNavmeshCache(const std::string& file, bool)
{
    WriteFile(file, PrintGraphs(Navigation::GetWorld().GetGraphs()));
}
