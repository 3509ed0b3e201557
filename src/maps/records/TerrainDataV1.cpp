/*
 * Packs a terrain's heights and material weights into Base64 text and unpacks them into a terrain
 * again. Records made from a terrain check on construction that the grid has the right number of
 * values. On the way back the resolution is checked before decoding, because the expected count is
 * computed from it, and failures surface as InvalidTerrainData with the cause nested. Loading a
 * whole terrain populates the biome container first, then writes the heights, then the weights.
 */
#include "maps/records/TerrainDataV1.h"

#include "engine/scene/Class.h"
#include "maps/MapDescriptorException.h"
#include "maps/UtilsIO.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/ground/MaterialList.h"

#include <algorithm>
#include <cmath>
#include <cstring>

using InvalidTerrainData = MapDescriptorException::InvalidTerrainData;

namespace
{
// The bound itself is excluded: the finest grid allowed is 9999 a side, or 99,980,001 values.
constexpr int tooFine = 10000;

// The text holds the floats' raw bytes in the machine's own byte order and no length, so Decode
// has to be told how many to expect.
std::string Encode(const std::vector<float>& values)
{
    return UtilsIO::Base64Encode(
        {reinterpret_cast<const char*>(values.data()), values.size() * sizeof(float)});
}

/// The first numbers of a grid that must have a certain count; no more than `kept` are ever held. What is no
/// number becomes 0.
std::vector<float> Decode(const std::string& data, std::size_t count, std::size_t kept)
{
    std::vector<float> values;
    // Both are in bytes. With a count of 9 and 4 kept, 36 bytes must arrive but only 16 are
    // stored.
    const std::size_t wanted = count * sizeof(float), held = std::min(kept, count) * sizeof(float);
    values.reserve(held / sizeof(float));
    std::size_t seen = 0;
    // A part may end in the middle of a float, so bytes are copied and the vector's size is
    // rounded up. With 16 bytes held and parts of 6 and 10, the first makes room for 2 floats, and
    // the second makes it 4 and goes on at byte 6.
    UtilsIO::Base64Decode(data, [&](std::string_view part) {
        const std::size_t end = std::min(seen + part.size(), held);
        if (end > seen)
        {
            values.resize((end + sizeof(float) - 1) / sizeof(float));
            std::memcpy(reinterpret_cast<char*>(values.data()) + seen, part.data(), end - seen);
        }
        // Bytes that are not stored count as well; otherwise data longer than the terrain holds
        // would look too short. Anything after the wanted count is ignored.
        seen += part.size();
        return seen < wanted;
    });
    if (seen < wanted)
        throw std::runtime_error("Unable to read beyond the end of the stream.");
    // This waits until all parts are in, since a float split between two of them has no meaningful
    // value before that.
    std::ranges::replace_if(
        values, [](float value) { return !std::isfinite(value); }, 0.0f);
    return values;
}
} // namespace

HeightmapDataV1::HeightmapDataV1(int resolution, const std::vector<float>& heights) : resolution(resolution)
{
    // Widening before the multiplication keeps the product from overflowing an int. A resolution
    // of 513 needs 263,169 heights.
    if (heights.size() != static_cast<std::size_t>(resolution) * resolution)
        throw MapDescriptorException("Terrain heighmap must be square.");
    data = Encode(heights);
}

void HeightmapDataV1::Describe(Class<HeightmapDataV1>& type)
{
    type.Field("resolution", &HeightmapDataV1::resolution);
    type.Field("data", &HeightmapDataV1::data);
}

void HeightmapDataV1::CopyTo(TerrainHeightmap& heightmap) const
{
    // Comes before the product below, where a negative resolution would turn into a huge count.
    if (resolution <= 0 || resolution >= tooFine)
        throw InvalidTerrainData(
            "Invalid terrain heightmap size: must be larger than zero and less than 10k.");
    std::vector<float> heights;
    try
    {
        // Keeping no more than the terrain has bounds the memory: 4097 a side against a terrain
        // with 263,169 heights stores just those, not 16,785,409.
        heights = Decode(data, static_cast<std::size_t>(resolution) * resolution, heightmap.heightmap.size());
    }
    catch (const std::exception&)
    {
        std::throw_with_nested(InvalidTerrainData(
            "Unable to decode terrain heightmap. Invalid compression or Base64 encoding."));
    }
    // A second try, so that heights which decode well but don't fit get a message of their own.
    try
    {
        heightmap.SetHeights(0, 0, resolution, resolution, heights);
    }
    catch (const std::exception&)
    {
        std::throw_with_nested(InvalidTerrainData("Heightmap size does not match size of terrain."));
    }
}

void AlphamapLayerDataV1::Describe(Class<AlphamapLayerDataV1>& type)
{
    type.Field("material", &AlphamapLayerDataV1::material);
}

AlphamapDataV1::AlphamapDataV1(int resolution, const std::vector<std::string>& materials,
                               const std::vector<float>& weights)
    : resolution(resolution)
{
    // The multiplication starts from a size_t and so is done in that type. Three materials at 512
    // a side need 786,432 weights.
    if (weights.size() != materials.size() * resolution * resolution)
        throw std::invalid_argument("Terrain alphamap must be square.");
    // The order of the layers is the order of the grids in the weights, and nothing else links the
    // two.
    for (const std::string& material : materials)
        layers.push_back({material});
    data = Encode(weights);
}

void AlphamapDataV1::Describe(Class<AlphamapDataV1>& type)
{
    type.Field("resolution", &AlphamapDataV1::resolution);
    type.Field("layers", &AlphamapDataV1::layers);
    type.Field("data", &AlphamapDataV1::data);
}

void AlphamapDataV1::CopyTo(TerrainAlphamap& alphamap, const MaterialList& materials) const
{
    // The resolution and the limits on layers are checked before any material is created or the
    // terrain's layers are replaced.
    if (alphamap.width != resolution)
        throw InvalidTerrainData("Invalid terrain alphamap resolution: must be equal to " +
                                 std::to_string(resolution) + ". Scene not configured correctly.");
    // The second limit is 134,217,728 weights, half a GiB of floats. 64 layers at 1024 a side make
    // 67,108,864 and pass; at 2048 they make 268,435,456 and are refused.
    constexpr std::size_t mostLayers = 64, mostWeights = 1 << 27;
    if (layers.size() > mostLayers || layers.size() * resolution * resolution > mostWeights)
        throw InvalidTerrainData("The terrain has too many layers: " + std::to_string(layers.size()) + ".");
    std::vector<Ref<MapEditorMaterial>> used;
    for (const AlphamapLayerDataV1& layer : layers)
        used.push_back(materials.FindOrCreate(layer.material));
    // The layers come first, because decoding keeps at most as many weights as the alphamap has
    // samples.
    alphamap.CreateEmptyLayers(used);
    DecodeAlphamap(alphamap);
}

void AlphamapDataV1::DecodeAlphamap(TerrainAlphamap& alphamap) const
{
    // Checked here as well, since this method can be called without CopyTo.
    if (resolution <= 0 || resolution >= tooFine)
        throw InvalidTerrainData(
            "Invalid terrain alphamap size: must be larger than zero and less than 10k.");
    try
    {
        const std::size_t count = layers.size() * resolution * resolution;
        const std::vector<float> weights = Decode(data, count, alphamap.samples.size());
        try
        {
            alphamap.SetAlpha(0, 0, resolution, resolution, weights);
        }
        catch (const std::exception&)
        {
            std::throw_with_nested(InvalidTerrainData("Alphamap size does not match size of terrain."));
        }
    }
    catch (const std::exception&)
    {
        std::throw_with_nested(InvalidTerrainData("Unable to decode terrain alphamap."));
    }
}

void TerrainDataV1::Describe(Class<TerrainDataV1>& type)
{
    type.Field("size", &TerrainDataV1::size);
    type.Field("waterLevel", &TerrainDataV1::waterLevel);
    type.Field("biome", &TerrainDataV1::biome);
    type.Field("heightmap", &TerrainDataV1::heightmap);
    type.Field("alphamap", &TerrainDataV1::alphamap);
}

TerrainDataV1 TerrainDataV1::From(MapEditorTerrain& terrain)
{
    const TerrainHeightmap& heights = terrain.GetHeightmap();
    const TerrainAlphamap& weights = terrain.GetAlphamap();
    std::vector<std::string> materials;
    // The guids are gathered in layer order, which must match the order of the grids in the
    // samples.
    for (const TerrainAlphamap::LayerRef& layer : weights.GetLayers())
        materials.push_back(layer->material->guid);
    return {terrain.GetTerrainSize(),
            terrain.GetWaterLevel(),
            {terrain.biomeAsset.id.guid},
            HeightmapDataV1(heights.width, heights.heightmap),
            AlphamapDataV1(weights.width, materials, weights.samples)};
}

BiomeTerrainSettings TerrainDataV1::GetBiomeTerrainSettings() const
{
    return {size, heightmap.resolution, alphamap.resolution, false};
}

void TerrainDataV1::CopyTo(BiomeContainer& container, const MaterialList& materials) const
{
    // The heightmap and alphamap below are built from the container's terrain, so it has to be
    // populated before either.
    container.Populate(AssetTable::GetBiome({biome.guid}), GetBiomeTerrainSettings());
    TerrainHeightmap heights(container.GetTerrain());
    heightmap.CopyTo(heights);
    TerrainAlphamap weights(container.GetTerrain());
    alphamap.CopyTo(weights, materials);
}

void TerrainDataV1::CopyTo(MapEditorTerrain& terrain, const MaterialList& materials) const
{
    // The biome is also kept on the editor's terrain, where From reads its guid when the map is
    // saved again.
    terrain.biomeAsset = AssetTable::GetBiome({biome.guid});
    terrain.biomeContainer->Populate(terrain.biomeAsset, GetBiomeTerrainSettings());
    heightmap.CopyTo(terrain.GetHeightmap());
    alphamap.CopyTo(terrain.GetAlphamap(), materials);
}
