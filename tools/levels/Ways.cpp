#include "Ways.h"

#include "ai/PathfindingManager.h"
#include "core/GameManager.h"
#include "engine/navigation/GraphFile.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/World.h"

#include <stdexcept>

std::string FindGraphs(const std::string& mapFile)
{
    constexpr float frame = 1 / 60.0f;
    World::RunFrame(frame); // the managers start
    GameModeParameters parameters;
    parameters.gameModePrefab = GameManager::instance->defaultGameModePrefab;
    parameters.playerTeam = GameManager::SPECTATOR_TEAM;
    parameters.actorCount = 0;
    parameters.noVehicles = parameters.noTurrets = true;
    GameManager::StartLevel({.sceneName = mapFile, .isCustomMap = true}, parameters);
    for (int frames = 0; !GameManager::instance->ingame; ++frames)
    {
        constexpr int longest = 10000;
        if (frames == longest)
            throw std::runtime_error(mapFile + " doesn't start");
        World::RunFrame(frame);
    }
    PathfindingManager::instance->ScanCustomLevel();
    const std::vector<NavWorld::Graph> graphs = Navigation::GetWorld().GetGraphs();
    if (graphs.empty())
        throw std::runtime_error("no ways were found through " + mapFile);
    return PrintGraphs(graphs);
}
