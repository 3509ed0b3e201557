/*
 * Ties the names of the editor scene's fixed pieces to the members that refer to them, so that
 * they can be filled from outside the code.
 */
#include "maps/MapEditorAssistant.h"

#include "engine/scene/Class.h"
#include "maps/EditedMap.h"
#include "ui/map/MinimapCamera.h"

void MapEditorAssistant::Describe(Class<MapEditorAssistant>& type)
{
    // The static instance isn't listed: Awake sets it to the component itself, so it is of no use
    // before that.
    type.Field("lateAwake", &MapEditorAssistant::lateAwake);
    type.Field("editor", &MapEditorAssistant::editor);
    type.Field("minimapCamera", &MapEditorAssistant::minimapCamera);
    type.Field("missingPrefab", &MapEditorAssistant::missingPrefab);
    type.Field("capturePointRenderingPrefab", &MapEditorAssistant::capturePointRenderingPrefab);
    type.Field("spawnPointRenderingPrefab", &MapEditorAssistant::spawnPointRenderingPrefab);
    type.Field("vehicleSpawnRenderingPrefab", &MapEditorAssistant::vehicleSpawnRenderingPrefab);
    type.Field("turretSpawnRenderingPrefab", &MapEditorAssistant::turretSpawnRenderingPrefab);
    type.Field("avoidanceBoxRenderingPrefab", &MapEditorAssistant::avoidanceBoxRenderingPrefab);
    type.Field("sceneryCameraRenderingPrefab", &MapEditorAssistant::sceneryCameraRenderingPrefab);
}
