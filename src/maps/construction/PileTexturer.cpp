/*
 * Paints the layer weights and detail densities of terrains inside the box that the object's
 * position and scale span. ApplyTexture picks the terrains that the box touches. For each,
 * ApplyTextureToTerrain reads the weights of a Region, lets one Rule per layer rewrite them place
 * by place, evens out their sum and writes them back; ApplyDetails then derives densities from the
 * stored weights. Rule and Region both speak of places as shares from 0 to 1 of the terrain's
 * side, with the terrain's own position at 0.5.
 */
#include "maps/construction/PileTexturer.h"

#include "engine/math/Bounds.h"
#include "engine/math/Maths.h"
#include "engine/math/Vector2.h"
#include "engine/render/Grain.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <random>

void Describe(Enum<PileTexturerLayerType>& type)
{
    using enum PileTexturerLayerType;
    type.Value("Keep", Keep).Value("Set", Set).Value("Slope", Slope).Value("Height", Height);
}

void PileTexturer::Layer::Describe(Class<Layer>& type)
{
    type.Field("type", &Layer::type);
    type.Field("inputGain", &Layer::inputGain);
    type.Field("curve", &Layer::curve);
    type.Field("outputGain", &Layer::outputGain);
    type.Field("outputNoise", &Layer::outputNoise);
    type.Field("noiseFrequency", &Layer::noiseFrequency);
    type.Field("noiseSeed", &Layer::noiseSeed);
}

void PileTexturer::DetailLayer::Describe(Class<DetailLayer>& type)
{
    type.Field("layerIndex", &DetailLayer::layerIndex);
    type.Field("densityCurve", &DetailLayer::densityCurve);
    type.Field("densityMultiplier", &DetailLayer::densityMultiplier);
}

void PileTexturer::Describe(Class<PileTexturer>& type)
{
    type.Field("layers", &PileTexturer::layers);
    type.Field("detailLayers", &PileTexturer::detailLayers);
    type.Field("heightOffset", &PileTexturer::heightOffset);
}

void PileTexturer::ApplyTexture()
{
    ApplyTexture(World::FindAll<Terrain>());
}

void PileTexturer::ApplyTexture(const std::vector<Ref<Terrain>>& terrains)
{
    // Bounds takes a middle and half sizes, so the local scale is the full size of the box.
    // Rotation plays no part.
    const Bounds box{GetTransform().GetPosition(), GetTransform().GetLocalScale() / 2};
    for (const Ref<Terrain>& terrain : terrains)
    {
        const float half = terrain->size / 2, halfHeight = terrain->heightRange / 2;
        // A terrain's position is the middle of its base, so its box is centred half the height
        // range above that.
        const Vector3 middle = terrain->GetTransform().GetPosition() + Vector3::up * halfHeight;
        if (box.Overlaps({middle, {half, halfHeight, half}}))
            ApplyTextureToTerrain(*terrain);
    }
}

namespace
{
/// What one rule says about places, given as shares of the terrain.
class Rule
{
public:
    Rule(const PileTexturer::Layer& layer, const Terrain& terrain, float heightOffset)
        : layer(layer), terrain(terrain), corner(terrain.GetTransform().GetPosition()),
          heightOffset(heightOffset)
    {
        // From here on places are measured from the corner with the lowest x and z; y stays at the
        // base, from which heights count.
        corner -= Vector3{terrain.size / 2, 0, terrain.size / 2};
        // The seed alone decides the offset into the noise, so painting again with the same seed
        // gives the same pattern.
        std::mt19937 random(static_cast<unsigned>(layer.noiseSeed));
        std::uniform_real_distribution<float> anywhere(-1000, 1000);
        offset.x = anywhere(random);
        offset.y = anywhere(random);
    }

    float GetWeight(float old, const Vector2& place) const
    {
        const float x = corner.x + place.x * terrain.size, z = corner.z + place.y * terrain.size;
        // Noise multiplies what the rule gives, so it changes a Keep layer too. The product is
        // clamped to between 0 and 1.
        return Clamp01(GetPlainWeight(old, x, z) * GetNoise(place));
    }

private:
    float GetPlainWeight(float old, float x, float z) const
    {
        switch (layer.type)
        {
        case PileTexturerLayerType::Set:
            return layer.outputGain;
        case PileTexturerLayerType::Slope:
            return layer.curve.Evaluate(layer.inputGain * terrain.GetSteepness(x, z)) * layer.outputGain;
        case PileTexturerLayerType::Height:
            // The offset is added after the gain and so shifts the input of the curve: height 30,
            // gain 0.1 and offset 2 read the curve at 5.
            return layer.curve.Evaluate(layer.inputGain * (terrain.GetHeight(x, z) - corner.y) +
                                        heightOffset) *
                   layer.outputGain;
        case PileTexturerLayerType::Keep:
            break;
        }
        return old;
    }

    float GetNoise(const Vector2& place) const
    {
        if (layer.outputNoise == 0)
            return 1;
        const float noise = grain::Noise(place.x * layer.noiseFrequency + offset.x,
                                         place.y * layer.noiseFrequency + offset.y);
        // Noise of 0.5 leaves the weight as it is; outputNoise 0.4 and noise 0.75 give a factor of
        // 2 * 0.4 * 0.25 + 1 = 1.2.
        return 2 * layer.outputNoise * (noise - 0.5f) + 1;
    }

    const PileTexturer::Layer& layer;
    const Terrain& terrain;
    Vector3 corner;
    Vector2 offset;
    float heightOffset;
};

/// The part of a terrain's weights, or of its details, that lies within a box.
struct Region
{
    Region(const Terrain& terrain, const Transform& box, int cells)
    {
        const Vector3 middle = terrain.GetTransform().GetPosition(), center = box.GetPosition(),
                      size = box.GetLocalScale();
        // On a terrain 200 wide, a place 50 beyond the middle has share 0.75. Clamping cuts off
        // what the box has outside the terrain.
        const auto share = [&](float place) { return Clamp01(place / terrain.size + 0.5f); };
        low = {share(center.x - size.x / 2 - middle.x), share(center.z - size.z / 2 - middle.z)};
        const Vector2 high{share(center.x + size.x / 2 - middle.x), share(center.z + size.z / 2 - middle.z)};
        const auto side = static_cast<float>(cells);
        block = {RoundToInt(low.x * side), RoundToInt(low.y * side), RoundToInt((high.x - low.x) * side),
                 RoundToInt((high.y - low.y) * side)};
        // Start and width are rounded separately, and two halves can both go up: of 11 cells, 3.5
        // and 7.5 become 4 and 8, one more than there are.
        block.width = std::min(block.width, cells - block.x);
        block.depth = std::min(block.depth, cells - block.z);
        step = {(high.x - low.x) / static_cast<float>(block.width),
                (high.y - low.y) / static_cast<float>(block.depth)};
    }

    Terrain::Block block;
    Vector2 low, step; // shares of the terrain
};
} // namespace

void PileTexturer::ApplyTextureToTerrain(Terrain& terrain)
{
    const Region region(terrain, GetTransform(), terrain.GetWeightSide());
    const std::size_t count = terrain.layers.size(),
                      area = static_cast<std::size_t>(region.block.width) * region.block.depth;
    std::vector<Rule> rules;
    // Rules beyond the terrain's layers are ignored. A Rule refers to its Layer, so the list must
    // not change while the rules live.
    for (std::size_t i = 0; i < std::min(count, layers.size()); ++i)
        rules.emplace_back(layers[i], terrain, heightOffset);

    std::vector<float> weights(count * area); // one layer after the other
    for (std::size_t i = 0; i < count; ++i)
        terrain.GetWeights(static_cast<int>(i), region.block, weights.data() + i * area);
    for (std::size_t place = 0; place < area; ++place)
    {
        const auto at = [&](std::size_t layer) -> float& { return weights[layer * area + place]; };
        // Places run along x first, then row by row along z, as the index into a layer's weights
        // does.
        const Vector2 where{region.low.x + region.step.x * static_cast<float>(place % region.block.width),
                            region.low.y + region.step.y * static_cast<float>(place / region.block.width)};
        float sum = 0;
        for (std::size_t layer = 0; layer < count; ++layer)
        {
            at(layer) = layer < rules.size() ? rules[layer].GetWeight(at(layer), where) : Clamp01(at(layer));
            // What a layer gains is taken from each one below, so the order of layers matters.
            // Rules that give 1, 0.3 and 0.5 leave 1, then 0.7 and 0.3, then 0.2, 0 and 0.5.
            for (std::size_t below = 0; below < layer; ++below)
                at(below) = Clamp01(at(below) - at(layer));
        }
        for (std::size_t layer = 0; layer < count; ++layer)
            sum += at(layer);
        // The weights are scaled to a sum of 1: 0.2, 0 and 0.5 become about 0.29, 0 and 0.71. The
        // lower limit avoids dividing by zero where no layer has any weight.
        for (std::size_t layer = 0; layer < count; ++layer)
            at(layer) /= std::max(sum, 0.01f);
    }
    for (std::size_t i = 0; i < count; ++i)
        terrain.SetWeights(static_cast<int>(i), region.block, weights.data() + i * area);
    // This has to follow SetWeights, because the densities are worked out from weights read back
    // from the terrain.
    ApplyDetails(terrain);
}

void PileTexturer::ApplyDetails(Terrain& terrain) const
{
    // Weights and details have grids of their own, so the same box is turned into cells once for
    // each.
    const Terrain::Block from = Region(terrain, GetTransform(), terrain.GetWeightSide()).block,
                         to = Region(terrain, GetTransform(), terrain.GetDetailSide()).block;
    std::vector<float> weights(static_cast<std::size_t>(from.width) * from.depth);
    std::vector<int> densities(static_cast<std::size_t>(to.width) * to.depth);
    for (std::size_t i = 0; i < terrain.details.size(); ++i)
    {
        // There must be a rule for each kind of detail on the terrain, or at() throws; rules
        // beyond that are not used.
        const DetailLayer& rule = detailLayers.at(i);
        terrain.GetWeights(rule.layerIndex, from, weights.data());
        for (std::size_t cell = 0; cell < densities.size(); ++cell)
        {
            // Each detail cell takes the weight cell at the same share of the region. With 8
            // detail columns over 4 weight columns, column 5 reads 5 * 4 / 8 = 2; multiplying
            // first keeps the whole-number division from losing it.
            const std::size_t row = cell / to.width * from.depth / to.depth,
                              column = cell % to.width * from.width / to.width;
            const float weight = weights[row * from.width + column];
            densities[cell] = RoundToInt(rule.densityCurve.Evaluate(weight) * rule.densityMultiplier);
        }
        terrain.SetDetails(static_cast<int>(i), to, densities.data());
    }
}

void PileTexturer::ClearTexture(Terrain& terrain)
{
    const int side = terrain.GetWeightSide();
    // The first layer gets full weight everywhere and the others none, which keeps the sum at 1.
    // Details are not touched.
    for (int layer = 0; layer < static_cast<int>(terrain.layers.size()); ++layer)
        terrain.SetWeights(layer, {0, 0, side, side},
                           std::vector(static_cast<std::size_t>(side) * side, layer == 0 ? 1.0f : 0).data());
}
