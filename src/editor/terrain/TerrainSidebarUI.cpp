#include "editor/terrain/TerrainSidebarUI.h"

#include "editor/MapEditor.h"
#include "editor/terrain/TerrainTools.h"
#include "editor/tools/MeTools.h"
#include "editor/widgets/Inputs.h"
#include "editor/widgets/Lists.h"
#include "engine/scene/Class.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Toggle.h"
#include "maps/ground/MapEditorTerrain.h"

void TerrainSidebarUI::Describe(Class<TerrainSidebarUI>& type)
{
    type.Field("toggleRaise", &TerrainSidebarUI::toggleRaise);
    type.Field("toggleFlatten", &TerrainSidebarUI::toggleFlatten);
    type.Field("toggleSmooth", &TerrainSidebarUI::toggleSmooth);
    type.Field("sliderBrushSize", &TerrainSidebarUI::sliderBrushSize);
    type.Field("sliderBrushIntensity", &TerrainSidebarUI::sliderBrushIntensity);
    type.Field("listViewLayers", &TerrainSidebarUI::listViewLayers);
}

void TerrainSidebarUI::DoInitialize()
{
    const Ref<TerrainHeightTool> heights = MeTools::instance->terrainHeightTool;
    const Ref<TerrainAlphaTool> paint = MeTools::instance->terrainAlphaTool;
    using Operation = TerrainHeightTool::Operation;
    const auto connect = [&](const Ref<Toggle>& toggle, Operation operation) {
        toggle->onValueChanged.AddListener(*this, [this, heights, operation](bool isOn) {
            if (!isOn)
                return;
            for (const Ref<Toggle>& layer : layers)
                layer->SetOnWithoutNotify(false);
            heights->SetOperation(operation);
            MeTools::instance->SetCurrent(heights);
        });
    };
    connect(toggleRaise, Operation::Raise);
    connect(toggleSmooth, Operation::Smooth);
    connect(toggleFlatten, Operation::Flatten);
    toggleRaise->SetOnWithoutNotify(true);

    sliderBrushSize->SetRange(2, 200, 100);
    sliderBrushSize->onValueChanged.AddListener(*this, [heights, paint](float size) {
        heights->SetSize(size);
        paint->SetSize(size);
    });
    sliderBrushSize->SetValue(10);
    sliderBrushIntensity->SetRange(0, 1);
    sliderBrushIntensity->onValueChanged.AddListener(*this, [heights, paint](float intensity) {
        heights->SetIntensity(intensity);
        paint->SetIntensity(intensity);
    });
    sliderBrushIntensity->SetValue(0.5f);
}

void TerrainSidebarUI::OnShow()
{
    if (MeTools::instance->GetCurrent() == MeTools::instance->terrainAlphaTool)
        return; // one of them is on
    listViewLayers->Clear();
    layers.clear();
    for (const TerrainAlphamap::LayerRef& layer :
         MapEditor::instance->editorTerrain->GetAlphamap().GetLayers())
    {
        Toggle& item = listViewLayers->Add(layer->GetName());
        item.GetGameObject().FindInChildren<RawImage>(true)->texture = layer->material->GetAlbedoTexture();
        item.onValueChanged.AddListener(item, [this, &item, layer](bool) { PaintWith(layer, item); });
        layers.emplace_back(item);
    }
}

void TerrainSidebarUI::PaintWith(const TerrainAlphamap::LayerRef& layer, Toggle& item)
{
    for (const Ref<Toggle>& brush : {toggleRaise, toggleSmooth, toggleFlatten})
        brush->SetOnWithoutNotify(false);
    for (const Ref<Toggle>& other : layers)
        other->SetOnWithoutNotify(other.Find() == &item);
    const Ref<TerrainAlphaTool> paint = MeTools::instance->terrainAlphaTool;
    paint->SetActiveLayer(layer);
    MeTools::instance->SetCurrent(paint);
}
