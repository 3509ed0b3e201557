#pragma once

#include "core/TimedAction.h"
#include "weapons/Weapon.h"

/// Gear that is switched on and off rather than fired.
class ToggleableItem : public Weapon
{
public:
    static void Describe(Class<ToggleableItem>& type);

    virtual void Toggle(bool ignoreCooldown);
    virtual void ToggleEnable();
    virtual void ToggleDisable();

    void Drop() override;
    void Unholster() override {}
    void Holster() override {}
    void CullFpsObjects() override {}
    bool IsToggleable() const override { return true; }

    Ref<GameObject> activatedObject; // there while it is on
    float cooldown = 0.5f;           // seconds between two switches
    bool isToggledOn = false;

protected:
    TimedAction toggleAction{0};
};
