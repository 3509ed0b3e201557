/*
 * Makes an island from a seed and opens it as a new map. MakeNewMap takes light, air and materials
 * from the landscape's level, lets Land work out a height for each corner of the grid and Paint
 * choose a material for each cell, and scales the heights for the file. OpenNewMap writes the
 * result and leads to the loading screen. Heights are stored with z running fastest, an order on
 * which MakeNewMap and Paint have to agree.
 */
#include "editor/NewMap.h"

#include "ai/ways/CoverPointList.h"
#include "engine/content/Content.h"
#include "engine/math/Maths.h"
#include "maps/AssetTable.h"
#include "maps/MapDescriptor.h"
#include "maps/UtilsIO.h"
#include "maps/construction/MinimapCameraExtensions.h"
#include "maps/construction/SceneConstructor.h"
#include "maps/ground/TerrainBiomeData.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace
{
class Land
{
public:
    Land(unsigned seed, const Landscape& landscape, int size, float sea)
        : random(seed), shift{Pick(), Pick()}, hills(landscape.hills), size(size), sea(sea)
    {
    }

    float GetHeight(float x, float z) const
    {
        // With a size of 1024 and a sample of 0.5, `away` is the distance divided by 512. At 256
        // metres it is 0.5, and `shore` is 1.04, cut to 1: full land. At about 389 metres `shore`
        // is 0, the coast; at 512 it is -0.96, nearly the full depth. Other samples bend the coast
        // in or out.
        const float away = std::hypot(x, z) / (size / 2.0f) + 0.3f * (Sample(x, z, 190) - 0.5f),
                    shore = std::clamp((0.76f - away) * 4, -1.0f, 1.0f);
        // The bed lies at most 15 metres below the sea, and less if the sea is shallower, so that
        // no height falls below 0.
        if (shore < 0)
            return sea + shore * std::min(sea, 15.0f);
        // Broad, middle and small shapes; their shares add up to 1, so the sum keeps to the range
        // of Noise.
        const float height = Sample(x, z, 150) * 0.65f + Sample(x, z, 60) * 0.25f + Sample(x, z, 22) * 0.1f;
        // Up to 0.35 the land is a plain 5 metres above the sea. With `hills` 75 and a height of
        // 0.6 it rises by 75 * 0.25 * 0.6 = 11.25 metres more. `shore` scales both, so there is no
        // step at the coast.
        return sea + shore * (5 + hills * std::max(height - 0.35f, 0.0f) * height);
    }

private:
    float Pick() { return std::uniform_real_distribution(0.0f, 1000.0f)(random); }
    float Sample(float x, float z, float cell) const
    {
        return Noise(x / cell + shift[0], z / cell + shift[1]);
    }

    // Has to stand before `shift`: members are initialized in the order of their declaration, and
    // Pick draws from it.
    std::mt19937 random;
    float shift[2];
    float hills;
    int size; // metres a side
    float sea;
};

/// One cover by the shore, one where it is steep, another one everywhere else.
std::vector<float> Paint(const std::vector<float>& heights, int size, float sea, const Landscape& landscape,
                         const std::vector<std::string>& materials)
{
    // Heights belong to corners, weights to cells: 1024 cells lie between 1025 corners. So even
    // the last cell has the neighbours place[row] in x and place[1] in z.
    const std::size_t side = size, row = side + 1;
    std::vector<float> weights(side * side * materials.size());
    for (std::size_t x = 0; x < side; ++x)
        for (std::size_t z = 0; z < side; ++z)
        {
            const float* const place = &heights[x * row + z];
            // The shore is tested first, so a steep bank low by the water is still shore. Corners
            // are a metre apart, so rises of 0.4 both ways make a slope of 0.57, which counts as
            // steep.
            const char* const cover = place[0] < sea + 2 ? landscape.shore
                                      : std::hypot(place[row] - place[0], place[1] - place[0]) > 0.55f
                                          ? landscape.steep
                                          : landscape.ground;
            const auto layer = std::ranges::find(materials, cover) - materials.begin();
            // Weights lie layer by layer. A material that isn't in the list gets the index after
            // the last layer, and at() throws instead of writing past the end.
            weights.at(layer * side * side + x * side + z) = 1;
        }
    return weights;
}
} // namespace

const std::vector<Landscape>& Landscape::GetAll()
{
    static const std::vector<Landscape> all{{"coast", "island", "grass", "sand", "rock", 75},
                                            {"riviera", "coastline", "grass", "sand", "rock", 95},
                                            {"highland", "highland", "grass", "earth", "rock", 260},
                                            {"desert", "outpost", "sand", "earth", "rock", 60},
                                            {"city", "city", "waste", "earth", "rock", 20}};
    return all;
}

MapDescriptorDataV1 MakeNewMap(unsigned seed, const Landscape& landscape, int size)
{
    const MapDescriptorDataV1 model = MapDescriptor::ParseData(
        Content::Read("levels/" + std::string(landscape.level) + MapDescriptor::FILE_EXTENSION));
    const TerrainBiomeData& biome = *AssetTable::GetBiome({landscape.biome}).biome;
    MapDescriptorDataV1 map;
    map.name = "New Map";
    map.version = model.version;
    map.isAutosave = true; // and so doesn't count as saved
    map.worldData = {biome.waterLevel, 1};
    constexpr float eyeHeight = 399; // metres
    map.minimapCamera = {{Vector3{0, eyeHeight, 0}},
                         MinimapCameraExtensions::ComputeFov(eyeHeight, static_cast<float>(size))};
    map.timeOfDay = model.timeOfDay;
    map.atmosphereData = model.atmosphereData;
    map.materials = model.materials;
    map.coverPoints.data = UtilsIO::Base64Encode(CoverPointList::Serialize({}));

    const Land land(seed, landscape, size, biome.waterLevel);
    std::vector<float> heights;
    for (int x = 0; x <= size; ++x)
        for (int z = 0; z <= size; ++z)
            heights.push_back(
                land.GetHeight(static_cast<float>(x - size / 2), static_cast<float>(z - size / 2)));
    std::vector<std::string> materials;
    for (const AlphamapLayerDataV1& layer : model.terrain.alphamap.layers)
        materials.push_back(layer.material);
    map.terrain.size = size;
    map.terrain.biome.guid = landscape.biome;
    map.terrain.alphamap =
        AlphamapDataV1(size, materials, Paint(heights, size, biome.waterLevel, landscape, materials));
    // Only now, because Paint compares metres; the heightmap takes shares of the terrain's height.
    for (float& height : heights)
        height /= static_cast<float>(biome.terrainHeight);
    map.terrain.heightmap = HeightmapDataV1(size + 1, heights);
    return map;
}

/// Its file is none of the player's maps, and the next new one takes its place.
void OpenNewMap(const MapDescriptorDataV1& map)
{
    const std::string file =
        MapDescriptor::GetFilePathToSave(std::string(MapDescriptor::AUTOSAVE_PREFIX) + "New Map");
    // Written first, as the loading screen is given only the path.
    MapDescriptor::Write(file, map);
    SceneConstructor::GotoLoadingScreen(file, MapEditorMode::Edit, false);
}
