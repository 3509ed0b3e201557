#pragma once

#include "editor/terrain/TerrainTool.h"
#include "engine/render/Terrain.h"
#include "maps/ground/TerrainRegion.h"

#include <memory>

class UndoableAction;

/// Shapes the land.
class TerrainHeightTool : public TerrainTool
{
public:
    enum class Operation
    {
        Raise, // lowers with the modifier
        Smooth,
        Flatten // to where the stroke began
    };
    void SetOperation(Operation value) { operation = value; }

protected:
    void BeginStroke() override;
    void Apply(const Vector3& middle) override;
    void EndStroke() override;

private:
    float Modify(const HeighmapRegion& region, float height, int x, int y) const;

    Operation operation = Operation::Raise;
    std::vector<float> before;
    std::optional<float> flattenHeight; // a share of the full height
};

/// Covers the land with one of its materials.
class TerrainAlphaTool : public TerrainTool
{
public:
    void SetActiveLayer(const TerrainAlphamap::LayerRef& layer) { activeLayer = layer; }

protected:
    void BeginStroke() override;
    void Apply(const Vector3& middle) override;
    void EndStroke() override;

private:
    TerrainAlphamap::LayerRef activeLayer;
    std::optional<TerrainAlphamap::State> before;
};
