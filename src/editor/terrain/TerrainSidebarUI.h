#pragma once

#include "editor/windows/SidebarBase.h"
#include "maps/ground/TerrainAlphamap.h"

#include <vector>

class ListViewToggle;
class SliderWithInput;
class Toggle;

/// The brushes for the land, and the materials to paint it with.
class TerrainSidebarUI : public SidebarBase
{
public:
    static void Describe(Class<TerrainSidebarUI>& type);

    Ref<Toggle> toggleRaise, toggleFlatten, toggleSmooth;
    Ref<SliderWithInput> sliderBrushSize, sliderBrushIntensity;
    Ref<ListViewToggle> listViewLayers;

protected:
    void DoInitialize() override;
    void OnShow() override;

private:
    void PaintWith(const TerrainAlphamap::LayerRef& layer, Toggle& item);

    std::vector<Ref<Toggle>> layers;
};
