/*
 * Writes a level's navmesh and cover points to disk and leaves a spectator camera over the drawn
 * result. PathfindingManager must exist by then, and the scan has to come before both writes.
 * Without a usable path an error is logged, but the result is still shown.
 */
#include "ai/ways/PathfindingManager.h"
#include "engine/audio/AudioListener.h"
#include "engine/platform/Log.h"
#include "engine/render/Camera.h"
#include "game/GameManager.h"
#include "player/cameras/SpectatorCamera.h"

/// Scans the level for its map file and shows what came out, instead of starting a game.
void GameManager::GenerateNavCache()
{
    constexpr std::size_t ending = 6; // ".bytes"
    PathfindingManager& paths = *PathfindingManager::instance;
    paths.ScanCustomLevel();
    if (navCacheWritebackPath.size() > ending)
    {
        // A path of maps/a.bytes gives maps/a_coverpoints.bytes for the second file.
        const std::string name = navCacheWritebackPath.substr(0, navCacheWritebackPath.size() - ending);
        paths.GenerateNavmeshCache(navCacheWritebackPath);
        paths.GenerateCoverPointList(name + "_coverpoints.bytes");
    }
    else
        Log(LogKind::Error, "-generatenavcache needs the path of a .bytes file");
    paths.ApplyAvoidanceBoxes();
    paths.DisplayNavmeshes();

    StartSpectatorMode();
    Camera& camera = *SpectatorCamera::instance->camera;
    if (!camera.FindComponent<AudioListener>())
        camera.GetGameObject().AddComponent<AudioListener>();
    camera.clear = ClearMode::Sky;
    camera.cullingMask = allLayers;
    camera.nearClipPlane = 0.2f;
    camera.farClipPlane = 4000;
}
