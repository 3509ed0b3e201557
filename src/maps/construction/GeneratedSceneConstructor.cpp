/*
 * Replaces the editor's land with a freshly generated biome, then brings the material list and the
 * minimap into line with it. The start puts the biome container and the lateAwake object to sleep,
 * one single step does the whole exchange, and the end wakes both.
 */
#include "maps/construction/GeneratedSceneConstructor.h"

#include "engine/render/Terrain.h"
#include "engine/scene/World.h"
#include "maps/EditedMap.h"
#include "maps/MapEditorAssistant.h"
#include "maps/construction/MinimapCameraExtensions.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/ground/MaterialList.h"
#include "ui/map/MinimapCamera.h"

void GeneratedSceneConstructor::SetAwake(bool value) const
{
    biomeContainer->GetGameObject().SetActive(value);
    MapEditorAssistant::instance->lateAwake->SetActive(value);
}

Sequence<SceneConstructionProgress> GeneratedSceneConstructor::ConstructSceneAsync()
{
    // The land comes from no file, so the path of a map edited before must not linger.
    EditedMap::descriptorFilePath.clear();
    const MapEditorAssistant& assistant = *MapEditorAssistant::instance;
    MapEditorTerrain& ground = *assistant.editor->editorTerrain;
    // The old container has to go before the next line overwrites the reference to it.
    DestroyNow(ground.biomeContainer->GetGameObject());
    ground.biomeContainer = biomeContainer;
    ground.biomeAsset = biomeAsset;
    TerrainAlphamap& weights = ground.GetAlphamap();
    weights.InitializeFromTerrain();
    for (const TerrainAlphamap::LayerRef& layer : weights.GetLayers())
        assistant.editor->materialList->Add(*layer->material);
    MinimapCameraExtensions::ResizeToIncludeAllTerrain(*assistant.minimapCamera, *ground.GetTerrain());
    co_yield SceneConstructionProgress("Done", 1);
}
