#pragma once

#include "engine/scene/Ref.h"

#include <vector>

class Terrain;

/// The editor's copy of a terrain's heights, as shares of its full height; [x][z], one column after the
/// other. What is written here goes on to the terrain, which keeps them between 0 and 1.
class TerrainHeightmap
{
public:
    explicit TerrainHeightmap(const Ref<Terrain>& terrain);

    std::vector<float> GetHeights(int xBase, int yBase, int width, int height) const;
    void SetHeights(int xBase, int yBase, int width, int height, const std::vector<float>& heights);
    void ReadFromTerrain(int xBase, int yBase, int width, int height);
    void WriteToTerrain(int xBase, int yBase, int width, int height);
    float FindMaximumValue() const; // never below 0

    int width = 0, height = 0;
    double resolution = 0; // samples per metre
    std::vector<float> heightmap;
    Ref<Terrain> terrain;

private:
    void Check(int xBase, int yBase, int width, int height) const;
};
