#pragma once

#include "engine/scene/Behaviour.h"

class MapEditorTerrain;
class MaterialList;

/// The middle of the editor's scene. What is static outlives it while a map is tested.
class MapEditor : public Behaviour
{
public:
    static void Describe(Class<MapEditor>& type);

    void Awake() override { instance = *this; }

    static bool IsAvailable() { return static_cast<bool>(instance); }

    static inline Ref<MapEditor> instance;
    static inline std::string descriptorFilePath; // empty: the map has no file yet
    static inline bool isTestingMap = false;

    Ref<MaterialList> materialList;
    Ref<MapEditorTerrain> editorTerrain;
    std::string mapDisplayName = "Unnamed Level";
};
