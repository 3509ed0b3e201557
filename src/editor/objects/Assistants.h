#pragma once

#include "editor/objects/IAllowInPrefabRenderer.h"
#include "engine/scene/Behaviour.h"

class CircleRenderer;
class Material;
class MeshRenderer;

// What the editor's own templates say about their parts.

/// None of these are left where there is no editor.
class EditorOnly : public Behaviour, public IAllowInPrefabRenderer
{
public:
    void Start() override;
};

/// Sits on the flag.
class MeoCapturePointAssistant : public EditorOnly
{
public:
    static void Describe(Class<MeoCapturePointAssistant>& type);

    Ref<CircleRenderer> ceilingCircle, captureCircle, floorCircle, protectionCircle;
};

class MeoVehicleSpawnerAssistant : public EditorOnly
{
public:
    static void Describe(Class<MeoVehicleSpawnerAssistant>& type);

    std::vector<Ref<GameObject>> vehiclePrefabs; // by VehicleSpawnType
};

class MeoTurretSpawnerAssistant : public EditorOnly
{
public:
    static void Describe(Class<MeoTurretSpawnerAssistant>& type);

    std::vector<Ref<GameObject>> turretPrefabs; // by TurretSpawnType
};

/// Gives a part another material while its object is a preview. Without a material it isn't seen.
class PrefabRendererAssistant : public EditorOnly
{
public:
    static void Describe(Class<PrefabRendererAssistant>& type);

    void ShowMaterial(bool isPreview) const;

    Ref<Material> previewMaterial, defaultMaterial;
    Ref<MeshRenderer> meshRenderer;
};
