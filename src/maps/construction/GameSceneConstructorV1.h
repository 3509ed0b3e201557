#pragma once

#include "maps/AssetTable.h"
#include "maps/MapDescriptorDataV1.h"
#include "maps/construction/ISceneConstructor.h"

#include <future>
#include <memory>

class MapEditorGameAssistant;
class MaterialList;

/// Makes a level to play from a map.
class GameSceneConstructorV1 : public ISceneConstructor
{
public:
    explicit GameSceneConstructorV1(std::shared_ptr<const MapDescriptorDataV1> descriptor)
        : descriptor(std::move(descriptor))
    {
    }

    void StartSceneConstruction() override;
    Sequence<SceneConstructionProgress> ConstructSceneAsync() override;
    void EndSceneConstruction() override;

    /// Copies of one thing, in the order in which the first ones came.
    struct Placed
    {
        PrefabAsset asset;
        std::vector<Ref<GameObject>> instances;
    };
    static void BakeMeshes(const std::vector<Placed>& instantiatedPrefabs);

private:
    MaterialList& PlaceMaterials();
    void PlaceGround(const MaterialList& materials);
    bool PlacePrefab(const PrefabObjectDataV1& record, const MaterialList& materials);
    void PlaceVehicleSpawners();
    void PlaceTurretSpawners();
    void PlaceAvoidanceBoxes();
    void PlaceCapturePoint(const CapturePointDataV1& record);
    void LinkCapturePoints();
    void ShadeGround() const;

    const std::shared_ptr<const MapDescriptorDataV1> descriptor;
    std::future<std::string> graphs; // a thread unpacks them while things are placed
    Ref<MapEditorGameAssistant> assistant;
    Transform* lateAwake = nullptr; // while the steps run
    std::vector<Ref<CapturePoint>> capturePoints;
    std::vector<Placed> instantiatedPrefabs;
};
