/*
 * Answers how points and rays lie to the edited ground and its water, and makes the heightmap and
 * alphamap on first use. Terrain and water belong to the biome container and are fetched from it
 * on each call. Rays try the terrain's collider first and fall back to endless level planes, so a
 * point can be found beyond the edge too.
 */
#include "maps/ground/MapEditorTerrain.h"

#include "engine/math/EndlessPlane.h"
#include "engine/platform/Log.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "level/WaterLevel.h"
#include "maps/construction/PileTexturer.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/properties/Utils.h"

#include <algorithm>
#include <cmath>

namespace
{

// Where a ray crosses the level plane through a point, or nothing if it doesn't.
std::optional<Vector3> Meet(const Ray& ray, const Vector3& point)
{
    float distance;
    return EndlessPlane::Through(point, Vector3::up).Raycast(ray, distance)
               ? std::optional(ray.GetPoint(distance))
               : std::nullopt;
}
} // namespace

void MapEditorTerrain::Describe(Class<MapEditorTerrain>& type)
{
    type.Field("biomeContainer", &MapEditorTerrain::biomeContainer);
}

void MapEditorTerrain::Awake()
{
    Utils::MoveToLayer(GetGameObject(), Layer::Terrain);
    Utils::MoveToLayer(biomeContainer->GetGameObject(), Layer::Terrain);
}

Ref<Terrain> MapEditorTerrain::GetTerrain() const
{
    return biomeContainer->GetTerrain();
}

TerrainHeightmap& MapEditorTerrain::GetHeightmap()
{
    if (!heightmap)
    {
        heightmap = std::make_unique<TerrainHeightmap>(GetTerrain());
        Log(LogKind::Warning, "Heightmap created");
    }
    return *heightmap;
}

TerrainAlphamap& MapEditorTerrain::GetAlphamap()
{
    if (!alphamap)
    {
        // The alphamap takes its width and resolution from the terrain once, when it is made, so
        // the terrain must have its size by now.
        alphamap = std::make_unique<TerrainAlphamap>(GetTerrain());
        Log(LogKind::Warning, "Alphamap created");
    }
    return *alphamap;
}

float MapEditorTerrain::GetWaterLevel() const
{
    return biomeContainer->GetWaterLevel()->GetTransform().GetPosition().y - GetTransform().GetPosition().y;
}

void MapEditorTerrain::SetWaterLevel(float level)
{
    biomeContainer->GetWaterLevel()->GetTransform().SetPosition(
        {0, GetTransform().GetPosition().y + level, 0});
}

int MapEditorTerrain::GetTerrainSize() const
{
    return static_cast<int>(GetTerrain()->size);
}

float MapEditorTerrain::HighestMountain()
{
    const Terrain& terrain = *GetTerrain();
    // The maximum is a fraction of heightRange: with the terrain at 0, a range of 600 and 0.5 give
    // 300, and water at 50 leaves 250.
    const float top =
        terrain.GetTransform().GetPosition().y + terrain.heightRange * GetHeightmap().FindMaximumValue();
    return std::max(top - GetWaterLevel(), 0.0f);
}

std::optional<RaycastHit> MapEditorTerrain::RayCastTerrain(const Ray& ray, float maxDistance)
{
    return Physics::Raycast(ray, maxDistance, Layer::Terrain);
}

MapEditorTerrain::Target MapEditorTerrain::RayCast(const Ray& ray) const
{
    if (const std::optional<RaycastHit> hit = RayCastTerrain(ray))
        return {hit->point, true};
    return {Meet(ray, GetTransform().GetPosition())};
}

MapEditorTerrain::Target MapEditorTerrain::RayCastWithWater(const Ray& ray) const
{
    const Target ground = RayCast(ray);
    if (ground.hitTerrain && ground.point->y >= GetWaterLevel())
        return ground;
    // The ground is sunken or was missed, so the endless surface of the water counts. A ray that
    // doesn't meet it keeps what RayCast found.
    const std::optional<Vector3> surface = Meet(ray, {0, GetWaterLevel(), 0});
    return surface ? Target{surface, false, true} : ground;
}

std::optional<float> MapEditorTerrain::TerrainElevation(const Vector3& position) const
{
    const Terrain& terrain = *GetTerrain();
    const Vector3 way = position - terrain.GetTransform().GetPosition();
    // The terrain lies around its position, so half the size is the limit on either axis: of 1024
    // metres, 512 is still inside.
    const bool isOutside = std::max(std::abs(way.x), std::abs(way.z)) > terrain.size / 2;
    return isOutside ? std::nullopt : std::optional(terrain.GetHeight(position.x, position.z));
}

std::optional<float> MapEditorTerrain::HeightAboveGround(const Vector3& position) const
{
    const std::optional<float> ground = TerrainElevation(position);
    return ground ? std::optional(position.y - *ground) : std::nullopt;
}

std::optional<float> MapEditorTerrain::HeightAboveGroundOrWater(const Vector3& position) const
{
    const std::optional<float> ground = TerrainElevation(position);
    return ground ? std::optional(position.y - std::max(*ground, GetWaterLevel())) : std::nullopt;
}

bool MapEditorTerrain::CanRemoveLayer(const TerrainAlphamap::LayerRef& layer) const
{
    const Ref<PileTexturer> rules = biomeContainer->GetPileTexturer();
    // The first layers belong to the rules. If those have 4, layers 0 to 3 stay and 4 may go. An
    // unknown layer gives -1 and is refused too.
    return !rules || alphamap->FindIndex(layer) >= static_cast<int>(rules->layers.size());
}

bool MapEditorTerrain::IsMaterialInUse(const MapEditorMaterial& material) const
{
    // Looks at the member itself, so that asking doesn't create the alphamap. Materials are
    // compared by identity, not by guid.
    return alphamap && std::ranges::any_of(alphamap->GetLayers(), [&](const auto& layer) {
               return layer->material.Find() == &material;
           });
}
