/*
 * Declares the constructor of editor scenes. Its three public steps belong in the order start,
 * sequence, end, and the private ones share the descriptor, the parent object and the list of
 * capture points.
 */
#pragma once

#include "maps/MapDescriptorDataV1.h"
#include "maps/construction/ISceneConstructor.h"

#include <memory>

class MaterialList;
class MeoCapturePoint;

/// Opens a map in the editor.
class EditorSceneConstructorV1 : public ISceneConstructor
{
public:
    explicit EditorSceneConstructorV1(std::shared_ptr<const MapDescriptorDataV1> descriptor)
        : descriptor(std::move(descriptor))
    {
    }

    void StartSceneConstruction() override;
    Sequence<SceneConstructionProgress> ConstructSceneAsync() override;
    void EndSceneConstruction() override;

private:
    void PlaceMaterials(MaterialList& materials) const;
    void PlaceSurroundings(const MaterialList& materials) const;
    void PlacePrefab(const PrefabObjectDataV1& record, const MaterialList& materials) const;
    void PlaceCapturePoint(const CapturePointDataV1& record);
    void LinkCapturePoints() const;

    // Shared, since the sequence goes on reading it between yields, when the caller may have let
    // go of it.
    const std::shared_ptr<const MapDescriptorDataV1> descriptor;
    Transform* lateAwake = nullptr; // while the steps run
    // In the order of the descriptor's records, whose neighbours refer to them by index.
    std::vector<Ref<MeoCapturePoint>> capturePoints;
};
