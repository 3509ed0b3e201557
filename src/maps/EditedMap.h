#pragma once

#include "engine/scene/Behaviour.h"

class MapEditorTerrain;
class MaterialList;
struct MapDescriptorDataV1;

/// The map that the editor has open. Levels and menus know the editor as this alone. What is static outlives
/// it while the map is tested.
class EditedMap : public Behaviour
{
public:
    static constexpr const char* UNNAMED = "Unnamed Level";

    using Behaviour::Describe;
    static void Describe(Class<EditedMap>& type);

    void Awake() override { instance = *this; }

    /// All that stands on the map, for its file.
    virtual void WriteObjects(MapDescriptorDataV1&) const {}
    virtual void GenerateNavMesh() {} // at once

    static bool IsAvailable() { return static_cast<bool>(instance); }

    static inline Ref<EditedMap> instance;
    static inline std::string descriptorFilePath; // empty: the map has no file yet
    static inline bool isTestingMap = false;

    Ref<MaterialList> materialList;
    Ref<MapEditorTerrain> editorTerrain;
    std::string mapDisplayName = UNNAMED;
};
