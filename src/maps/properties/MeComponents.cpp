/*
 * Carries the settings that map makers can tune over to the engine's own components. Sounds,
 * lights and primitive objects do so in OnPropertyChanged, which runs on Awake and again after a
 * change made through a property binding, so it has to cope with being called many times.
 * Primitive objects also follow the textures of their map material and own the material made from
 * it. The prefab assistant only holds data about placing a template.
 */
#include "maps/properties/MeComponents.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "engine/ui/drawing/Texture.h"
#include "maps/EditedMap.h"
#include "maps/ground/MapEditorMaterial.h"
#include "maps/properties/Utils.h"

#include <algorithm>
#include <utility>

void MeAudioSource::Describe(Class<MeAudioSource>& type)
{
    type.Field("audioClip", &MeAudioSource::audioClip).Edit();
    type.Field("volume", &MeAudioSource::volume).Edit().Range(0, 1);
    type.Field("minDistance", &MeAudioSource::minDistance).Edit();
    type.Field("maxDistance", &MeAudioSource::maxDistance).Edit();
}

void MeAudioSource::OnPropertyChanged()
{
    AudioSource& source = GetOrCreateComponent<AudioSource>(GetGameObject());
    if (!audioClip.audioClip)
        audioClip = AssetTable::GetAudioClip(audioClip.id); // templates know no more than the id
    // Has to be found out before the clip is overwritten in the next line.
    const bool isNew = source.clip != audioClip.audioClip;
    source.clip = audioClip.audioClip;
    source.volume = volume;
    source.minDistance = minDistance;
    source.maxDistance = maxDistance;
    source.loop = source.playOnAwake = true;
    // A sound that is already playing the same clip goes on, so that moving the volume doesn't
    // start it over each time.
    if (source.clip && source.IsActiveAndEnabled() && (isNew || !source.IsPlaying()))
        source.Play();
}

void MeLight::Describe(Class<MeLight>& type)
{
    type.Field("color", &MeLight::color).Edit();
    type.Field("range", &MeLight::range).Edit();
    type.Field("intensity", &MeLight::intensity).Edit();
}

void MeLight::OnPropertyChanged()
{
    Light& light = GetOrCreateComponent<Light>(GetGameObject());
    light.kind = LightKind::Point;
    light.color = color;
    light.range = range;
    light.intensity = intensity;
}

void MePrimitiveObject::Describe(Class<MePrimitiveObject>& type)
{
    type.Field("baseMaterial", &MePrimitiveObject::baseMaterial);
    type.Field("material", &MePrimitiveObject::material).Edit();
}

void MePrimitiveObject::OnPropertyChanged()
{
    // heard remembers where the listener sits. It moves only when the material is another one,
    // since adding it on every change would paint several times for one new texture.
    if (const Ref<MapEditorMaterial> before = std::exchange(heard, material); before != material)
    {
        if (before)
            before->onTextureChanged.RemoveListeners(*this);
        if (material)
            material->onTextureChanged.AddListener(*this, [this] { Paint(); });
    }
    // Needed even with the same material, as baseMaterial may have changed or this may be the
    // first call.
    Paint();
}

void MePrimitiveObject::Paint()
{
    MeshRenderer& renderer = GetComponent<MeshRenderer>();
    // Without a map material the base is used directly. It is shared and not ours, so it never
    // goes into rendered, which OnDestroy destroys.
    if (!material)
        return renderer.SetMaterial(baseMaterial);
    // Each painting makes a new material, so the one before is destroyed first; otherwise every
    // texture change would leave one behind.
    OnDestroy();
    rendered = material->GetMaterial(baseMaterial ? *baseMaterial : Material::GetDefault());
    renderer.SetMaterial(rendered);
}

void MePrimitiveObject::OnDestroy()
{
    if (rendered)
        DestroyNow(*rendered);
}

bool MePrimitiveObject::IsMaterialInUse(const MapEditorMaterial& material)
{
    // Compares the objects themselves, so another material with the same name doesn't count.
    return std::ranges::any_of(World::FindAll<MePrimitiveObject>(),
                               [&](const auto& object) { return object->material.Find() == &material; });
}

void MeoPrefabAssistant::Describe(Class<MeoPrefabAssistant>& type)
{
    type.Field("serializedObject", &MeoPrefabAssistant::serializedObject);
    type.Field("instantiatePrefab", &MeoPrefabAssistant::instantiatePrefab);
    type.Field("inEditorRendering", &MeoPrefabAssistant::inEditorRendering);
    type.Field("previewTexture", &MeoPrefabAssistant::previewTexture);
}

void MeoPrefabAssistant::Start()
{
    // Outside the editor only this component goes; the object that it sits on stays.
    if (!EditedMap::IsAvailable())
        Destroy(*this);
}

Ref<Component> MeoPrefabAssistant::FindSerializedObject() const
{
    // A class name that isn't known gives null, so callers have to test the result.
    const ClassInfo* const type = ClassInfo::Find(serializedObject);
    return type ? GetGameObject().FindInChildren(*type, true) : nullptr;
}
