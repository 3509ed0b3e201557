#pragma once

#include "engine/math/Curve.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/types/EnumType.h"

class Terrain;

enum class PileTexturerLayerType
{
    Keep,  // as it was painted
    Set,   // the same everywhere
    Slope, // follows from the steepness in degrees
    Height // or from the height in metres
};
void Describe(Enum<PileTexturerLayerType>& type);

/// Paints the ground within its box by rules: each layer covers those below it.
class PileTexturer : public Behaviour
{
public:
    /// One for each layer of the terrain; those beyond keep what they have.
    struct Layer
    {
        static void Describe(Class<Layer>& type);

        PileTexturerLayerType type = PileTexturerLayerType::Keep;
        float inputGain = 1;
        Curve curve = {};
        float outputGain = 1; // of Set it is the weight itself
        float outputNoise = 0, noiseFrequency = 10;
        int noiseSeed = 0;
    };
    /// One for each kind of small things on the terrain.
    struct DetailLayer
    {
        static void Describe(Class<DetailLayer>& type);

        int layerIndex = 0; // whose weight says how dense they are
        Curve densityCurve = {};
        float densityMultiplier = 1;
    };
    static void Describe(Class<PileTexturer>& type);

    void ApplyTexture(); // to all terrains that reach into its box
    void ApplyTexture(const std::vector<Ref<Terrain>>& terrains);
    void ApplyTextureToTerrain(Terrain& terrain);
    void ApplyDetails(Terrain& terrain) const;  // leaves the layers as they are
    static void ClearTexture(Terrain& terrain); // only the first layer is left

    std::vector<Layer> layers;
    std::vector<DetailLayer> detailLayers;
    float heightOffset = 0; // metres
};
