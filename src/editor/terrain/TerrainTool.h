#pragma once

#include "editor/terrain/StrokeAction.h"
#include "editor/tools/AbstractTool.h"

#include <memory>

class LineRenderer;

/// A round brush that works on the ground as long as the button is held. Each stroke is one step to take
/// back.
class TerrainTool : public AbstractTool, public IShowTerrainSidebar
{
public:
    bool IsSelectionChangeAllowed() const override { return false; }
    void Update() override;

    void SetSize(float size) { brushSize = size; }
    void SetIntensity(float intensity);

protected:
    void OnInitialize() override;
    void OnActivate() override;
    void OnDeactivate() override;

    virtual StrokeAction::Grid GetGrid() const = 0;
    virtual void Apply(const Vector3& middle) = 0; // each frame
    void Keep(const TerrainRegion& region);        // before it changes
    bool IsStroking() const { return static_cast<bool>(stroke); }

    float brushSize = 10;        // metres across
    float brushIntensity = 0.5f; // 0 to 1

private:
    void FinishStroke();
    void DrawRing(const Vector3& middle);

    Ref<LineRenderer> ring;
    bool isHeld = false;
    std::unique_ptr<StrokeAction> stroke;
};
