#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"
#include "maps/AssetTable.h"

class MapEditorMaterial;

// What map makers can tune on things that they place. Each brings what it sets, and sets it at once.

class MeAudioSource : public Behaviour
{
public:
    static void Describe(Class<MeAudioSource>& type);
    void Awake() override { OnPropertyChanged(); }
    void OnPropertyChanged() override;

    AudioAsset audioClip;
    float volume = 1, minDistance = 1, maxDistance = 500; // metres
};

class MeLight : public Behaviour
{
public:
    static void Describe(Class<MeLight>& type);
    void Awake() override { OnPropertyChanged(); }
    void OnPropertyChanged() override;

    Color color;
    float range = 10, intensity = 1; // metres
};

/// A plain form with a material of the map.
class MePrimitiveObject : public Behaviour
{
public:
    static void Describe(Class<MePrimitiveObject>& type);
    static bool IsMaterialInUse(const MapEditorMaterial& material);
    void Awake() override { OnPropertyChanged(); }
    void OnPropertyChanged() override;

    Ref<Material> baseMaterial;
    Ref<MapEditorMaterial> material; // none: the base alone

private:
    void OnDestroy() override;
    void Paint();

    Ref<MapEditorMaterial> heard; // whose textures it follows
    Ref<Material> rendered;       // its own
};

/// Says how a template is to be placed on a map. Only the editor needs it to stay.
class MeoPrefabAssistant : public Behaviour
{
public:
    static void Describe(Class<MeoPrefabAssistant>& type);
    void Start() override;

    Ref<Component> FindSerializedObject() const; // the one whose values can be changed, and are kept in maps

    std::string serializedObject;   // its class; empty: there is none
    bool instantiatePrefab = false; // all of it, and not only its looks
    Ref<GameObject> inEditorRendering;
    Ref<Texture> previewTexture;
};
