#pragma once

#include "editor/gizmos/SelectableGizmoPart.h"

/// Handles that are shown where something can be changed. What lies below it is only there while it is
/// active.
class AbstractGizmo : public Behaviour
{
public:
    void Awake() override;
    void OnEnable() override { ShowParts(true); }
    void OnDisable() override;

    bool IsActive() const { return IsEnabled(); }
    virtual void Activate(const Ref<SelectableGizmoPart>& part = {}); // which then is held
    void Deactivate() { SetEnabled(false); }

    bool HasSelectedPart() const;
    bool IsInteractable() const { return isInteractable; }
    void SetInteractable(bool value);

protected:
    std::vector<Ref<SelectableGizmoPart>> parts;

private:
    void ShowParts(bool value);

    bool isInteractable = true;
};
