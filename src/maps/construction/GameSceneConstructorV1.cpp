/*
 * Turns a map descriptor into a playable scene in three stages. StartSceneConstruction switches
 * the common parent off and begins to unpack the path graphs on another thread;
 * ConstructSceneAsync then places everything piece by piece, yielding its progress in between;
 * EndSceneConstruction sets the light and switches the parent on. Placed prefabs are gathered by
 * asset on the way, for the static marking and the ground shading at the end. Capture points are
 * gathered in the descriptor's order, because links refer to them by index.
 */
#include "maps/construction/GameSceneConstructorV1.h"

#include "ai/ways/AvoidanceBox.h"
#include "ai/ways/Ladder.h"
#include "ai/ways/PathfindingManager.h"
#include "ai/ways/SpawnPointNeighborManager.h"
#include "engine/platform/Log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "level/LevelColorGrading.h"
#include "level/SceneryCamera.h"
#include "level/TimeOfDay.h"
#include "level/scenery/SceneCameras.h"
#include "maps/MapEditorGameAssistant.h"
#include "maps/construction/PileTexturer.h"
#include "maps/construction/Stairways.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/MaterialList.h"
#include "maps/properties/GoPropertyProvider.h"
#include "maps/properties/MeComponents.h"
#include "places/CapturePoint.h"
#include "ui/map/MinimapCamera.h"
#include "vehicles/TurretSpawner.h"

#include <fmt/format.h>

#include <algorithm>

// Must run before anything is placed: objects put under a parent that is switched off don't wake
// until EndSceneConstruction switches it on.
void GameSceneConstructorV1::StartSceneConstruction()
{
    World::Find<MapEditorGameAssistant>()->lateAwake->SetActive(false);
    // Without path data the future stays invalid, which ConstructSceneAsync checks before it asks
    // for the graphs. The task captures the descriptor and not this constructor.
    if (!descriptor->astarPath.data.empty())
        graphs = std::async(std::launch::async, [map = descriptor] { return map->astarPath.GetGraphs(); });
}

Sequence<SceneConstructionProgress> GameSceneConstructorV1::ConstructSceneAsync()
{
    using Progress = SceneConstructionProgress;
    const std::vector<PrefabObjectDataV1>& prefabs = descriptor->prefabs;
    Log(fmt::format("Constructing game scene with {} objects", prefabs.size()));
    // The placing methods below rely on this lookup and on the parent taken from it, so neither
    // can be used before this point.
    assistant = World::Find<MapEditorGameAssistant>();
    lateAwake = &assistant->lateAwake->GetTransform();
    co_yield Progress("Loading materials", 0);
    // Comes first because the ground and the prefabs both look up their materials in this list.
    const MaterialList& materials = PlaceMaterials();
    co_yield Progress("Loading terrain", 0.04f);
    PlaceGround(materials);
    co_yield Progress("Loading prefabs", 0.05f);

    constexpr std::size_t prefabsPerFrame = 10;
    // Yields after a placed prefab whose index is a multiple of ten, so that the work spreads over
    // frames. Prefabs fill the range from 0.05 to 0.85: number 50 of 100 reports 0.5 * 0.8 + 0.05
    // = 0.45.
    for (std::size_t i = 0; i < prefabs.size(); ++i)
        if (PlacePrefab(prefabs[i], materials) && i % prefabsPerFrame == 0)
        {
            const float share = static_cast<float>(i) / static_cast<float>(prefabs.size());
            co_yield Progress("Loading prefabs", share * 0.8f + 0.05f);
        }

    co_yield Progress("Spawning vehicles", 0.85f);
    PlaceVehicleSpawners();
    co_yield Progress("Spawning turrets", 0.86f);
    PlaceTurretSpawners();
    co_yield Progress("Avoiding boxes", 0.87f);
    PlaceAvoidanceBoxes();
    co_yield Progress("Placing capture points", 0.88f);
    for (const CapturePointDataV1& record : descriptor->capturePoints)
        PlaceCapturePoint(record);
    co_yield Progress("Finding neighbours", 0.87f);
    // Needs all capture points in place, since it picks them by index.
    LinkCapturePoints();
    co_yield Progress("Loading covers", 0.89f);
    assistant->pathfindingManager->LoadCustomCoverPoints(descriptor->coverPoints.GetList());
    co_yield Progress("Loading pathfinding", 0.95f);
    // Waits here if the other thread isn't done yet. An exception thrown while unpacking comes out
    // of get(), on this side.
    if (graphs.valid())
        assistant->pathfindingManager->LoadGraphs(graphs.get());
    co_yield Progress("Done", 1);
}

MaterialList& GameSceneConstructorV1::PlaceMaterials()
{
    GameObject& owner = assistant->GetGameObject();
    // A list already on the assistant is reused and added to, so there is one per assistant.
    const Ref<MaterialList> found = owner.FindComponent<MaterialList>();
    MaterialList& materials = found ? *found : owner.AddComponent<MaterialList>();
    for (const MaterialDataV1& record : descriptor->materials)
        materials.Add(record.ToEditorMaterial(materials));
    return materials;
}

void GameSceneConstructorV1::PlaceGround(const MaterialList& materials)
{
    BiomeContainer& container = *assistant->biomeContainer;
    descriptor->terrain.CopyTo(container, materials);
    // A biome may come without such rules; then the terrain stays as the descriptor made it.
    if (const Ref<PileTexturer> rules = container.GetPileTexturer())
        rules->ApplyDetails(*container.GetTerrain());
    // Each camera keeps the place it has in the scene if the map gives no valid one.
    if (descriptor->minimapCamera.IsValid())
        descriptor->minimapCamera.CopyTo(*assistant->minimapCamera);
    if (descriptor->sceneryCamera.IsValid())
        descriptor->sceneryCamera.transform.CopyTo(assistant->sceneryCamera->GetTransform());
    if (const Ref<CameraSway> sway = assistant->sceneryCamera->FindComponent<CameraSway>())
        sway->SetEnabled(true); // about this place
    descriptor->worldData.CopyTo(container);
    // Follows the copying of the terrain, because the bounds for pathfinding are taken from it.
    assistant->pathfindingManager->EncloseGround(*container.GetTerrain());
}

namespace
{
// Writes a record's properties to the component that the prefab's assistant names. Nothing happens
// if the record has none or the prefab offers no target.
void ApplyProperties(const PrefabObjectDataV1& record, GameObject& placed, const MaterialList& materials)
{
    const Ref<MeoPrefabAssistant> about = placed.FindInChildren<MeoPrefabAssistant>(true);
    const Ref<Component> target = about ? about->FindSerializedObject() : nullptr;
    if (record.properties.empty() || !target)
        return;
    auto& provider = placed.AddComponent<GoPropertyProvider>();
    provider.SetTarget(*target);
    record.CopyPropertiesTo(provider, materials);
    // The provider is just a go-between for the copying and must not stay on the object in the
    // level.
    DestroyNow(provider);
}
} // namespace

// Places one object and files it under its asset. An unknown prefab is logged and skipped with
// false, so one missing asset doesn't stop the map from loading.
bool GameSceneConstructorV1::PlacePrefab(const PrefabObjectDataV1& record, const MaterialList& materials)
{
    const PrefabAsset asset = AssetTable::GetPrefab({record.prefab.guid});
    if (!asset.gameObject)
    {
        Log(LogKind::Error, "Prefab is missing: " + record.prefab.guid);
        return false;
    }
    GameObject& placed = Instantiate(*asset.gameObject, {.parent = lateAwake});
    placed.name = record.name;
    record.transform.CopyTo(placed.GetTransform());
    // Objects of version 1 keep their template's turn and size, so the transform just copied has
    // to be converted with the help of the asset.
    if (descriptor->version == 1)
        UtilsV1::ConvertV1Transform(record, placed, asset, *lateAwake);
    ApplyProperties(record, placed, materials);
    // Stairs and ladders are formed last, when the transform and the properties are already in
    // place.
    for (const Ref<Stairways>& stairs : placed.FindAllInChildren<Stairways>(true))
        StairwaysExtensions::Build(*stairs);
    for (const Ref<Ladder>& ladder : placed.FindAllInChildren<Ladder>(true))
        ladder->Stretch();

    // One entry per asset, so two crates of the same prefab share an entry with two instances.
    // Inserting may move the vector's storage, hence the iterator is taken anew from insert.
    auto same = std::ranges::find(instantiatedPrefabs, asset, &Placed::asset);
    if (same == instantiatedPrefabs.end())
        same = instantiatedPrefabs.insert(same, {asset, {}});
    same->instances.push_back(placed);
    return true;
}

void GameSceneConstructorV1::PlaceVehicleSpawners()
{
    for (const VehicleSpawnerDataV1& record : descriptor->vehicleSpawners)
        record.CopyTo(Instantiate(*assistant->vehicleSpawnerPrefab, {.parent = lateAwake})
                          .GetComponent<VehicleSpawner>());
}

void GameSceneConstructorV1::PlaceTurretSpawners()
{
    for (const TurretSpawnerDataV1& record : descriptor->turretSpawners)
        record.CopyTo(Instantiate(*assistant->turretSpawnerPrefab, {.parent = lateAwake})
                          .GetComponent<TurretSpawner>());
}

void GameSceneConstructorV1::PlaceAvoidanceBoxes()
{
    // These have no prefab: each is an empty object with the record's name and the one component.
    for (const AvoidanceBoxDataV1& record : descriptor->avoidanceBoxes)
        record.CopyTo(GameObject::Create(record.name, lateAwake).AddComponent<AvoidanceBox>());
}

namespace
{
/// The places where soldiers enter; none if the map has none of this type.
Ref<GameObject> PlaceSpawnPoints(const std::string& name, SpawnType type, const CapturePointDataV1& record,
                                 CapturePoint& point)
{
    // The container is made before it is known whether any spawn point has this type. If none has,
    // it is destroyed again and the capture point gets an empty reference.
    GameObject& container = GameObject::Create(name, &point.GetTransform());
    for (const SpawnPointDataV1& spawnPoint : record.spawnPoints)
        if (spawnPoint.GetSpawnType() == type)
            spawnPoint.transform.CopyTo(
                GameObject::Create(spawnPoint.name, &container.GetTransform()).GetTransform());
    if (!container.GetTransform().GetChildren().empty())
        return container;
    DestroyNow(container);
    return {};
}
} // namespace

void GameSceneConstructorV1::PlaceCapturePoint(const CapturePointDataV1& record)
{
    CapturePoint& point =
        Instantiate(*assistant->capturePointPrefab, {.parent = lateAwake}).GetComponent<CapturePoint>();
    // The prefab's own spawn containers go first, so that soldiers enter just where the map says.
    // Both references are overwritten below, even if with nothing, and don't keep pointing at what
    // was destroyed.
    for (const Ref<GameObject>& container : {point.spawnpointContainer, point.contestedSpawnpointContainer})
        if (container)
            DestroyNow(*container);
    record.CopyTo(point);
    point.spawnpointContainer = PlaceSpawnPoints("Spawn Container", SpawnType::Normal, record, point);
    point.contestedSpawnpointContainer =
        PlaceSpawnPoints("Contested Spawn Container", SpawnType::Contested, record, point);
    // Added once per record and in the same order, so index i here is capture point i in the
    // descriptor.
    capturePoints.push_back(point);
}

// Replaces the links the scene came with. GetNeighbours has already dropped those with an index
// outside the descriptor's list, which is as long as capturePoints here, so the lookups stay in
// range.
void GameSceneConstructorV1::LinkCapturePoints()
{
    std::vector<SpawnPointNeighbor>& neighbors = assistant->neighbourManager->neighbors;
    neighbors.clear();
    for (const auto& [a, b, byLand, byWater, oneWay] : descriptor->GetNeighbours())
        neighbors.push_back({capturePoints[a], capturePoints[b], byLand, byWater, oneWay});
}

// Objects are marked static and the light is set while everything is still switched off, so that
// what wakes finds both done. The ground is shaded after that, from the bounds of the renderers.
void GameSceneConstructorV1::EndSceneConstruction()
{
    BakeMeshes(instantiatedPrefabs);
    descriptor->CopyLightTo(*assistant->timeOfDay, *assistant->colorGrading);
    assistant->lateAwake->SetActive(true);
    ShadeGround();
}

/// Things stand on the ground only when it is a little darker below them.
void GameSceneConstructorV1::ShadeGround() const
{
    Terrain& ground = *assistant->biomeContainer->GetTerrain();
    // Covers the prefabs of the map alone; spawners, capture points and avoidance boxes aren't in
    // this list.
    for (const auto& [asset, instances] : instantiatedPrefabs)
        for (const Ref<GameObject>& instance : instances)
            for (const Ref<MeshRenderer>& thing : instance->FindAllInChildren<MeshRenderer>())
                ground.DarkenBelow(thing->GetBounds());
}

/// Everything of one form is drawn at once anyway, so all there is to do is to say that it never moves.
void GameSceneConstructorV1::BakeMeshes(const std::vector<Placed>& instantiatedPrefabs)
{
    Log("Baking meshes");
    int count = 0;
    for (const auto& [asset, instances] : instantiatedPrefabs)
    {
        constexpr std::size_t few = 5;
        // A lone object counts if it has children, being made of several parts. So for an asset
        // that allows baking, one instance with children or six instances are marked static, while
        // two to five are left as they are.
        const bool isSingle = instances.size() == 1 && !instances[0]->GetTransform().GetChildren().empty();
        if (!asset.canBakeMesh || (instances.size() <= few && !isSingle))
            continue;
        for (const Ref<GameObject>& instance : instances)
            instance->isStatic = true;
        ++count;
    }
    Log(fmt::format("Baked {} prefab instances", count));
}
