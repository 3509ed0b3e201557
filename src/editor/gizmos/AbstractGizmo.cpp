/*
 * Ties the visibility of a gizmo's parts to whether it is enabled. Awake collects the parts and
 * starts hidden; disabling lets go of selected parts before hiding them.
 */
#include "editor/gizmos/AbstractGizmo.h"

#include "maps/properties/Utils.h"

#include <algorithm>
#include <utility>

void AbstractGizmo::Awake()
{
    Utils::MoveToLayer(GetGameObject(), Layer::GizmoPart);
    parts = GetGameObject().FindAllInChildren<SelectableGizmoPart>(true);
    SetEnabled(false);
    ShowParts(false);
}

void AbstractGizmo::OnDisable()
{
    for (const Ref<SelectableGizmoPart>& part : parts)
        if (part && part->IsSelected())
            part->Deselect();
    ShowParts(false);
}

void AbstractGizmo::ShowParts(bool value)
{
    Utils::SetChildrenActive(GetGameObject(), value);
}

void AbstractGizmo::Activate(const Ref<SelectableGizmoPart>& part)
{
    // Enabling comes first, so the part is already shown when it is selected.
    SetEnabled(true);
    if (part)
        part->Select();
}

bool AbstractGizmo::HasSelectedPart() const
{
    return std::ranges::any_of(parts, [](const auto& part) { return part->IsSelected(); });
}

void AbstractGizmo::SetInteractable(bool value)
{
    // Parts are told only of a real change, after the new value is stored.
    if (std::exchange(isInteractable, value) != value)
        for (const Ref<SelectableGizmoPart>& part : parts)
            part->OnInteractableChanged();
}
