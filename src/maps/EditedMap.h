#pragma once

#include "engine/scene/Behaviour.h"

class MapEditorTerrain;
class MaterialList;

/// The map that the editor has open. Levels and menus know the editor as this alone. What is static outlives
/// it while the map is tested.
class EditedMap : public Behaviour
{
public:
    using Behaviour::Describe;
    static void Describe(Class<EditedMap>& type);

    void Awake() override { instance = *this; }

    static bool IsAvailable() { return static_cast<bool>(instance); }

    static inline Ref<EditedMap> instance;
    static inline std::string descriptorFilePath; // empty: the map has no file yet
    static inline bool isTestingMap = false;

    Ref<MaterialList> materialList;
    Ref<MapEditorTerrain> editorTerrain;
    std::string mapDisplayName = "Unnamed Level";
};
