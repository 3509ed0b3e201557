/*
 * Lets the game itself scan a map and collects what it writes. FindWays points the game's cache at
 * a folder of its own, runs frames until the cover points are there and reads both files back.
 * When the plan has a valley, graphs and cover points are parsed, cut down by IsNeeded and printed
 * again.
 */
#include "Ways.h"

#include "Curves.h"
#include "GeneratedLevel.h"

#include "ai/ways/CoverPointList.h"
#include "ai/ways/PathfindingManager.h"
#include "battle/GameModeParameters.h"
#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/navigation/GraphFile.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"

#include <filesystem>
#include <stdexcept>

namespace
{
/// Nobody fights on the slopes around a valley: their ways would be most of the file.
bool IsNeeded(const GeneratedLevel& level, const Vector3& at)
{
    constexpr float beside = 20; // metres
    const Vector2 place{at.x, at.z};
    // Without a valley everything is needed. Otherwise a place counts inside the outline, or
    // within 20 metres of it or of a road.
    return level.plan.valley.empty() || level.land.GetToRoad(place) < beside ||
           IsInside(place, level.plan.valley) || GetDistance(place, level.plan.valley, true) < beside;
}

NavMesh GetNeededPart(const GeneratedLevel& level, const NavMesh& mesh, bool isBoat)
{
    // Maps old node numbers to new ones. If node 1 of four is dropped, nodes 0, 2 and 3 become 0,
    // 1 and 2, and a connection to 3 then leads to 2.
    std::vector<NodeId> places(mesh.GetSize(), noNode);
    NavMesh part;
    for (NodeId node = 0; node < mesh.GetSize(); ++node)
        if (mesh.states[node].IsWalkable() && (isBoat || IsNeeded(level, mesh.GetCentre(node))))
        {
            // Taken before the node is added, when the size is still its new index.
            places[node] = part.GetSize();
            part.corners.push_back(mesh.corners[node]);
            part.states.push_back(mesh.states[node]);
        }
    // A second pass, because connections can lead to nodes with higher numbers, which must have
    // their new places first.
    for (NodeId node = 0; node < mesh.GetSize(); ++node)
    {
        if (places[node] == noNode)
            continue;
        for (Connection way : mesh.GetConnections(node))
            if (places[way.target] != noNode)
            {
                way.target = places[way.target];
                part.connections.push_back(way);
            }
        // The total after one node is where the next one's connections begin, so it is added even
        // for a node that has none left.
        part.firstConnection.push_back(static_cast<std::uint32_t>(part.connections.size()));
    }
    return part;
}

Ways GetNeededPart(const GeneratedLevel& level, const Ways& all)
{
    std::vector<NavWorld::Graph> graphs = ParseGraphs(all.graphs);
    for (auto& [name, mesh] : graphs)
        mesh = GetNeededPart(level, mesh,
                             PathfindingManager::GetTypeFromGraphName(name) == PathfindingBoxType::Boat);
    std::vector<CoverPointList::Entry> cover = CoverPointList::Deserialize(all.coverPoints);
    std::erase_if(cover,
                  [&](const CoverPointList::Entry& entry) { return !IsNeeded(level, entry.position); });
    return {PrintGraphs(graphs), CoverPointList::Serialize(cover)};
}
} // namespace

Ways FindWays(const std::string& mapFile, const GeneratedLevel& level)
{
    constexpr float frame = 1 / 60.0f;
    World::RunFrame(frame); // the managers start
    GameManager& game = *GameManager::instance;
    GameModeParameters parameters;
    parameters.gameModePrefab = game.defaultGameModePrefab;
    const std::string folder = Folders::GetPersistent() + "/ways", cache = folder + "/level.bytes",
                      cover = folder + "/level_coverpoints.bytes";
    // A cover file from an earlier run would end the wait at once and pass for this map's.
    std::filesystem::remove_all(folder);
    game.generateNavCache = true;
    game.navCacheWritebackPath = cache;
    GameManager::StartLevel({.sceneName = mapFile, .isCustomMap = true}, parameters);
    // The cover file is the sign that both are ready, so the graphs must be written before it.
    for (int frames = 0; !std::filesystem::exists(cover); ++frames)
    {
        constexpr int longest = 10000;
        if (frames == longest)
            throw std::runtime_error(mapFile + " can't be scanned");
        World::RunFrame(frame);
    }
    const Ways all{ReadFile(cache), ReadFile(cover)};
    return level.plan.valley.empty() ? all : GetNeededPart(level, all);
}
