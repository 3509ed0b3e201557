/*
 * Paints ground from a colour, a patch colour and a strength of grain read from JSON, and tells
 * terrain how a texture looks. Load fills layer and sets the size, and Paint mixes the layer with
 * the engine's grain into RGBA pixels. GetLayer hands out that same layer, or averages the pixels
 * of other pictures.
 */
#include "maps/ground/GroundTexture.h"

#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/files/Json.h"
#include "engine/math/Maths.h"
#include "engine/render/Grain.h"
#include "engine/scene/Class.h"

GroundTexture& GroundTexture::Load(const std::string& file)
try
{
    GroundTexture& texture = *new GroundTexture;
    TypeFor(TypeTag<TerrainLayer>()).Read(&texture.layer, {ParseJson(Content::Read(file))});
    texture.width = texture.height = grain::side;
    return texture;
}
catch (ContentError& error)
{
    throw error.InFile(file);
}

void GroundTexture::Paint()
{
    pixels.reserve(static_cast<std::size_t>(width) * height * 4);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
        {
            const unsigned char* const noise = grain::GetPixels() + (y * width + x) * 4;
            const bool isPatch = layer.patches.a > 0 && noise[0] > 127;
            const Color& tone = isPatch ? layer.patches : layer.color;
            // Noise sways the brightness by half the grain either way: with 0.2 a byte of 255
            // gives 1.1, and a channel of 0.5 ends as 140.
            const float bright = 1 + layer.grain * (static_cast<float>(noise[2]) / 255 - 0.5f);
            for (const float channel : {tone.r, tone.g, tone.b})
                pixels.push_back(static_cast<unsigned char>(Clamp01(channel * bright) * 255));
            pixels.push_back(255);
        }
}

TerrainLayer GroundTexture::GetLayer(const Ref<Texture>& texture)
{
    if (const auto* const ground = dynamic_cast<const GroundTexture*>(texture.Find()))
        return ground->layer;
    TerrainLayer layer;
    if (!texture || texture->pixels.empty())
        return layer;
    double sums[3] = {};
    for (std::size_t i = 0; i < texture->pixels.size(); ++i)
        if (i % 4 < 3)
            sums[i % 4] += texture->pixels[i];
    // Sums of bytes over 255 times the pixels give 0 to 1: one red of 255 and one of 0 make 0.5.
    const double full = 255.0 * texture->width * texture->height;
    layer.color = {static_cast<float>(sums[0] / full), static_cast<float>(sums[1] / full),
                   static_cast<float>(sums[2] / full), 1};
    return layer;
}
