/*
 * Spreads the carried weapons over the display's items. An active item counts as taken, so
 * CloseSlot both hides the items and frees them for the next filling.
 */
#include "ui/InGameWeaponBagUI.h"

#include "core/ActorManager.h"
#include "core/soldier/Actor.h"
#include "ui/InGameWeaponUIItem.h"
#include "weapons/Weapon.h"

void InGameWeaponBagUI::Awake()
{
    ins = *this;
    items = GetGameObject().FindAllInChildren<InGameWeaponUIItem>(true);
    // Works only after ins and items are set, as it goes through both.
    CloseSlot();
}

void InGameWeaponBagUI::TrySetWeapons(const std::array<Ref<Weapon>, 5>& weapons)
{
    if (!ins)
        return;
    // Without this, the weapons shown before would still hold their places.
    CloseSlot();
    for (const Ref<Weapon>& weapon : weapons)
        if (weapon)
            ins->SetWeapon(*weapon);
}

/// Takes the first free place of its kind. What finds none isn't shown.
void InGameWeaponBagUI::SetWeapon(Weapon& weapon)
{
    // A weapon without an entry is treated as gear.
    const WeaponSlot slot = weapon.weaponEntry ? weapon.weaponEntry->slot : WeaponSlot::Gear;
    for (const Ref<InGameWeaponUIItem>& item : items)
        if (item->type == slot && !item->GetGameObject().IsActiveSelf())
            return item->ActiveWeapon(weapon);
}

void InGameWeaponBagUI::UpdateAmmo(const Weapon& weapon)
{
    if (!ins)
        return;
    for (const Ref<InGameWeaponUIItem>& item : ins->items)
        if (item->thisWeapon && &*item->thisWeapon == &weapon)
            return item->UpdateAmmo(weapon.ammo, weapon.spareAmmo);
}

void InGameWeaponBagUI::selectSlotOpen()
{
    TrySetWeapons(ActorManager::instance->player->weapons);
}

void InGameWeaponBagUI::CloseSlot()
{
    if (!ins)
        return;
    for (const Ref<InGameWeaponUIItem>& item : ins->items)
        item->GetGameObject().SetActive(false);
}
