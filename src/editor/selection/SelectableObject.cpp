/*
 * Lets objects be clicked, outlined, hidden and destroyed. GenerateColliders makes a child on the
 * selectable layer that RayCast can hit. The outline is the mark of being chosen: SetOutline
 * switches it and then tells the listeners that Scan has collected. Delete only deactivates the
 * object, so Undelete can bring it back, while Destroy is final.
 */
#include "editor/selection/SelectableObject.h"

#include "editor/MapEditor.h"
#include "editor/objects/Forms.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "engine/render/Outline.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "maps/properties/Utils.h"

void SelectableObjectSettings::Describe(Class<SelectableObjectSettings>& type)
{
    type.Field("addMeshColliders", &SelectableObjectSettings::addMeshColliders);
    type.Field("stripColliders", &SelectableObjectSettings::stripColliders);
}

void SelectableObject::OnEnable()
{
    if (container)
        container->SetActive(true);
    NotifyOfSelectionChange();
    if (MapEditor::IsAvailable())
        MapEditor::instance->NotifyObjectCreated();
}

void SelectableObject::OnDisable()
{
    if (container)
        container->SetActive(false);
    if (IsOutlineEnabled())
        DisableOutline();
    OnDestroy();
}

void SelectableObject::OnDestroy()
{
    if (MapEditor::IsAvailable())
        MapEditor::instance->NotifyObjectDestroyed();
}

Ref<SelectableObject> SelectableObject::RayCast(const Ray& ray)
{
    // The nearest hit counts. Ground is in the mask so that it stops the ray; if no
    // SelectableObject is found from there upwards, the result is null.
    const auto hit = Physics::Raycast(ray, RAYCAST_MAX_DISTANCE, Layer::Selectable | Layer::Terrain);
    return hit ? hit->collider->GetGameObject().FindInParents<SelectableObject>() : nullptr;
}

bool SelectableObject::MayBeDeleted() const
{
    // One flag governs Delete, Undelete and Destroy alike; when it is set, they log this and do
    // nothing else.
    if (IsActionDisabled(EditorAction::Delete))
        Log(LogKind::Error, "Delete action is disabled");
    return !IsActionDisabled(EditorAction::Delete);
}

void SelectableObject::Delete()
{
    if (MayBeDeleted())
        GetGameObject().SetActive(false);
}

void SelectableObject::Undelete()
{
    if (MayBeDeleted())
        GetGameObject().SetActive(true);
}

void SelectableObject::Destroy()
{
    if (MayBeDeleted())
        ::Destroy(GetGameObject());
}

GameObject& SelectableObject::GenerateColliders(const GameObject& source)
{
    if (container)
        DestroyNow(*container);
    const Ref<SelectableObjectSettings> settings = source.FindInChildren<SelectableObjectSettings>(true);
    // A template without settings is treated like one with the defaults: the third argument is
    // true and the last is false.
    container = CopyForms(source, GetTransform(), !settings || settings->addMeshColliders,
                          settings && !settings->stripColliders);
    container->name = "Selectable object";
    Utils::MoveToLayer(*container, Layer::Selectable);
    return *container;
}

void SelectableObject::Scan()
{
    // An inactive object is left without a list, so the next notification looks again.
    objectsToNotify.reset();
    if (IsActiveAndEnabled())
        objectsToNotify = GetGameObject().FindAllInChildren<ISelectedNotify>(true);
}

bool SelectableObject::IsOutlineEnabled() const
{
    const Ref<Outline> outline = FindComponent<Outline>();
    return outline && outline->IsEnabled();
}

void SelectableObject::SetOutline(bool value)
{
    // No outline is created merely to be switched off.
    if (value || FindComponent<Outline>())
        GetOrCreateComponent<Outline>(GetGameObject()).SetEnabled(value);
    NotifyOfSelectionChange();
}

void SelectableObject::NotifyOfSelectionChange()
{
    if (!objectsToNotify)
        Scan();
    if (!objectsToNotify)
        return;
    // The list isn't renewed here: parts added later hear nothing until Scan runs, and destroyed
    // ones are skipped.
    for (const Ref<ISelectedNotify>& listener : *objectsToNotify)
        if (listener)
            IsOutlineEnabled() ? listener->OnSelected() : listener->OnDeselected();
}
