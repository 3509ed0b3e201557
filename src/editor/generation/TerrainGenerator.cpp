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
    type.Field("level", &TerrainGenerator::level);
}

namespace
{
class Land
{
public:
    Land(unsigned seed, float hills, float size, float sea)
        : random(seed), shift{Pick(), Pick()}, hills(hills), size(size), sea(sea)
    {
    }

    float GetHeight(float x, float z) const
    {
        const float bays = 0.4f * (Sample(x, z, size * 0.2f) - 0.5f) + 0.12f * (Sample(x, z, 45) - 0.5f),
                    shore = std::clamp((0.74f - std::hypot(x, z) / (size / 2) + bays) * 4, -1.0f, 1.0f);
        if (shore < 0)
            return sea + shore * std::min(sea, 15.0f);
        const float height = Sample(x, z, 150) * 0.65f + Sample(x, z, 60) * 0.25f + Sample(x, z, 22) * 0.1f;
        return sea + shore * (5 + hills * std::max(height - 0.35f, 0.0f) * height);
    }

private:
    float Pick() { return std::uniform_real_distribution(0.0f, 1000.0f)(random); }
    float Sample(float x, float z, float cell) const
    {
        return Noise(x / cell + shift[0], z / cell + shift[1]);
    }

    std::mt19937 random;
    float shift[2];
    float hills, size, sea; // metres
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

    const Land land(seed, hills, terrain.size, sea);
    const int side = terrain.GetSide();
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
    GetComponent<TerrainCollider>().Refresh();
}
