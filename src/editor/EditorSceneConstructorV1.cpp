/*
 * Builds the editor's scene from a map descriptor in three stages. StartSceneConstruction switches
 * the lateAwake object off, ConstructSceneAsync fills it step by step and yields its progress
 * between the steps, and EndSceneConstruction sets the light and switches the object on. Materials
 * come first because terrain and prefabs look them up in the list, and capture points come before
 * the links between them.
 */
#include "editor/EditorSceneConstructorV1.h"

#include "ai/ways/PathfindingManager.h"
#include "editor/MapEditor.h"
#include "editor/objects/MeoAvoidanceBox.h"
#include "editor/objects/MeoCapturePoint.h"
#include "editor/objects/MeoPrefab.h"
#include "editor/objects/MeoSceneryCamera.h"
#include "editor/objects/MeoSpawners.h"
#include "engine/platform/Log.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "level/LevelColorGrading.h"
#include "level/TimeOfDay.h"
#include "maps/EditedMap.h"
#include "maps/MapEditorAssistant.h"
#include "maps/construction/SceneConstructor.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/ground/MaterialList.h"
#include "ui/map/MinimapCamera.h"

#include <fmt/format.h>

void EditorSceneConstructorV1::StartSceneConstruction()
{
    // What is created below an inactive object stays inactive too, so the objects wake together in
    // EndSceneConstruction, when the whole map is there.
    MapEditorAssistant::instance->lateAwake->SetActive(false);
}

Sequence<SceneConstructionProgress> EditorSceneConstructorV1::ConstructSceneAsync()
{
    using Progress = SceneConstructionProgress;
    const std::vector<PrefabObjectDataV1>& prefabs = descriptor->prefabs;
    Log(fmt::format("Constructing editor scene with {} objects", prefabs.size()));
    if (descriptor->isAutosave)
        EditedMap::descriptorFilePath.clear(); // it must not be saved as such
    EditedMap& editor = *MapEditorAssistant::instance->editor;
    editor.mapDisplayName = descriptor->name;
    // Has to be set before PlaceSurroundings, which is the first step to create something under
    // it.
    lateAwake = &MapEditorAssistant::instance->lateAwake->GetTransform();
    co_yield Progress("Loading materials", 0);
    MaterialList& materials = *editor.materialList;
    PlaceMaterials(materials);
    co_yield Progress("Loading terrain", 0.04f);
    PlaceSurroundings(materials);
    co_yield Progress("Loading prefabs", 0.05f);

    constexpr std::size_t prefabsPerFrame = 10;
    for (std::size_t i = 0; i < prefabs.size(); ++i)
    {
        PlacePrefab(prefabs[i], materials);
        // Prefabs take the bar from 0.05 towards 0.85: number 100 of 200 has a share of 0.5 and
        // shows 0.45.
        const float share = static_cast<float>(i) / static_cast<float>(prefabs.size());
        // Yields at 0, 10, 20 and so on, which spreads a large map over many steps without paying
        // for a yield after each prefab.
        if (i % prefabsPerFrame == 0)
            co_yield Progress("Loading prefabs", share * 0.8f + 0.05f);
    }

    co_yield Progress("Spawning vehicles", 0.85f);
    for (const VehicleSpawnerDataV1& record : descriptor->vehicleSpawners)
        MeoVehicleSpawner::Create(*lateAwake).Load(record);
    co_yield Progress("Spawning turrets", 0.86f);
    for (const TurretSpawnerDataV1& record : descriptor->turretSpawners)
        MeoTurretSpawner::Create(*lateAwake).Load(record);
    co_yield Progress("Avoiding boxes", 0.87f);
    for (const AvoidanceBoxDataV1& record : descriptor->avoidanceBoxes)
        MeoAvoidanceBox::Create(*lateAwake).Load(record);
    co_yield Progress("Placing capture points", 0.88f);
    for (const CapturePointDataV1& record : descriptor->capturePoints)
        PlaceCapturePoint(record);
    co_yield Progress("Finding neighbours", 0.87f);
    // Needs all capture points, since a link may name one that comes later in the list.
    LinkCapturePoints();
    co_yield Progress("Loading covers", 0.89f);
    PathfindingManager::instance->LoadCustomCoverPoints(descriptor->coverPoints.GetList());
    co_yield Progress("Done", 1);
}

void EditorSceneConstructorV1::PlaceMaterials(MaterialList& materials) const
{
    // The list belongs to the editor and may still hold other materials.
    materials.Clear();
    for (const MaterialDataV1& record : descriptor->materials)
        materials.Add(record.ToEditorMaterial(materials));
}

void EditorSceneConstructorV1::PlaceSurroundings(const MaterialList& materials) const
{
    const MapEditorAssistant& assistant = *MapEditorAssistant::instance;
    MapEditorTerrain& terrain = *assistant.editor->editorTerrain;
    descriptor->terrain.CopyTo(terrain, materials);
    // Both cameras are optional in a map. Without a valid record the minimap camera stays as it
    // is, and no scenery camera is created.
    if (descriptor->minimapCamera.IsValid())
        descriptor->minimapCamera.CopyTo(*assistant.minimapCamera);
    if (descriptor->sceneryCamera.IsValid())
        MeoSceneryCamera::Create(*lateAwake).Load(descriptor->sceneryCamera);
    descriptor->worldData.CopyTo(*terrain.biomeContainer);
}

void EditorSceneConstructorV1::PlacePrefab(const PrefabObjectDataV1& record,
                                           const MaterialList& materials) const
{
    MeoPrefab& placed = MeoPrefab::Create({record.prefab.guid}, *lateAwake);
    placed.Load(record, materials);
    // Maps of version 1 need their transforms converted, which takes the asset for comparison. If
    // the asset isn't found, the transform stays as Load has set it. The conversion has to follow
    // Load, as it works on the placed object.
    const PrefabAsset asset = AssetTable::GetPrefab({record.prefab.guid});
    if (descriptor->version == 1 && asset.gameObject)
        UtilsV1::ConvertV1Transform(record, placed.GetGameObject(), asset, *lateAwake);
}

void EditorSceneConstructorV1::PlaceCapturePoint(const CapturePointDataV1& record)
{
    MeoCapturePoint& point = MeoCapturePoint::Create(*lateAwake);
    point.Load(record);
    // Spawn points are created under lateAwake like the capture point itself, not below it.
    for (const SpawnPointDataV1& spawn : record.spawnPoints)
        MeoSpawnPoint::Create(*lateAwake).Load(spawn);
    // Exactly one entry for each record, in the descriptor's order: LinkCapturePoints relies on
    // the positions.
    capturePoints.push_back(point);
}

void EditorSceneConstructorV1::LinkCapturePoints() const
{
    // Here a and b are indices into capturePoints and aren't checked. With a = 0 and b = 2 the
    // first point gets the third as its neighbour.
    for (const auto& [a, b, byLand, byWater, oneWay] : descriptor->GetNeighbours())
        capturePoints[a]->AddNeighbour(*capturePoints[b], byLand, byWater, oneWay);
}

void EditorSceneConstructorV1::EndSceneConstruction()
{
    // Light and colours are set before the objects wake, so what reads them on waking finds the
    // map's values.
    descriptor->CopyLightTo(*TimeOfDay::instance, *LevelColorGrading::instance);
    MapEditorAssistant::instance->lateAwake->SetActive(true);
    // RememberAsSaved stores the state that HasUnsavedWork compares with. It is passed on as a
    // callback, to be run by the SceneConstructor, and an opened autosave never gets it from here.
    if (!descriptor->isAutosave) // then nothing of it has been saved
        World::Find<SceneConstructor>()->OnSceneConstructed(*MapEditor::instance,
                                                            [] { MapEditor::instance->RememberAsSaved(); });
}
