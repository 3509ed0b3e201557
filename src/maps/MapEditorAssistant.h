#pragma once

#include "engine/scene/Component.h"

class EditedMap;
class MinimapCamera;

/// The fixed pieces of the editor's scene.
class MapEditorAssistant : public Component
{
public:
    static void Describe(Class<MapEditorAssistant>& type);

    void Awake() override { instance = *this; }

    static inline Ref<MapEditorAssistant> instance;

    Ref<GameObject> lateAwake; // holds all that is built; it wakes when everything stands
    Ref<EditedMap> editor;
    Ref<MinimapCamera> minimapCamera;

    // What the things on a map look like while it is edited
    Ref<GameObject> missingPrefab, capturePointRenderingPrefab, spawnPointRenderingPrefab,
        vehicleSpawnRenderingPrefab, turretSpawnRenderingPrefab, avoidanceBoxRenderingPrefab,
        sceneryCameraRenderingPrefab;
};
