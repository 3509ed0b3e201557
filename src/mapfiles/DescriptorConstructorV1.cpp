/*
 * Gathers the map that is open in the editor into one descriptor to be saved. Each part is copied
 * by its own From function out of the editor, the terrain or objects found in the world, while
 * cover points and navigation graphs are packed as Base64 text. The editor, the pathfinding
 * manager, the time of day, a scenery camera and a colour grading must exist by then; only a
 * minimap camera may be absent.
 */
#include "mapfiles/DescriptorConstructorV1.h"

#include "ai/PathfindingManager.h"
#include "core/level/LevelColorGrading.h"
#include "core/level/SceneryCamera.h"
#include "core/level/TimeOfDay.h"
#include "editor/BiomeContainer.h"
#include "editor/MapEditor.h"
#include "editor/MapEditorTerrain.h"
#include "editor/MaterialList.h"
#include "engine/navigation/GraphFile.h"
#include "engine/navigation/Navigation.h"
#include "engine/platform/Log.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "mapfiles/UtilsIO.h"
#include "ui/MinimapCamera.h"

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
    // The map can still be saved without one: the error is logged and the descriptor gets default
    // camera data.
    Log(LogKind::Error, "No minimap camera found in scene!");
    return {};
}
} // namespace

MapDescriptorDataV1 DescriptorConstructorV1::ConstructFromScene(const MapDescriptorSettings& settings)
{
    const MapEditor& editor = *MapEditor::instance;
    MapDescriptorDataV1 descriptor;
    descriptor.version = MapDescriptorDataHeader::newestVersion;
    descriptor.name = editor.mapDisplayName;
    descriptor.isAutosave = settings.isAutosave;
    for (const Ref<MapEditorMaterial>& material : *editor.materialList)
        descriptor.materials.push_back(MaterialDataV1::From(*material));
    descriptor.terrain = TerrainDataV1::From(*editor.editorTerrain);
    descriptor.coverPoints.data = UtilsIO::Base64Encode(PathfindingManager::instance->GetCoverPointList());
    descriptor.minimapCamera = FindMinimapCamera();
    descriptor.sceneryCamera.transform =
        PositionRotationDataV1::From(World::Find<SceneryCamera>()->GetTransform());
    descriptor.timeOfDay = TimeOfDayDataV1::From(*TimeOfDay::instance);
    descriptor.atmosphereData =
        AtmosphereDataV1::From(*World::Find<LevelColorGrading>(), *TimeOfDay::instance);
    descriptor.worldData = WorldDataV1::From(*editor.editorTerrain->biomeContainer);
    // The scan must come before the graphs are printed, or the old ones would be stored. With
    // savePathfinding alone the present graphs are written without a scan; with generateNavMesh
    // alone neither step happens and astarPath gets no data.
    if (settings.savePathfinding && settings.generateNavMesh)
        PathfindingManager::instance->ScanCustomLevel();
    if (settings.savePathfinding)
        descriptor.astarPath.data = UtilsIO::Base64Encode(PrintGraphs(Navigation::GetWorld().GetGraphs()));
    return descriptor;
}
