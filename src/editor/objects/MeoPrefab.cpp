/*
 * Makes map objects from the asset table by their id. Create decides between a living copy of the
 * template and a mere picture of it, and adds the property provider through which Load and Save
 * pass the object's values. So Create comes first, and Load fills what it has made.
 */
#include "editor/objects/MeoPrefab.h"

#include "engine/scene/Transform.h"
#include "maps/MapEditorAssistant.h"
#include "maps/properties/GoPropertyProvider.h"
#include "maps/properties/MeComponents.h"

namespace
{
/// Its values are those of the living copy, or else kept beside what is only a picture of it.
template <class Provider>
void Provide(GameObject& object, const MeoPrefabAssistant& about)
{
    if (const Ref<Component> target = about.FindSerializedObject())
        object.AddComponent<Provider>().SetTarget(*target);
}
} // namespace

MeoPrefab& MeoPrefab::Create(const AssetId& id, Transform& parent)
{
    const PrefabAsset asset = AssetTable::GetPrefab(id);
    const GameObject& prefab =
        asset.gameObject ? *asset.gameObject : *MapEditorAssistant::instance->missingPrefab;
    const Ref<MeoPrefabAssistant> about = prefab.FindInChildren<MeoPrefabAssistant>(true);
    const Ref<GameObject> look = about ? about->inEditorRendering : nullptr;
    MeoPrefab* made;
    if (about && about->instantiatePrefab)
    {
        // The whole template comes to life here, so the provider needs the assistant inside the
        // new copy; the one found above belongs to the template.
        made = &MapEditorObject::Instantiate<MeoPrefab>(prefab, look, prefab.name, parent);
        Provide<GoPropertyProvider>(made->GetGameObject(),
                                    *made->GetGameObject().FindInChildren<MeoPrefabAssistant>(true));
    }
    else
    {
        // Only a picture is made here, so the template itself is kept as the navigation form.
        made = &MapEditorObject::Create<MeoPrefab>(look ? *look : prefab, prefab.name, parent, true);
        made->navigationForm = const_cast<GameObject&>(prefab);
        if (about)
            Provide<PrefabPropertyProvider>(made->GetGameObject(), *about);
    }
    // An id without an asset is stored too, so Save writes it back unchanged although the missing
    // prefab is on show.
    made->assetId = id;
    return *made;
}

std::string MeoPrefab::GetCategoryName() const
{
    const PrefabAsset asset = AssetTable::GetPrefab(assetId);
    // An object named by its guid takes the template's name; if the table has no such template
    // either, the guid stays.
    const bool hasOwnName = GetName() != assetId.guid; // things of the game's levels have none
    return hasOwnName || !asset.gameObject ? GetName() : asset.gameObject->name;
}

MapEditorObject& MeoPrefab::Clone() const
{
    MapEditorObject& clone = CopyTo(Create(assetId, *GetTransform().GetParent()));
    // Runs after CopyTo, so that each component acts on the copied values and not on those of a
    // fresh object.
    for (Component* component : clone.GetGameObject().GetComponents())
        component->OnPropertyChanged();
    return clone;
}

void MeoPrefab::Load(const PrefabObjectDataV1& record, const MaterialList& materials)
{
    SetName(record.name);
    SetPlaceAndSize(record.transform);
    if (const Ref<GoPropertyProvider> provider = FindComponent<GoPropertyProvider>())
        record.CopyPropertiesTo(*provider, materials);
}

PrefabObjectDataV1 MeoPrefab::Save() const
{
    PrefabObjectDataV1 record{GetName(), {assetId.guid}, GetPlaceAndSize(), {}};
    if (const Ref<GoPropertyProvider> provider = FindComponent<GoPropertyProvider>())
        for (const PropertyBinding& binding : provider->GetBindings())
            record.properties.push_back({binding.memberName, GoPropertyProvider::Serialize(binding)});
    return record;
}
