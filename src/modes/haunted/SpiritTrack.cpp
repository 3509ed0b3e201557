/*
 * Lays a trail of crumbs that leads the player from a random beginning to one or more encounters.
 * SetUp picks the ground and GenerateEncounters the goals; then NextEncounterNode and OnPath take
 * turns, one path at a time, until ShowTracks makes the tracks. encounterIndex first counts the
 * paths being sought and afterwards tells which track is on show. NextTrack moves it on, and
 * HalloweenScripture calls that when a scroll is read.
 */
#include "modes/haunted/SpiritTrack.h"

#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/files/Preferences.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/Seeker.h"
#include "engine/platform/Log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"

#include <algorithm>

namespace
{
void DropNodesNear(std::vector<NavNode>& nodes, const Vector3& place)
{
    constexpr float MIN_NODE_DISTANCE = 60; // metres
    std::erase_if(
        nodes, [&](const NavNode& node) { return Distance(node.GetPosition(), place) < MIN_NODE_DISTANCE; });
}
} // namespace

void SpiritTrack::Describe(Class<SpiritTrack>& type)
{
    type.Field("crumbMaterial", &SpiritTrack::crumbMaterial);
    type.Field("scrollEncounters", &SpiritTrack::scrollEncounters);
    type.Field("sequenceEncounters", &SpiritTrack::sequenceEncounters);
    type.Field("sequenceLevel", &SpiritTrack::sequenceLevel);
    type.Method("SetUp", &SpiritTrack::SetUp);
}

std::array<bool, SpiritTrack::SCROLLS> SpiritTrack::GetScrolls()
{
    std::array<bool, SCROLLS> found{};
    // Index 0 stands for scroll number 1.
    for (int i = 0; i < SCROLLS; ++i)
        found[i] = Preferences::Has("scroll_" + std::to_string(i + 1));
    return found;
}

bool SpiritTrack::HasAllScrolls()
{
    return std::ranges::count(GetScrolls(), true) == SCROLLS;
}

void SpiritTrack::Start()
{
    instance = *this;
    seeker = FindComponent<Seeker>();
    // The answer may come after SetUp has returned, beyond its Try, so it needs one of its own.
    seeker->onPath = [this](const Path& path) { Try([&] { OnPath(path); }); };
    Invoke("SetUp", 0.1f);
}

template <class Work>
void SpiritTrack::Try(const Work& work)
try
{
    work();
}
catch (const std::exception& error)
{
    // The battle can go on without a trail: the error is logged and this object switched off.
    Log(LogKind::Warning, std::string("no spirit track: ") + error.what());
    GetGameObject().SetActive(false);
}

void SpiritTrack::SetUp()
{
    Try([this] {
        FindNodes();
        // Not set when FindNodes had no point to begin from.
        if (rootNode)
            GenerateEncounters();
        else
            GetGameObject().SetActive(false);
    });
}

/// Large open ground that can be reached on foot, not too near to where the trail begins.
void SpiritTrack::FindNodes()
{
    constexpr float tooSmall = 0.7f; // the share of nodes that is left out
    std::vector<Ref<SpawnPoint>> candidates = ActorManager::instance->spawnPoints;
    std::erase_if(candidates, [](const Ref<SpawnPoint>& point) {
        return !point->IsActiveAndEnabled() || point->isGhostSpawn || point->nLandConnections < 2;
    });
    if (candidates.empty())
        return;
    const Vector3 start = Random::Pick(candidates)->GetSpawnPosition();
    rootNode = PathfindingManager::FindClosestNode(start, PathfindingBoxType::Infantry);
    NavWorld& world = Navigation::GetWorld();
    for (int graph = 0; graph < world.GetGraphCount(); ++graph)
        if (PathfindingManager::GetTypeFromGraphName(world.GetName(graph)) == PathfindingBoxType::Infantry)
            for (const NavNode& node : world.GetNodes(graph))
                if (node.GetArea() == rootNode.GetArea() &&
                    node.GetTag() != PathfindingManager::UNDERWATER_TAG)
                    possibleNodes.push_back(node);
    DropNodesNear(possibleNodes, start);
    std::ranges::sort(possibleNodes, {}, &NavNode::GetSurfaceArea);
    // Sorted by size, the smallest go: of 25 nodes 17 are dropped and the 8 largest stay.
    const auto small = static_cast<std::ptrdiff_t>(tooSmall * static_cast<float>(possibleNodes.size()));
    possibleNodes.erase(possibleNodes.begin(), possibleNodes.begin() + small);
}

void SpiritTrack::GenerateEncounters()
{
    // OnPath comes back here after a failed path, so index and nodes have to start afresh.
    encounterIndex = -1;
    availableNodes = possibleNodes;
    const std::array<bool, SCROLLS> found = GetScrolls();
    sequence = CurrentBattle::instance->levelName == sequenceLevel && HasAllScrolls();
    if (sequence)
    {
        generatedTracks = std::min(static_cast<int>(sequenceEncounters.size()), MAX_NODE_COUNT);
        // The last goal of a full sequence is fixed there, so the others keep 60 metres away.
        DropNodesNear(availableNodes, ARTIFACT_LOCATION);
    }
    else
    {
        generatedTracks = 1;
        const int count = std::min(static_cast<int>(scrollEncounters.size()), SCROLLS),
                  first = Random::RangeInt(0, count);
        // Takes the first scroll not yet found, from a random start. With six and a start at 4,
        // where index 4 is found and 5 is not, targetIndex ends as 5. If all are found, it keeps
        // the last one tried.
        for (int i = 0; i < count; ++i)
            if (targetIndex = (first + i) % count; !found[targetIndex])
                break;
    }
    NextEncounterNode();
}

void SpiritTrack::NextEncounterNode()
{
    if (++encounterIndex == generatedTracks)
        return ShowTracks();
    Vector3& node = encounterNodes.at(encounterIndex);
    const bool isLast = encounterIndex == MAX_NODE_COUNT - 1;
    node = isLast ? ARTIFACT_LOCATION : Random::Pick(availableNodes).GetPosition();
    // Goals drawn later then lie at least 60 metres from this one.
    if (!isLast)
        DropNodesNear(availableNodes, node);
    // Each path sets out from where the one before it ends.
    seeker->StartPath(encounterIndex == 0 ? rootNode.GetPosition() : encounterNodes.at(encounterIndex - 1),
                      node, PathfindingManager::GetGraphMask(PathfindingBoxType::Infantry));
}

void SpiritTrack::OnPath(const Path& path)
{
    // One failure throws the whole set away, and places are drawn anew.
    if (path.HasFailed())
        return GenerateEncounters();
    encounterPaths.at(encounterIndex) = path.points;
    NextEncounterNode();
}

void SpiritTrack::ShowTracks()
{
    // It equals generatedTracks by now and is used anew as the number of the track on show.
    encounterIndex = 0;
    for (int i = 0; i < generatedTracks; ++i)
    {
        GameObject& object = GameObject::Create("Path Renderer", &GetTransform());
        MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
        renderer.mesh = Track::Strew(encounterPaths[i]);
        renderer.materials = {crumbMaterial->Copy()};
        renderer.shadows = ShadowMode::Off;
        renderer.Refresh();
        tracks.emplace_back(encounterPaths[i], renderer,
                            sequence ? sequenceEncounters.at(i) : scrollEncounters.at(targetIndex));
        tracks.back().Show(i == 0);
    }
}

void SpiritTrack::Update()
{
    const Ref<Fighter>& player = ActorManager::instance->player;
    // tracks is empty while the first paths are sought, and after the last track the index has
    // reached generatedTracks.
    if (player && !tracks.empty() && encounterIndex < generatedTracks)
        tracks[encounterIndex].Update(player->Position());
}

const SpiritTrack::Track* SpiritTrack::FindTrack() const
{
    // Points into tracks, so it holds only as long as that vector isn't changed.
    return !tracks.empty() && encounterIndex < generatedTracks ? &tracks[encounterIndex] : nullptr;
}

void SpiritTrack::NextTrack()
{
    if (++encounterIndex >= generatedTracks)
        return;
    tracks.at(encounterIndex - 1).Show(false);
    tracks.at(encounterIndex).Show(true);
}
