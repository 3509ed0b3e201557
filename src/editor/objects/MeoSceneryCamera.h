#pragma once

#include "editor/objects/MapEditorObject.h"
#include "maps/records/Surroundings.h"

class Camera;
class Picture;

/// From where the map is seen before anybody has entered it. There is one, and it stays.
class MeoSceneryCamera : public MapEditorObject
{
public:
    static constexpr int RESOLUTION = 512; // pixels

    static void Describe(Class<MeoSceneryCamera>&) {}
    static MeoSceneryCamera& Create(Transform& parent);

    void OnDestroy() override;
    std::string GetCategoryName() const override { return "Scenery Camera"; }
    MapEditorObject& Clone() const override;
    void Delete() override;
    void Undelete() override;
    void Destroy() override;

    void Render(); // into the picture, once

    void Load(const SceneryCameraDataV1& record) { SetPlace(record.transform); }
    SceneryCameraDataV1 Save() const { return {GetPlace()}; }

    Ref<Camera> camera;
    Ref<Picture> renderTexture;
};
