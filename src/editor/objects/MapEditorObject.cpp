/*
 * Gives a placed map object its looks, its selection colliders and its place. Begin sets up one
 * that only draws a template, BeginInstance one around a living copy; either must run before
 * previewing, deleting or saving, which use prefabRenderer and selectableObject unchecked.
 * Rotations go through SetTurn, which remembers the angles, so that the numbers saved are those
 * that were entered.
 */
#include "editor/objects/MapEditorObject.h"

#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "maps/properties/Utils.h"

void MapEditorObject::Describe(Class<MapEditorObject>& type)
{
    type.Property("name", &MapEditorObject::GetName, &MapEditorObject::SetName).Edit(1);
}

void MapEditorObject::RenderAsPreview(bool value)
{
    selectableObject->SetEnabled(!value);
    prefabRenderer->RenderAsPreview(value);
}

void MapEditorObject::Begin(const GameObject& renderingPrefab, bool addPathfindingColliders)
{
    GameObject& object = GetGameObject();
    object.GetTransform().SetLocalRotation(renderingPrefab.GetTransform().GetLocalRotation());
    object.GetTransform().SetLocalScale(renderingPrefab.GetTransform().GetLocalScale());
    // The virtual GetCategoryName works here because Create has added the finished T before it
    // calls Begin.
    if (object.name.empty())
        object.name = GetCategoryName();
    prefabRenderer = object.AddComponent<PrefabRenderer>();
    prefabRenderer->RenderPrefab(renderingPrefab, PrefabRenderer::RenderMode::Strict);
    selectableObject = object.AddComponent<SelectableObject>();
    selectableObject->GenerateColliders(renderingPrefab);
    // Refers to the template itself, not to a copy, so nothing may be changed through
    // navigationForm.
    if (addPathfindingColliders)
        navigationForm = const_cast<GameObject&>(renderingPrefab);
}

GameObject& MapEditorObject::CreateInstance(const GameObject& prefab, const std::string& name,
                                            Transform& parent)
{
    GameObject& object = ::Instantiate(prefab, {.parent = &parent});
    object.name = name;
    return object;
}

void MapEditorObject::BeginInstance(const Ref<GameObject>& renderingPrefab)
{
    GameObject& object = GetGameObject();
    prefabRenderer = object.AddComponent<PrefabRenderer>();
    selectableObject = object.AddComponent<SelectableObject>();
    // Without a rendering template the copy stands for itself, both as its own rendering and as
    // the source of its selection colliders.
    if (renderingPrefab)
        prefabRenderer->RenderPrefab(*renderingPrefab, PrefabRenderer::RenderMode::NoColliders);
    else
        prefabRenderer->SetRendering(object);
    selectableObject->GenerateColliders(renderingPrefab ? *renderingPrefab : object);
}

MapEditorObject& MapEditorObject::CopyTo(MapEditorObject& clone) const
{
    Utils::CopyLocalTransform(GetGameObject(), clone.GetGameObject());
    // Without this the clone would compute its angles from the quaternion and could show other
    // numbers than the original.
    clone.savedTurn = savedTurn;
    PropertyProvider::CopyProperties(GetGameObject(), clone.GetGameObject(), false);
    return clone;
}

MapEditorObject::Turn MapEditorObject::GetTurn() const
{
    const Quaternion now = GetTransform().GetRotation();
    // The saved angles count only while the rotation is exactly the one they were set for. After
    // SetAngles({0, 370, 0}) this gives 370, though 10 means the same; once something else turns
    // the object, the angles are computed anew.
    return savedTurn.rotation == now ? savedTurn : Turn{now, now.GetEuler()};
}

void MapEditorObject::SetTurn(const Turn& turn)
{
    GetTransform().SetRotation(turn.rotation);
    // Reads the rotation back instead of keeping turn.rotation: the transform may return slightly
    // different numbers, and GetTurn compares exactly.
    savedTurn = {GetTransform().GetRotation(), turn.angles};
}

PositionRotationDataV1 MapEditorObject::GetPlace() const
{
    return {GetTransform().GetPosition(), GetTurn().angles};
}

void MapEditorObject::SetPlace(const PositionRotationDataV1& place)
{
    GetTransform().SetPosition(place.position);
    // Ends in the virtual SetTurn, so a subclass that overrides it, such as MeoCapturePoint,
    // adjusts its parts here too.
    SetAngles(place.rotation);
}

TransformDataV1 MapEditorObject::GetPlaceAndSize() const
{
    return {GetTransform().GetPosition(), GetTurn().angles, GetTransform().GetLocalScale()};
}

void MapEditorObject::SetPlaceAndSize(const TransformDataV1& place)
{
    SetPlace({place.position, place.rotation});
    GetTransform().SetLocalScale(place.scale);
}
