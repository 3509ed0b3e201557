/*
 * Shows one weapon's picture and ammunition, and marks it while its user holds it. ActiveWeapon
 * fills the item; Update then renews the mark by itself.
 */
#include "ui/InGameWeaponUIItem.h"

#include "core/soldier/Actor.h"
#include "engine/scene/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Text.h"
#include "ui/IngameUi.h"
#include "ui/WeaponPicture.h"
#include "weapons/Weapon.h"

void InGameWeaponUIItem::Describe(Class<InGameWeaponUIItem>& type)
{
    type.Field("type", &InGameWeaponUIItem::type);
    type.Field("icon", &InGameWeaponUIItem::icon);
    type.Field("currentText", &InGameWeaponUIItem::currentText);
    type.Field("spareText", &InGameWeaponUIItem::spareText);
    type.Field("selected", &InGameWeaponUIItem::selected);
}

void InGameWeaponUIItem::Update()
{
    // Without a weapon, or with one that has no user, the mark stays hidden.
    selected->SetActive(thisWeapon && thisWeapon->user && thisWeapon->user->activeWeapon == thisWeapon);
}

void InGameWeaponUIItem::ActiveWeapon(Weapon& weapon)
{
    thisWeapon = weapon;
    icon->sprite = WeaponPicture::Find(weapon);
    UpdateAmmo(weapon.ammo, weapon.spareAmmo);
    // Also tells InGameWeaponBagUI that this place is taken, since it looks for inactive items.
    GetGameObject().SetActive(true);
}

void InGameWeaponUIItem::UpdateAmmo(int current, int spare)
{
    IngameUi::instance->SetBagAmmoText(current, spare, *currentText, *spareText);
}
