/*
 * Connects the terrain sidebar's controls to the height tool, the paint tool and the ground's
 * layers. The tools hold the truth about what is in hand: a click changes them, and ShowActive
 * then sets the toggles from their state. The layer list is a copy in entries, which Update
 * compares with the ground and rebuilds when they differ, so undo needs no notice of its own. Work
 * that alters the layers or their painting from here calls KeepForUndo first.
 */
#include "editor/terrain/TerrainSidebarUI.h"

#include "editor/MapEditor.h"
#include "editor/materials/MaterialBrowserUI.h"
#include "editor/terrain/RestoreTerrainAlphaAction.h"
#include "editor/terrain/TerrainTools.h"
#include "editor/tools/MeTools.h"
#include "editor/widgets/Inputs.h"
#include "editor/widgets/Lists.h"
#include "editor/windows/MapEditorUI.h"
#include "editor/windows/Messages.h"
#include "engine/scene/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Toggle.h"
#include "maps/construction/PileTexturer.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/ground/MaterialList.h"

#include <algorithm>
#include <array>
#include <utility>

void TerrainSidebarUI::Describe(Class<TerrainSidebarUI>& type)
{
    type.Field("toggleRaise", &TerrainSidebarUI::toggleRaise);
    type.Field("toggleFlatten", &TerrainSidebarUI::toggleFlatten);
    type.Field("toggleSmooth", &TerrainSidebarUI::toggleSmooth);
    type.Field("sliderBrushSize", &TerrainSidebarUI::sliderBrushSize);
    type.Field("sliderBrushIntensity", &TerrainSidebarUI::sliderBrushIntensity);
    type.Field("listViewLayers", &TerrainSidebarUI::listViewLayers);
    type.Field("buttonAddLayer", &TerrainSidebarUI::buttonAddLayer);
    type.Field("buttonRemoveLayer", &TerrainSidebarUI::buttonRemoveLayer);
    type.Field("buttonEditLayerMaterial", &TerrainSidebarUI::buttonEditLayerMaterial);
    type.Field("buttonAutoPaint", &TerrainSidebarUI::buttonAutoPaint);
}

namespace
{
using Operation = TerrainHeightTool::Operation;
// Pairs each toggle with its operation, both for wiring the clicks and for showing which brush is
// in hand.
constexpr std::pair<Ref<Toggle> TerrainSidebarUI::*, Operation> brushes[]{
    {&TerrainSidebarUI::toggleRaise, Operation::Raise},
    {&TerrainSidebarUI::toggleSmooth, Operation::Smooth},
    {&TerrainSidebarUI::toggleFlatten, Operation::Flatten}};

TerrainAlphamap& GetGround()
{
    return MapEditor::instance->editorTerrain->GetAlphamap();
}

const TerrainAlphamap::LayerRef& GetActiveLayer()
{
    return MeTools::instance->terrainAlphaTool->GetActiveLayer();
}

/// Before whatever changes the layers.
void KeepForUndo()
{
    // The action takes its snapshot while it is being constructed, so calling this after the
    // change would record the wrong state.
    MapEditor::instance->AddUndoableAction(std::make_unique<RestoreTerrainAlphaAction>());
}
} // namespace

void TerrainSidebarUI::DoInitialize()
{
    ConnectBrushes();
    ConnectSliders();
    buttonAddLayer->onClick.AddListener(*this, [this] { AddLayer(); });
    buttonRemoveLayer->onClick.AddListener(*this, [this] { RemoveLayer(); });
    buttonEditLayerMaterial->onClick.AddListener(*this, [this] { EditLayerMaterial(); });
    buttonAutoPaint->onClick.AddListener(*this, [this] { RunPileTexturer(); });
}

void TerrainSidebarUI::ConnectBrushes()
{
    // The toggle's new value is ignored, so clicking the brush already in hand does not switch it
    // off: ShowActive turns it on again. The operation is copied into the listener because the
    // loop variable does not outlive its round.
    for (const auto& [toggle, operation] : brushes)
        (this->*toggle)->onValueChanged.AddListener(*this, [this, operation = operation](bool) {
            MeTools::instance->terrainHeightTool->SetOperation(operation);
            MeTools::instance->SetCurrent(MeTools::instance->terrainHeightTool);
            ShowActive();
        });
}

void TerrainSidebarUI::ConnectSliders()
{
    const std::array<Ref<TerrainTool>, 2> tools{MeTools::instance->terrainHeightTool,
                                                MeTools::instance->terrainAlphaTool};
    constexpr float largest = 100, largestWritten = 1000, full = 100;
    sliderBrushSize->SetRange(1, largestWritten, largest);
    sliderBrushSize->SetValue(20);
    // Both tools get each change, so the size stays the same when switching between shaping and
    // painting. The listener is added after SetValue, so the starting 20 is not sent through it.
    sliderBrushSize->onValueChanged.AddListener(*this, [tools](float size) {
        for (const Ref<TerrainTool>& tool : tools)
            tool->SetSize(size);
    });
    sliderBrushIntensity->SetRange(1, full);
    sliderBrushIntensity->SetValue(50);
    sliderBrushIntensity->onValueChanged.AddListener(*this, [tools](float intensity) {
        // The slider counts in percent, the tools in fractions: 50 becomes 0.5, and the lowest
        // setting of 1 becomes 0.01.
        for (const Ref<TerrainTool>& tool : tools)
            tool->SetIntensity(intensity / full);
    });
}

void TerrainSidebarUI::Update()
{
    // The layers are compared in order and in number, so one added, removed or moved leads to a
    // rebuild. A new name or texture on the same layer goes unnoticed here, which is why
    // EditLayerMaterial calls ShowLayers itself.
    if (!std::ranges::equal(entries, GetGround().GetLayers(), {}, &Entry::layer))
        BuildLayerList();
}

void TerrainSidebarUI::BuildLayerList()
{
    listViewLayers->Clear();
    entries.clear();
    for (const TerrainAlphamap::LayerRef& layer : GetGround().GetLayers())
    {
        Toggle& item = listViewLayers->Add(layer->GetName());
        // The listener is tied to the list item rather than to the sidebar, as the items are
        // replaced with each rebuild. It holds the layer itself, not an index that could shift.
        item.onValueChanged.AddListener(item, [this, layer](bool) { SelectLayer(layer); });
        entries.push_back({layer, item});
    }
    ShowLayers();
    const auto active = std::ranges::find(entries, GetActiveLayer(), &Entry::layer);
    // The active layer may be missing from the ground, for example after its removal; then the
    // list is not scrolled.
    if (active != entries.end())
        listViewLayers->ScrollTo(*active->item);
}

void TerrainSidebarUI::ShowLayers() const
{
    for (const Entry& entry : entries)
    {
        const GameObject& item = entry.item->GetGameObject();
        SetObjectText(item, entry.layer->GetName());
        item.FindInChildren<RawImage>(true)->texture = entry.layer->material->GetAlbedoTexture();
    }
    ShowActive();
}

void TerrainSidebarUI::SelectLayer(const TerrainAlphamap::LayerRef& layer)
{
    const Ref<TerrainAlphaTool> paint = MeTools::instance->terrainAlphaTool;
    paint->SetActiveLayer(layer);
    MeTools::instance->SetCurrent(paint);
    ShowActive();
}

void TerrainSidebarUI::ShowActive() const
{
    const MeTools& tools = *MeTools::instance;
    const bool paints = tools.GetCurrent() == tools.terrainAlphaTool;
    // Setting the toggles without notice keeps their listeners from running, which would select a
    // tool and come back here. When the paint tool is current, just the active layer's toggle is
    // lit and the brushes go dark; otherwise it is the other way round.
    for (const Entry& entry : entries)
        entry.item->SetOnWithoutNotify(paints && entry.layer == GetActiveLayer());
    for (const auto& [toggle, operation] : brushes)
        (this->*toggle)->SetOnWithoutNotify(!paints && tools.terrainHeightTool->GetOperation() == operation);
}

void TerrainSidebarUI::AddLayer()
{
    MessageUI::ShowPrompt("Enter a new material name", "Add layer", "New layer",
                          [this](const MessageUI& window) {
                              if (window.GetDialogResult() == MessageUI::DialogResult::Ok)
                                  CreateLayer(window.GetInputText());
                          });
}

/// It gets its textures at once.
void TerrainSidebarUI::CreateLayer(const std::string& name)
{
    MapEditorMaterial& material = MapEditor::instance->materialList->CreateDefaultMaterial();
    material.name = name;
    // The snapshot comes before the layer is made, so undo takes the layer away again. The
    // material was created earlier and is not part of it.
    KeepForUndo();
    // Selecting comes before editing because EditLayerMaterial works on the active layer. The new
    // layer has no list item yet; the next Update builds one and lights it.
    SelectLayer(GetGround().CreateLayer(material));
    EditLayerMaterial();
}

void TerrainSidebarUI::RemoveLayer()
{
    constexpr const char* title = "Remove layer";
    const TerrainAlphamap::LayerRef layer = GetActiveLayer(); // another one may be in hand by the answer
    if (GetGround().FindIndex(layer) < 0)
        return;
    if (!MapEditor::instance->editorTerrain->CanRemoveLayer(layer))
        return MessageUI::ShowMessage("This layer cannot be removed.", title);
    MessageUI::ShowQuestion(
        "Are you sure you want to remove this layer?", title, [layer](const MessageUI& window) {
            // The ground is asked again, since the layer may have vanished while the question was
            // open. The snapshot waits for a Yes, so a refusal leaves no undo step behind.
            if (window.GetDialogResult() != MessageUI::DialogResult::Yes || GetGround().FindIndex(layer) < 0)
                return;
            KeepForUndo();
            GetGround().RemoveLayer(layer);
        });
}

void TerrainSidebarUI::EditLayerMaterial()
{
    // A negative index means that the active layer is not part of the ground, and there is nothing
    // to edit.
    if (GetGround().FindIndex(GetActiveLayer()) < 0)
        return;
    MaterialBrowserUI& browser = *MapEditor::instance->editorUI->materialBrowser;
    browser.Open(MaterialBrowserUI::Mode::Browse, GetActiveLayer()->material);
    browser.SetCallback(*this, [this](DialogResult) { ShowLayers(); });
}

/// The shore follows the water.
void TerrainSidebarUI::RunPileTexturer()
{
    const BiomeContainer& land = *MapEditor::instance->editorTerrain->biomeContainer;
    const Ref<PileTexturer> rules = land.GetPileTexturer();
    // Leaving before KeepForUndo avoids an undo step for a ground that did not change.
    if (!rules)
        return;
    KeepForUndo();
    // The sign is turned round: water offset by 3 gives a height offset of -3. It must be set
    // before the rules are applied in the next call.
    rules->heightOffset = -land.GetWaterOffsetFromOriginal();
    GetGround().ApplyPileTexturer(*rules);
}
