#include "editor/NewMap.h"

#include "ai/ways/CoverPointList.h"
#include "engine/content/Content.h"
#include "engine/math/Maths.h"
#include "maps/MapDescriptor.h"
#include "maps/UtilsIO.h"
#include "maps/construction/SceneConstructor.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace
{
constexpr int size = 1024;                  // metres a side
constexpr float sea = 20, fullHeight = 200; // metres

class Land
{
public:
    explicit Land(unsigned seed) : random(seed), shift{Pick(), Pick()} {}

    float GetHeight(float x, float z) const
    {
        const float away = std::hypot(x, z) / (size / 2.0f) + 0.3f * (Sample(x, z, 190) - 0.5f),
                    shore = std::clamp((0.76f - away) * 4, -1.0f, 1.0f);
        if (shore < 0)
            return sea + shore * 15;
        const float hills = Sample(x, z, 150) * 0.65f + Sample(x, z, 60) * 0.25f + Sample(x, z, 22) * 0.1f;
        return sea + shore * (5 + 75 * std::max(hills - 0.35f, 0.0f) * hills);
    }

private:
    float Pick() { return std::uniform_real_distribution(0.0f, 1000.0f)(random); }
    float Sample(float x, float z, float cell) const
    {
        return Noise(x / cell + shift[0], z / cell + shift[1]);
    }

    std::mt19937 random;
    float shift[2];
};

/// Grass, sand at the shore, rock where it is steep; in the order of the map's materials.
std::vector<float> Paint(const Land& land, int side, const std::vector<AlphamapLayerDataV1>& layers)
{
    const std::size_t cells = static_cast<std::size_t>(side) * side;
    std::vector<float> weights(cells * layers.size());
    const float cell = static_cast<float>(size) / static_cast<float>(side);
    for (std::size_t i = 0; i < cells; ++i)
    {
        const float x = (static_cast<float>(i / side) + 0.5f) * cell - size / 2.0f,
                    z = (static_cast<float>(i % side) + 0.5f) * cell - size / 2.0f,
                    height = land.GetHeight(x, z), ahead = land.GetHeight(x + 2, z),
                    aside = land.GetHeight(x, z + 2);
        const char* const cover = height < sea + 2                                    ? "sand"
                                  : std::hypot(ahead - height, aside - height) > 1.1f ? "rock"
                                                                                      : "grass";
        const auto layer = std::ranges::find(layers, cover, &AlphamapLayerDataV1::material);
        if (layer != layers.end())
            weights[(layer - layers.begin()) * cells + i] = 1;
    }
    return weights;
}
} // namespace

/// Light, materials and the sea are those of the island, which is as large.
MapDescriptorDataV1 MakeNewMap(unsigned seed)
{
    const MapDescriptorDataV1 model =
        MapDescriptor::ParseData(Content::Read("levels/island" + std::string(MapDescriptor::FILE_EXTENSION)));
    MapDescriptorDataV1 map;
    map.version = model.version;
    map.isAutosave = true; // and so doesn't count as saved
    map.minimapCamera = model.minimapCamera;
    map.worldData = model.worldData;
    map.timeOfDay = model.timeOfDay;
    map.atmosphereData = model.atmosphereData;
    map.materials = model.materials;
    map.coverPoints.data = UtilsIO::Base64Encode(CoverPointList::Serialize({}));

    const Land land(seed);
    std::vector<float> heights;
    for (int x = 0; x <= size; ++x)
        for (int z = 0; z <= size; ++z)
            heights.push_back(
                land.GetHeight(static_cast<float>(x - size / 2), static_cast<float>(z - size / 2)) /
                fullHeight);
    map.terrain = model.terrain;
    map.terrain.heightmap = HeightmapDataV1(size + 1, heights);
    std::vector<std::string> materials;
    for (const AlphamapLayerDataV1& layer : model.terrain.alphamap.layers)
        materials.push_back(layer.material);
    const int side = model.terrain.alphamap.resolution;
    map.terrain.alphamap = AlphamapDataV1(side, materials, Paint(land, side, model.terrain.alphamap.layers));
    return map;
}

void OpenNewMap()
{
    const std::string file = MapDescriptor::GetFilePathToSave("New Map");
    MapDescriptor::Write(file, MakeNewMap(std::random_device()()));
    SceneConstructor::GotoLoadingScreen(file, MapEditorMode::Edit, false);
}
