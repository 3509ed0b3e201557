/*
 * Computes a height for each point of the terrain from layered noise and writes them in bands of
 * rows, yielding the finished share after each. Land holds the formula: a shore value decides
 * between water and land, and hills are added on top of it. The seed only shifts the place where
 * the noise is read, so the same seed and settings give the same land.
 */
#include "editor/generation/TerrainGenerator.h"

#include "engine/math/Maths.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/scene/Class.h"
#include "maps/ground/GroundTexture.h"

#include <algorithm>
#include <cmath>
#include <random>

void TerrainGenerator::Describe(Class<TerrainGenerator>& type)
{
    type.Field("ground", &TerrainGenerator::ground);
    type.Field("hills", &TerrainGenerator::hills);
    type.Field("isIsland", &TerrainGenerator::isIsland);
    type.Field("rim", &TerrainGenerator::rim);
    type.Field("level", &TerrainGenerator::level);
}

namespace
{
class Land
{
public:
    // Shift is filled by Pick, which needs random, so random must stay declared before it. Hills
    // of 110 metres on 2048 become 55 on 512.
    Land(unsigned seed, const TerrainGenerator& wishes, float size, float sea)
        : random(seed), shift{Pick(), Pick()}, wishes(wishes), size(size), sea(sea),
          hills(wishes.hills * std::sqrt(size / 2048)) // small land is less steep so
    {
    }

    float GetHeight(float x, float z) const
    {
        const float shore = std::clamp(wishes.isIsland ? GetCoast(x, z) : GetBank(x, z), -1.0f, 1.0f);
        // The bed sinks at most 15 metres and not below 0: with the sea at 10 the deepest point is
        // 0, at 40 it is 25.
        if (shore < 0)
            return sea + shore * std::min(sea, 15.0f);
        const float height = Sample(x, z, 150) * 0.65f + Sample(x, z, 60) * 0.25f + Sample(x, z, 22) * 0.1f;
        // Shore is 0 at the waterline, so land and bed meet without a step. With shore 1, height
        // 0.6 and hills 110 this gives 5 + 110 * 0.25 * 0.6 = 21.5 metres.
        const float above = shore * (5 + hills * std::max(height - 0.35f, 0.0f) * height);
        return sea + (wishes.isIsland ? above : std::lerp(above, wishes.rim, GetBorder(x, z)));
    }

private:
    float Pick() { return std::uniform_real_distribution(0.0f, 1000.0f)(random); }
    float Sample(float x, float z, float cell) const
    {
        return Noise(x / cell + shift[0], z / cell + shift[1]);
    }

    // Below 0 is water.
    float GetCoast(float x, float z) const
    {
        const float bays = 0.4f * (Sample(x, z, size * 0.2f) - 0.5f) + 0.12f * (Sample(x, z, 45) - 0.5f);
        // Without bays the coast lies at 0.74 of half the size, and full height is reached inwards
        // of 0.49.
        return (0.74f - std::hypot(x, z) / (size / 2) + bays) * 4;
    }
    float GetBank(float x, float z) const { return (Sample(x, z, 110) - 0.3f) * 9 + GetBorder(x, z) * 8; }

    /// From 0 within the land to 1 at its end.
    float GetBorder(float x, float z) const
    {
        const float away = std::max(std::abs(x), std::abs(z)) / (size / 2);
        return SmoothStep(0, 1, (away - 0.72f) * 4);
    }

    std::mt19937 random;
    float shift[2];
    const TerrainGenerator& wishes;
    float size, sea, hills; // metres
};
} // namespace

Sequence<float> TerrainGenerator::GenerateAsync(unsigned seed, float sea) const
{
    constexpr int rowsAtOnce = 64;
    Terrain& terrain = GetComponent<Terrain>();
    std::vector<TerrainLayer> layers;
    for (const Ref<Texture>& texture : ground)
        layers.emplace_back(GroundTexture::GetLayer(texture)).texture = texture;
    terrain.isFullyPainted = true;
    terrain.SetLayers(layers);

    const Land land(seed, *this, terrain.size, sea);
    const int side = terrain.GetSide();
    // There is one gap fewer than points, so the last point lies exactly on the far edge.
    const float cell = terrain.size / static_cast<float>(side - 1);
    std::vector<float> heights;
    for (int first = 0; first < side; first += rowsAtOnce)
    {
        const int rows = std::min(rowsAtOnce, side - first);
        heights.clear();
        for (int z = first; z < first + rows; ++z)
            for (int x = 0; x < side; ++x)
                heights.push_back(land.GetHeight(static_cast<float>(x) * cell - terrain.size / 2,
                                                 static_cast<float>(z) * cell - terrain.size / 2));
        terrain.SetHeights({0, first, side, rows}, heights.data());
        co_yield static_cast<float>(first + rows) / static_cast<float>(side);
    }
    // Reached only when the caller has run the sequence to its end.
    GetComponent<TerrainCollider>().Refresh();
}
