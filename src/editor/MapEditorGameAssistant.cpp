/*
 * Registers the members of MapEditorGameAssistant under fixed names, so that level helpers,
 * cameras, light settings and spawner prefabs can be reached through the class description.
 */
#include "editor/MapEditorGameAssistant.h"

#include "ai/PathfindingManager.h"
#include "ai/SpawnPointNeighborManager.h"
#include "core/level/LevelColorGrading.h"
#include "core/level/SceneryCamera.h"
#include "core/level/TimeOfDay.h"
#include "editor/BiomeContainer.h"
#include "engine/scene/Class.h"
#include "ui/MinimapCamera.h"

// Each text is a key of its own: renaming a member in C++ leaves it as it was, while changing the
// text cuts off whatever data uses the old one.
void MapEditorGameAssistant::Describe(Class<MapEditorGameAssistant>& type)
{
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
