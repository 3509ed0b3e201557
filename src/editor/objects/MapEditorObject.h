#pragma once

#include "editor/objects/PrefabRenderer.h"
#include "editor/selection/SelectableObject.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "maps/properties/PropertyProvider.h"
#include "maps/records/Places.h"

/// Something that a map maker places and a map file keeps. In the game something real takes its place.
class MapEditorObject : public Behaviour, public IPropertyContainer
{
public:
    static void Describe(Class<MapEditorObject>& type);

    virtual std::string GetCategoryName() const = 0;
    virtual MapEditorObject& Clone() const = 0; // beside it, with the same values
    virtual void Delete() { selectableObject->Delete(); }
    virtual void Undelete() { selectableObject->Undelete(); }
    virtual void Destroy() { selectableObject->Destroy(); }

    void RenderAsPreview(bool value); // it isn't part of the map yet
    bool IsPreview() const { return prefabRenderer->IsPreview(); }
    bool IsDeleted() const { return selectableObject->IsDeleted(); }
    bool ShouldSave() const { return !IsDeleted() && !IsPreview(); }
    const Ref<SelectableObject>& GetSelectableObject() const { return selectableObject; }

    std::string GetName() const { return GetGameObject().name; }
    void SetName(const std::string& value) { GetGameObject().name = value; }

    /// A rotation with the angles that were set for it; many mean the same.
    struct Turn
    {
        Quaternion rotation;
        Vector3 angles;
    };
    Turn GetTurn() const;
    virtual void SetTurn(const Turn& turn);
    void SetAngles(const Vector3& angles) { SetTurn({Quaternion::Euler(angles), angles}); }

    Ref<GameObject> navigationForm; // whose colliders stand for it when the ways are scanned

protected:
    /// An object of a kind that looks like a template. Without a name it is called after its kind.
    template <class T>
    static T& Create(const GameObject& renderingPrefab, const std::string& name, Transform& parent,
                     bool addPathfindingColliders)
    {
        GameObject& object = GameObject::Create(name, &parent);
        T& made = object.AddComponent<T>();
        made.Begin(renderingPrefab, addPathfindingColliders);
        return made;
    }
    /// The same around a whole living copy of a template.
    template <class T>
    static T& Instantiate(const GameObject& instancePrefab, const Ref<GameObject>& renderingPrefab,
                          const std::string& name, Transform& parent)
    {
        GameObject& object = CreateInstance(instancePrefab, name, parent);
        T& made = object.AddComponent<T>();
        made.BeginInstance(renderingPrefab);
        return made;
    }
    MapEditorObject& CopyTo(MapEditorObject& clone) const; // place and values

    PositionRotationDataV1 GetPlace() const;
    void SetPlace(const PositionRotationDataV1& place);
    TransformDataV1 GetPlaceAndSize() const;
    void SetPlaceAndSize(const TransformDataV1& place);

    Ref<PrefabRenderer> prefabRenderer;
    Ref<SelectableObject> selectableObject;

private:
    static GameObject& CreateInstance(const GameObject& prefab, const std::string& name, Transform& parent);
    void Begin(const GameObject& renderingPrefab, bool addPathfindingColliders);
    void BeginInstance(const Ref<GameObject>& renderingPrefab);

    Turn savedTurn;
};
