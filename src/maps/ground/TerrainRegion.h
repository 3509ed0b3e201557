#pragma once

#include "engine/math/Vector3.h"
#include "maps/ground/TerrainAlphamap.h"
#include "maps/ground/TerrainHeightmap.h"

#include <functional>

/// A block of one of the terrain's grids, with a copy of its values for a brush to work on.
class TerrainRegion
{
public:
    void ForEach(const std::function<float(float value, int x, int y)>& modifier);
    /// Also tells the mean of so many values each way, of which some are changed already.
    void ForEachWithMean(int count,
                         const std::function<float(float value, float mean, int x, int y)>& modifier);
    float GetValue(int x, int y) const;        // beyond the edge, that of the edge
    float DistanceFalloff(int x, int y) const; // 1 in the middle of the brush, 0 at its rim

    int size = 0; // samples across the whole brush
    int xCenter = 0, yCenter = 0, xBase = 0, yBase = 0, width = 0, height = 0;
    std::vector<float> values; // [x][z]

protected:
    explicit TerrainRegion(int side); // all of a grid
    TerrainRegion(int side, double resolution, const Terrain& terrain, float brushSize,
                  const Vector3& brushPosition);
};

class HeightmapRegion : public TerrainRegion
{
public:
    explicit HeightmapRegion(TerrainHeightmap& heightmap);
    HeightmapRegion(TerrainHeightmap& heightmap, float brushSize, const Vector3& brushPosition);
    void Apply() const;

private:
    TerrainHeightmap* heightmap;
};

class AlphamapRegion : public TerrainRegion
{
public:
    AlphamapRegion(TerrainAlphamap& alphamap, const TerrainAlphamap::LayerRef& layer);
    AlphamapRegion(TerrainAlphamap& alphamap, const TerrainAlphamap::LayerRef& layer, float brushSize,
                   const Vector3& brushPosition);
    void Apply() const;

private:
    TerrainAlphamap* alphamap;
    TerrainAlphamap::LayerRef layer;
};
