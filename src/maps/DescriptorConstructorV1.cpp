/*
 * Collects the open editor scene into one descriptor that can be written to a file. Objects come
 * from the editor itself, while materials, terrain, cameras, light and water are turned into
 * records by their own From functions. Cover points and pathfinding graphs are stored as Base64
 * text.
 */
#include "maps/DescriptorConstructorV1.h"

#include "ai/ways/PathfindingManager.h"
#include "engine/navigation/GraphFile.h"
#include "engine/navigation/Navigation.h"
#include "engine/platform/Log.h"
#include "engine/scene/World.h"
#include "level/LevelColorGrading.h"
#include "level/TimeOfDay.h"
#include "maps/EditedMap.h"
#include "maps/UtilsIO.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/ground/MaterialList.h"
#include "ui/map/MinimapCamera.h"

#include <algorithm>

namespace
{
/// Cameras of a class that only begins there don't count.
MinimapCameraDataV1 FindMinimapCamera()
{
    const std::vector<Ref<MinimapCamera>> all = World::FindAll<MinimapCamera>();
    const auto found = std::ranges::find_if(
        all, [](const auto& camera) { return &camera->GetClass() == classOf<MinimapCamera>; });
    if (found != all.end())
        return MinimapCameraDataV1::From(**found);
    // Saving goes on with a default camera record.
    Log(LogKind::Error, "No minimap camera found in scene!");
    return {};
}
} // namespace

// Needs an open map as well as the scene's TimeOfDay, PathfindingManager and LevelColorGrading,
// which are all used without a test.
MapDescriptorDataV1 DescriptorConstructorV1::ConstructFromScene(const MapDescriptorSettings& settings)
{
    EditedMap& editor = *EditedMap::instance;
    MapDescriptorDataV1 descriptor;
    descriptor.version = MapDescriptorDataHeader::newestVersion;
    descriptor.name = editor.mapDisplayName;
    descriptor.isAutosave = settings.isAutosave;
    editor.WriteObjects(descriptor);
    for (const Ref<MapEditorMaterial>& material : *editor.materialList)
        descriptor.materials.push_back(MaterialDataV1::From(*material));
    descriptor.terrain = TerrainDataV1::From(*editor.editorTerrain);
    descriptor.coverPoints.data = UtilsIO::Base64Encode(PathfindingManager::instance->GetCoverPointList());
    descriptor.minimapCamera = FindMinimapCamera();
    descriptor.timeOfDay = TimeOfDayDataV1::From(*TimeOfDay::instance);
    descriptor.atmosphereData =
        AtmosphereDataV1::From(*World::Find<LevelColorGrading>(), *TimeOfDay::instance);
    descriptor.worldData = WorldDataV1::From(*editor.editorTerrain->biomeContainer);
    // The mesh is made before the graphs are printed, so that the file gets the new ones. Asking
    // for generateNavMesh alone does nothing, and without savePathfinding the graph data keeps its
    // default.
    if (settings.savePathfinding && settings.generateNavMesh)
        editor.GenerateNavMesh();
    if (settings.savePathfinding)
        descriptor.astarPath.data = UtilsIO::Base64Encode(PrintGraphs(Navigation::GetWorld().GetGraphs()));
    return descriptor;
}
