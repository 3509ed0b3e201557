#include "Ways.h"

#include "core/GameManager.h"
#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/scene/World.h"

#include <filesystem>
#include <stdexcept>

Ways FindWays(const std::string& mapFile)
{
    constexpr float frame = 1 / 60.0f;
    World::RunFrame(frame); // the managers start
    GameManager& game = *GameManager::instance;
    GameModeParameters parameters;
    parameters.gameModePrefab = game.defaultGameModePrefab;
    const std::string folder = Folders::GetPersistent() + "/ways", cache = folder + "/level.bytes",
                      cover = folder + "/level_coverpoints.bytes";
    std::filesystem::remove_all(folder);
    game.generateNavCache = true;
    game.navCacheWritebackPath = cache;
    GameManager::StartLevel({.sceneName = mapFile, .isCustomMap = true}, parameters);
    for (int frames = 0; !std::filesystem::exists(cover); ++frames)
    {
        constexpr int longest = 10000;
        if (frames == longest)
            throw std::runtime_error(mapFile + " can't be scanned");
        World::RunFrame(frame);
    }
    return {ReadFile(cache), ReadFile(cover)};
}
