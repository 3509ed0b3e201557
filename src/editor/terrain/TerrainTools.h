#pragma once

#include "editor/terrain/TerrainTool.h"
#include "engine/render/Terrain.h"
#include "maps/ground/TerrainRegion.h"

#include <optional>

/// Shapes the land.
class TerrainHeightTool : public TerrainTool
{
public:
    enum class Operation
    {
        Raise, // lowers with the modifier
        Smooth,
        Flatten // to the height that was picked with the modifier, or else to where the stroke began
    };
    void SetOperation(Operation value) { operation = value; }
    Operation GetOperation() const { return operation; }

protected:
    StrokeAction::Grid GetGrid() const override;
    void Apply(const Vector3& middle) override;

private:
    float Modify(const HeightmapRegion& region, float height, int x, int y) const;
    void Smooth(HeightmapRegion& region) const;

    Operation operation = Operation::Raise;
    std::optional<float> sampledHeight; // shares of the full height
    float flattenHeight = 0;
};

/// Covers the land with one of its materials.
class TerrainAlphaTool : public TerrainTool
{
public:
    void SetActiveLayer(const TerrainAlphamap::LayerRef& layer) { activeLayer = layer; }
    const TerrainAlphamap::LayerRef& GetActiveLayer() const { return activeLayer; }

protected:
    void OnInitialize() override;
    StrokeAction::Grid GetGrid() const override;
    void Apply(const Vector3& middle) override;

private:
    TerrainAlphamap::LayerRef activeLayer;
};
