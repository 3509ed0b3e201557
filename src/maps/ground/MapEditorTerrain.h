#pragma once

#include "engine/math/Ray.h"
#include "engine/scene/Behaviour.h"
#include "maps/AssetTable.h"
#include "maps/ground/TerrainAlphamap.h"
#include "maps/ground/TerrainHeightmap.h"

#include <optional>

class BiomeContainer;
struct RaycastHit;

/// The ground that is being edited, and where things on it are.
class MapEditorTerrain : public Behaviour
{
public:
    static constexpr float RAYCAST_MAX_DISTANCE = 100000; // metres

    /// Where a ray ends: on the ground, on the water, or else on the plane of the ground's object.
    struct Target
    {
        std::optional<Vector3> point;
        bool hitTerrain = false, hitWater = false;
    };

    static void Describe(Class<MapEditorTerrain>& type);

    void Awake() override;

    Ref<Terrain> GetTerrain() const;
    TerrainHeightmap& GetHeightmap(); // made when somebody asks first, like the other
    TerrainAlphamap& GetAlphamap();   // has no layers then

    float GetWaterLevel() const; // above its own object
    void SetWaterLevel(float level);
    int GetTerrainSize() const;
    float HighestMountain(); // metres above the water, never below 0

    std::optional<float> TerrainElevation(const Vector3& position) const;
    std::optional<float> HeightAboveGround(const Vector3& position) const;
    std::optional<float> HeightAboveGroundOrWater(const Vector3& position) const;
    Target RayCast(const Ray& ray) const; // through the water, down to the ground
    Target RayCastWithWater(const Ray& ray) const;
    static std::optional<RaycastHit> RayCastTerrain(const Ray& ray, float maxDistance = RAYCAST_MAX_DISTANCE);

    bool CanRemoveLayer(const TerrainAlphamap::LayerRef& layer) const; // and no rule paints it
    bool IsMaterialInUse(const MapEditorMaterial& material) const;

    Ref<BiomeContainer> biomeContainer;
    BiomeAsset biomeAsset;

private:
    std::unique_ptr<TerrainHeightmap> heightmap;
    std::unique_ptr<TerrainAlphamap> alphamap;
};
