/*
 * Gets the ways of a level ready and answers questions about them. Graphs come from bytes handed
 * over or from the files a CustomGraphCache names; if neither gives any, the level is scanned.
 * SetupGraphMasks then sorts the graphs by type into static bit masks, on which FindClosestNode
 * and the links depend, so it has to run before the scan is announced. During play, nodes that
 * paths have used are tagged for a while, and saved caches leave a message for the view.
 */
#include "ai/ways/PathfindingManager.h"

#include "ai/ways/AvoidanceBox.h"
#include "ai/ways/CoverPointList.h"
#include "ai/ways/CustomGraphCache.h"
#include "ai/ways/Ladder.h"
#include "ai/ways/NavmeshView.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/content/Content.h"
#include "engine/files/File.h"
#include "engine/navigation/GraphFile.h"
#include "engine/navigation/Navigation.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "places/SpawnPoint.h"

#include <algorithm>

void PathfindingManager::LoadGraphs(std::string_view bytes)
try
{
    // Cleared first and set last, so that bytes that can't be parsed leave it false and
    // SetupCustomLevelPathfinding goes on to the cache or a scan. As parsing comes before
    // SetGraphs, a failure there leaves the world's graphs as they were.
    hasGraphs = false;
    Navigation::GetWorld().SetGraphs(ParseGraphs(bytes));
    hasGraphs = true;
}
catch (const std::exception& error)
{
    Log(LogKind::Warning,
        std::string("The level's ways can't be used, it is scanned instead: ") + error.what());
}

void PathfindingManager::LoadCustomCoverPoints(std::string_view list)
{
    CoverPointList::Create(CoverPointList::Deserialize(list), GetTransform());
}

std::string PathfindingManager::GetCoverPointList() const
{
    return CoverPointList::Serialize(CoverPointList::Collect(GetGameObject()));
}

void CustomGraphCache::Describe(Class<CustomGraphCache>& type)
{
    type.Field("cache", &CustomGraphCache::cache);
    type.Field("cacheCoverPoints", &CustomGraphCache::cacheCoverPoints);
}

// LoadGraphs catches its own errors, so the cover points are still read after graphs that couldn't
// be used. An error in reading either file ends here in the log, and hasGraphs tells the caller
// whether graphs came in before it.
void PathfindingManager::LoadCustomGraphCache(const CustomGraphCache& files)
try
{
    const auto read = [](const std::string& address) {
        const std::string scheme = "content:"; // a mod's own files are known by it
        // Only the leading scheme is cut off: "content:ways" becomes "ways", and "ways" stays as
        // it is.
        return ReadFile(Content::FindFile(address.substr(address.starts_with(scheme) ? scheme.size() : 0)));
    };
    Log("Loading bundled graphcache");
    LoadGraphs(read(files.cache));
    LoadCustomCoverPoints(read(files.cacheCoverPoints));
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, error.what());
}

Ref<CustomGraphCache> PathfindingManager::FindCache()
{
    const Ref<CustomGraphCache> files = World::Find<CustomGraphCache>();
    // Both files must be named; a cache with just one counts as none, here and in NeedsScan.
    return files && !files->cache.empty() && !files->cacheCoverPoints.empty() ? files : nullptr;
}

void PathfindingManager::SetupCustomLevelPathfinding()
{
    // Graphs that LoadGraphs already took in win over the cache. The flag is asked again below
    // because loading the cache may fail.
    if (const Ref<CustomGraphCache> files = FindCache(); files && !hasGraphs)
        LoadCustomGraphCache(*files);
    if (!hasGraphs)
    {
        Log("No bundled graphcache found, scanning pathfinding");
        // The scan sets up the masks and finishes by itself, so the steps below are only for
        // loaded graphs.
        return ScanCustomLevel();
    }
    SetupGraphMasks();
    Navigation::FinishScan(); // now that everything stands
}

void PathfindingManager::SetupGraphMasks()
{
    const NavWorld& world = Navigation::GetWorld();
    // The masks are static and outlive a manager, so bits of the level before must go.
    std::ranges::fill(graphMasks, 0);
    // Graph number n owns bit n, and graphs from the 33rd on get none, as a mask has 32 bits.
    // Infantry, car, infantry in this order give 5 for infantry and 2 for cars.
    for (int graph = 0; graph < world.GetGraphCount() && graph < 32; ++graph)
        graphMasks[static_cast<int>(GetTypeFromGraphName(world.GetName(graph)))] |= 1u << graph;
}

PathfindingBoxType PathfindingManager::GetTypeFromGraphName(const std::string& name)
{
    // Capitals count, and a name with any other beginning, even an empty one, means infantry.
    return name.starts_with('B')   ? PathfindingBoxType::Boat
           : name.starts_with('C') ? PathfindingBoxType::Car
                                   : PathfindingBoxType::Infantry;
}

void PathfindingManager::ApplyAvoidanceBoxes()
{
    const std::vector<Ref<AvoidanceBox>> boxes = World::FindAll<AvoidanceBox>();
    if (boxes.empty())
        return;
    NavWorld& world = Navigation::GetWorld();
    // Boxes are applied one after the other, so a node in two of them gets the penalty of both.
    const auto apply = [&](const std::vector<NavNode>& nodes, PathfindingBoxType type) {
        for (const Ref<AvoidanceBox>& box : boxes)
            for (const NavNode& node : nodes)
                if (box->IsAvoidedBy(type, node.GetPosition()))
                    box->unwalkable ? node.SetWalkable(false) : node.AddPenalty(box->penalty);
    };
    for (int graph = 0; graph < world.GetGraphCount(); ++graph)
        apply(world.GetNodes(graph), GetTypeFromGraphName(world.GetName(graph)));
    // Link nodes belong to no graph whose name could tell a type, so they are treated as infantry
    // whatever their link is for.
    apply(world.GetLinkNodes(), PathfindingBoxType::Infantry);
}

NavNode PathfindingManager::FindClosestNode(const Vector3& position, PathfindingBoxType type,
                                            std::uint32_t tags)
{
    const std::uint32_t graphs = GetGraphMask(type);
    return graphs == 0 ? NavNode()
                       : Navigation::GetWorld().FindNearest(position, {.graphs = graphs, .tags = tags}).node;
}

void PathfindingManager::FindClosestNavmeshesToSpawnPoints()
{
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
    {
        const Vector3 place = point->GetTransform().GetPosition();
        // Where no node is found, the spawn point keeps the area it had.
        const auto find = [&](PathfindingBoxType type, std::uint32_t& area) {
            if (const NavNode node = FindClosestNode(place, type))
                area = node.GetArea();
        };
        find(PathfindingBoxType::Infantry, point->closestInfantryNavmeshArea);
        find(PathfindingBoxType::Car, point->closestCarNavmeshArea);
        find(PathfindingBoxType::Boat, point->closestBoatNavmeshArea);
    }
}

void PathfindingManager::AlternativePathNodeSet::Push(const NavNode& node, int tag)
{
    // The nodes form a ring. Once it is full, nextIndex stands on the oldest: in a set of 1024,
    // the 1025th push takes slot 0 and first gives the node there its old tag back.
    Marked& slot = nodes[nextIndex];
    if (slot.node)
        slot.node.SetTag(slot.previousTag);
    // The tag has to be read before it is replaced, or there would be nothing to give back.
    slot = {node.GetTag(), node};
    node.SetTag(tag);
    nextIndex = (nextIndex + 1) % nodes.size();
}

void PathfindingManager::PushAlternatePathNode(const NavNode& node, PathfindingBoxType type, int team)
{
    const int tag = node.GetTag();
    // Tags 0 to 2 may be replaced; 3 to 6 and the ladders' 31 stay. This also keeps a marked node
    // from being pushed twice, which would save the penalty as its previous tag and leave it
    // marked for good.
    const bool isTaken =
        tag == LADDER_TAG || (tag >= UNDERWATER_TAG && tag <= ALTERNATIVE_PATH_PENALTY_ALL_TEAMS_TAG);
    if (instance && !isTaken)
        instance->alternativePathSets[static_cast<int>(type)].Push(
            node, team == 1 ? ALTERNATIVE_PATH_PENALTY_TEAM1_TAG : ALTERNATIVE_PATH_PENALTY_TEAM0_TAG);
}

bool PathfindingManager::FindLadderNodes(Ladder& ladder)
{
    constexpr float reach = 1; // metres from its exits
    const Vector3 bottom = ladder.GetBottomExitPosition(), top = ladder.GetTopExitPosition();
    const auto isAt = [](const NavNode& node, const Vector3& exit) {
        return node.GetTag() == LADDER_TAG && Distance(node.GetPosition(), exit) < reach;
    };
    for (const NavNode& node : Navigation::GetWorld().GetLinkNodes())
    {
        const bool isBottom = isAt(node, bottom);
        if (!isBottom && !isAt(node, top))
            continue;
        // A node near one exit isn't enough: it must be connected to a link node at the other
        // exit, which tells this ladder from another close by. If no pair fits, the ladder's nodes
        // stay untouched.
        for (const NavNode& other : node.GetConnections())
            if (other.IsLink() && isAt(other, isBottom ? top : bottom))
            {
                ladder.bottomNode = isBottom ? node : other;
                ladder.topNode = isBottom ? other : node;
                return true;
            }
    }
    return false;
}

bool PathfindingManager::ShouldEjectFromAircraftAtPosition(const Vector3& position)
{
    const NavNode node = FindClosestNode(position, PathfindingBoxType::Infantry);
    if (!node)
        return false;
    const Vector3 above = position - node.GetPosition();
    // The position must be more than twice as high above the node as it is away to the side: at 30
    // metres up, less than 15 metres. Below the node it is never true.
    return 2 * Length(ToGround(above)) < above.y;
}

void PathfindingManager::GenerateNavmeshCache(const std::string& file)
try
{
    // The good news is written before the work; if printing or writing throws, the handler
    // replaces it.
    navMeshLog = "Navmesh cache saved to " + file;
    navMeshError = false;
    WriteFile(file, PrintGraphs(Navigation::GetWorld().GetGraphs()));
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, error.what());
    navMeshLog = std::string("Unable to write navmesh cache file, ") + error.what();
    navMeshError = true;
}

bool PathfindingManager::GenerateCoverPointList(const std::string& file)
try
{
    WriteFile(file, GetCoverPointList());
    return true;
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, error.what());
    return false;
}

void PathfindingManager::DisplayNavmeshes()
{
    // Only one view is remembered, so an older one has to go before it is replaced.
    HideNavmeshes();
    view = GameObject::Create("Navmeshes").AddComponent<NavmeshView>();
    view->message = navMeshLog;
    view->isError = navMeshError;
}

void PathfindingManager::HideNavmeshes()
{
    if (view)
        DestroyNow(view->GetGameObject());
}
