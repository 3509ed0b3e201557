#pragma once

#include "editor/windows/SidebarBase.h"
#include "maps/ground/TerrainAlphamap.h"

#include <vector>

class ListViewToggle;
class SliderWithInput;
class Toggle;

/// The brushes for the land, and the layers to paint it with.
class TerrainSidebarUI : public SidebarBase
{
public:
    static void Describe(Class<TerrainSidebarUI>& type);

    void Update() override; // layers come and go, also with undo

    Ref<Toggle> toggleRaise, toggleFlatten, toggleSmooth;
    Ref<SliderWithInput> sliderBrushSize, sliderBrushIntensity;
    Ref<ListViewToggle> listViewLayers;
    Ref<Button> buttonAddLayer, buttonRemoveLayer, buttonEditLayerMaterial, buttonAutoPaint;

protected:
    void DoInitialize() override;
    void OnShow() override { ShowLayers(); }

private:
    void ConnectBrushes();
    void ConnectSliders();
    void BuildLayerList();
    void ShowLayers() const; // what they are called, and which is in hand
    void SelectLayer(const TerrainAlphamap::LayerRef& layer);
    void ShowActive() const; // whatever is in hand

    void AddLayer();
    void CreateLayer(const std::string& name);
    void RemoveLayer();
    void EditLayerMaterial();
    void RunPileTexturer();

    struct Entry
    {
        TerrainAlphamap::LayerRef layer;
        Ref<Toggle> item;
    };
    std::vector<Entry> entries;
};
