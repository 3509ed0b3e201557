/*
 * Ties the names of the play scene's fixed pieces to the members that refer to them.
 * GameSceneConstructorV1 looks this component up in the world and reaches the terrain, cameras,
 * managers, light and spawner prefabs through it.
 */
#include "maps/MapEditorGameAssistant.h"

#include "ai/ways/PathfindingManager.h"
#include "ai/ways/SpawnPointNeighborManager.h"
#include "engine/scene/Class.h"
#include "level/LevelColorGrading.h"
#include "level/SceneryCamera.h"
#include "level/TimeOfDay.h"
#include "maps/ground/BiomeContainer.h"
#include "ui/map/MinimapCamera.h"

void MapEditorGameAssistant::Describe(Class<MapEditorGameAssistant>& type)
{
    // The constructor switches this object off before it builds and on again at the end, and uses
    // it without a null check, so the scene must set it.
    type.Field("lateAwake", &MapEditorGameAssistant::lateAwake);
    type.Field("biomeContainer", &MapEditorGameAssistant::biomeContainer);
    type.Field("neighbourManager", &MapEditorGameAssistant::neighbourManager);
    type.Field("pathfindingManager", &MapEditorGameAssistant::pathfindingManager);
    type.Field("minimapCamera", &MapEditorGameAssistant::minimapCamera);
    type.Field("sceneryCamera", &MapEditorGameAssistant::sceneryCamera);
    type.Field("timeOfDay", &MapEditorGameAssistant::timeOfDay);
    type.Field("colorGrading", &MapEditorGameAssistant::colorGrading);
    type.Field("capturePointPrefab", &MapEditorGameAssistant::capturePointPrefab);
    type.Field("vehicleSpawnerPrefab", &MapEditorGameAssistant::vehicleSpawnerPrefab);
    type.Field("turretSpawnerPrefab", &MapEditorGameAssistant::turretSpawnerPrefab);
}
