#pragma once

#include "engine/scene/Behaviour.h"

class AbstractGizmo;
struct Ray;

/// A part of a handle that can be held with the mouse. It is enabled as long as it is.
class SelectableGizmoPart : public Behaviour
{
public:
    static constexpr float RAYCAST_MAX_DISTANCE = 1000; // metres

    void Awake() override;

    virtual void OnInteractableChanged() {}
    virtual void Select() { SetEnabled(true); }
    virtual void Deselect() { SetEnabled(false); }
    bool IsSelected() const { return IsEnabled(); }

    static Ref<SelectableGizmoPart> RayCast(const Ray& ray); // whatever stands before it

    Ref<AbstractGizmo> gizmo;
};
