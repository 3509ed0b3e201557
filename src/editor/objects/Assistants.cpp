/*
 * Lets templates carry data for the editor on their parts, such as circles, prefabs by type and
 * materials, and drops it where no map is edited. The subclasses register their fields by name in
 * Describe and share the Start of EditorOnly.
 */
#include "editor/objects/Assistants.h"

#include "editor/gizmos/CircleRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "maps/EditedMap.h"

void EditorOnly::Start()
{
    // Only the component goes, not its object. A subclass with a Start of its own must call this
    // one, or it stays in the game.
    if (!EditedMap::IsAvailable())
        Destroy(*this);
}

void MeoCapturePointAssistant::Describe(Class<MeoCapturePointAssistant>& type)
{
    type.Field("ceilingCircle", &MeoCapturePointAssistant::ceilingCircle);
    type.Field("captureCircle", &MeoCapturePointAssistant::captureCircle);
    type.Field("floorCircle", &MeoCapturePointAssistant::floorCircle);
    type.Field("protectionCircle", &MeoCapturePointAssistant::protectionCircle);
}

void MeoVehicleSpawnerAssistant::Describe(Class<MeoVehicleSpawnerAssistant>& type)
{
    type.Field("vehiclePrefabs", &MeoVehicleSpawnerAssistant::vehiclePrefabs);
}

void MeoTurretSpawnerAssistant::Describe(Class<MeoTurretSpawnerAssistant>& type)
{
    type.Field("turretPrefabs", &MeoTurretSpawnerAssistant::turretPrefabs);
}

void PrefabRendererAssistant::Describe(Class<PrefabRendererAssistant>& type)
{
    type.Field("previewMaterial", &PrefabRendererAssistant::previewMaterial);
    type.Field("defaultMaterial", &PrefabRendererAssistant::defaultMaterial);
    type.Field("meshRenderer", &PrefabRendererAssistant::meshRenderer);
}

void PrefabRendererAssistant::ShowMaterial(bool isPreview) const
{
    if (!meshRenderer)
        return;
    const Ref<Material>& material = isPreview ? previewMaterial : defaultMaterial;
    // With previewMaterial set and defaultMaterial empty, ShowMaterial(true) shows the part and
    // ShowMaterial(false) hides it. Enabling is done on each call, so a hidden part comes back.
    meshRenderer->SetEnabled(static_cast<bool>(material));
    if (material)
        meshRenderer->SetMaterial(material);
}
