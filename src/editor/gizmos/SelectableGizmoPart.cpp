/*
 * Finds the gizmo that a part belongs to and starts the part deselected; also turns a ray into the
 * part it hits, or null.
 */
#include "editor/gizmos/SelectableGizmoPart.h"

#include "editor/gizmos/AbstractGizmo.h"
#include "engine/physics/Collider.h"

void SelectableGizmoPart::Awake()
{
    gizmo = GetGameObject().FindInParents<AbstractGizmo>();
    SetEnabled(false);
}

Ref<SelectableGizmoPart> SelectableGizmoPart::RayCast(const Ray& ray)
{
    const auto hit = Physics::Raycast(ray, RAYCAST_MAX_DISTANCE, Layer::GizmoPart);
    return hit ? hit->collider->GetGameObject().FindInParents<SelectableGizmoPart>() : nullptr;
}
