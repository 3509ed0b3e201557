/*
 * Switches an object on and off, with a cooldown between toggles. The virtual ToggleEnable and
 * ToggleDisable do the work and set the state themselves, so they can also be called directly.
 */
#include "weapons/ToggleableItem.h"

#include "engine/scene/Class.h"

void ToggleableItem::Describe(Class<ToggleableItem>& type)
{
    type.Field("activatedObject", &ToggleableItem::activatedObject);
    type.Field("cooldown", &ToggleableItem::cooldown);
}

void ToggleableItem::Toggle(bool ignoreCooldown)
{
    if (!ignoreCooldown && !toggleAction.TrueDone())
        return;
    isToggledOn = !isToggledOn;
    toggleAction.StartLifetime(cooldown);
    if (isToggledOn)
        ToggleEnable();
    else
        ToggleDisable();
}

void ToggleableItem::ToggleEnable()
{
    isToggledOn = true;
    activatedObject->SetActive(true);
}

void ToggleableItem::ToggleDisable()
{
    isToggledOn = false;
    activatedObject->SetActive(false);
}

void ToggleableItem::Drop()
{
    // Calls ToggleDisable directly, so a cooldown can't keep a dropped item switched on.
    if (isToggledOn)
        ToggleDisable();
    Weapon::Drop();
}
