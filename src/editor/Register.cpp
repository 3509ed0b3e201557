#include "editor/Register.h"

#include "editor/BiomeContainer.h"
#include "editor/GoPropertyProvider.h"
#include "editor/GroundTexture.h"
#include "editor/MapEditor.h"
#include "editor/MapEditorAssistant.h"
#include "editor/MapEditorGameAssistant.h"
#include "editor/MapEditorTerrain.h"
#include "editor/MaterialList.h"
#include "editor/MeComponents.h"
#include "editor/TerrainBiomeData.h"
#include "engine/content/Content.h"
#include "engine/scene/Register.h"

void RegisterEditor()
{
    Register<TerrainBiomeData>();
    Register<BiomeContainer>();
    Register<MapEditor>();
    Register<MapEditorAssistant>();
    Register<MapEditorGameAssistant>();
    Register<MapEditorMaterial>();
    Register<MapEditorTerrain>();
    Register<MaterialList>();
    Register<MeAudioSource>();
    Register<MeLight>();
    Register<MePrimitiveObject>();
    Register<MeoPrefabAssistant>();
    Register<PropertyProvider>();
    Register<GoPropertyProvider>();
    Register<PrefabPropertyProvider>();
    Content::AddKind({"biomes", "biomes", ".json",
                      [](const std::string& file) -> Object& { return TerrainBiomeData::Load(file); }});
    Content::AddKind({"textures", "textures", ".json",
                      [](const std::string& file) -> Object& { return GroundTexture::Load(file); }});
}
