/*
 * Finds the sprite and the name for a weapon. One with an entry is passed on to the entry's
 * overload; one without falls back on its own sprite, then on a stock icon.
 */
#include "ui/loadout/WeaponPicture.h"

#include "engine/content/Content.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/Texts.h"
#include "ui/loadout/Silhouette.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

Sprite& WeaponPicture::Find(const Weapon& weapon)
{
    if (weapon.weaponEntry)
        return Find(*weapon.weaponEntry);
    if (weapon.uiSprite)
        return *weapon.uiSprite;
    const bool breaksArmor = weapon.configuration.effArmored == Effectiveness::Preferred;
    return Content::Get<Sprite>(breaksArmor ? "icons/tank" : "icons/machinegun"); // it is mounted
}

/// Drawn from its model unless its template has one.
Sprite& WeaponPicture::Find(const WeaponEntry& entry)
{
    Weapon& weapon = *entry.prefab->FindInChildren<Weapon>(true);
    // The drawn silhouette is kept in the prefab's weapon, so later calls for this entry return it
    // without drawing again.
    if (!weapon.uiSprite)
        weapon.uiSprite = Silhouette::Draw(weapon.thirdPersonTransform ? *weapon.thirdPersonTransform
                                                                       : weapon.GetTransform());
    return *weapon.uiSprite;
}

std::string WeaponPicture::GetName(const Weapon& weapon)
{
    if (weapon.weaponEntry)
        return Texts::GetValue(weapon.weaponEntry->name);
    // A turret is called after its vehicle; a weapon on another vehicle or on none goes by its own
    // object's name.
    const Ref<Vehicle> mount = weapon.GetGameObject().FindInParents<Vehicle>();
    return Texts::GetValue(mount && mount->isTurret ? mount->name : weapon.GetGameObject().name);
}
