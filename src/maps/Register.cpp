/*
 * Makes the components of the map code known to the engine, and tells the content system how to
 * load biomes, ground textures and reliefs. It is a single list without conditions or state of its
 * own; a new component or kind of content of this part of the program is added here.
 */
#include "maps/Register.h"

#include "engine/content/Content.h"
#include "engine/render/Relief.h"
#include "engine/scene/Register.h"
#include "maps/DestroyInGame.h"
#include "maps/EditedMap.h"
#include "maps/MapEditorAssistant.h"
#include "maps/MapEditorGameAssistant.h"
#include "maps/SceneTraveller.h"
#include "maps/construction/Building.h"
#include "maps/construction/PileTexturer.h"
#include "maps/construction/SceneConstructor.h"
#include "maps/construction/SceneConstructorSettings.h"
#include "maps/construction/Stairways.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/GroundTexture.h"
#include "maps/ground/MapEditorMaterial.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/ground/MaterialList.h"
#include "maps/ground/TerrainBiomeData.h"
#include "maps/properties/GoPropertyProvider.h"
#include "maps/properties/MeComponents.h"
#include "maps/properties/PropertyProvider.h"

void RegisterMaps()
{
    Register<TerrainBiomeData>();
    Register<SceneTraveller>();
    Register<BiomeContainer>();
    Register<MapEditorGameAssistant>();
    Register<MapEditorAssistant>();
    Register<MapEditorMaterial>();
    Register<MapEditorTerrain>();
    Register<MaterialList>();
    Register<EditedMap>();
    Register<MeAudioSource>();
    Register<MeLight>();
    Register<MePrimitiveObject>();
    Register<MeoPrefabAssistant>();
    Register<PropertyProvider>();
    Register<GoPropertyProvider>();
    Register<PrefabPropertyProvider>();
    // Each kind comes with a function that turns a file name into a loaded object. The return type
    // is spelled out because a lambda would otherwise deduce a plain value and not a reference.
    Content::AddKind({"biomes", "biomes", ".json",
                      [](const std::string& file) -> Object& { return TerrainBiomeData::Load(file); }});
    Content::AddKind({"textures", "textures", ".json",
                      [](const std::string& file) -> Object& { return GroundTexture::Load(file); }});
    Content::AddKind({"reliefs", "reliefs", ".json",
                      [](const std::string& file) -> Object& { return Relief::Load(file); }});
    Register<ProceduralObject>();
    Register<Building>();
    Register<PileTexturer>();
    // Asks for the last turn, where the other components here go without a stated one.
    Register<SceneConstructor>(Turn::Last);
    Register<SceneConstructorSettings>();
    Register<Stairways>();
    Register<DestroyInGame>();
}
