/*
 * Fills the display of carried weapons from the player's five weapon slots and sends a tap back as
 * a slot number. TrySetWeapons keeps a copy of the array it has drawn, and Update compares this
 * with the player's weapons, so that a new or lost weapon leads to a refill. Closing the bag hides
 * the items and stops the comparison until TrySetWeapons opens it again.
 */
#include "ui/loadout/InGameWeaponBagUI.h"

#include "battle/ActorManager.h"
#include "engine/scene/Class.h"
#include "soldiers/Actor.h"
#include "ui/TouchPlace.h"
#include "ui/loadout/InGameWeaponUIItem.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

void InGameWeaponBagUI::Describe(Class<InGameWeaponBagUI>& type)
{
    type.Field("primaryItem", &InGameWeaponBagUI::primaryItem);
    type.Field("secondaryItem", &InGameWeaponBagUI::secondaryItem);
    type.Field("largeGearItem", &InGameWeaponBagUI::largeGearItem);
    type.Field("gear1Item", &InGameWeaponBagUI::gear1Item);
    type.Field("gear2Item", &InGameWeaponBagUI::gear2Item);
    type.Field("gear3Item", &InGameWeaponBagUI::gear3Item);
    type.Field("CurrentWeapon", &InGameWeaponBagUI::CurrentWeapon);
}

void InGameWeaponBagUI::Awake()
{
    // Has to be set first: without it CloseSlot returns at once, and the bag would start open.
    ins = *this;
    CloseSlot();
}

void InGameWeaponBagUI::Update()
{
    const Ref<Fighter>& player = ActorManager::instance->player;
    if (!isClosed && player && player->weapons != shown) // he has found one
        selectSlotOpen();
    CurrentWeapon->SetActive(player && player->activeWeapon && (isClosed || !TouchPlace::UsesFingers()));
}

void InGameWeaponBagUI::TrySetWeapons(const std::array<Ref<Weapon>, 5>& weapons)
{
    if (!ins)
        return;
    ins->shown = weapons;
    // SetWeapon only shows items and counts gear upwards, so the count and the items of the last
    // fill have to be cleared before the loop.
    ins->gearNumber = 0;
    ins->isClosed = false;
    for (const Ref<InGameWeaponUIItem>& item : ins->GetItems())
        item->GetGameObject().SetActive(false);
    for (std::size_t slot = 0; slot < weapons.size(); ++slot)
        if (weapons[slot])
            ins->SetWeapon(*weapons[slot], static_cast<int>(slot));
}

/// A fourth piece of gear finds no place.
void InGameWeaponBagUI::SetWeapon(Weapon& weapon, int slot)
{
    // A weapon without an entry counts as gear.
    const WeaponSlot kind = weapon.weaponEntry ? weapon.weaponEntry->slot : WeaponSlot::Gear;
    const std::array gear{gear1Item, gear2Item, gear3Item};
    // Gear takes its items in order of arrival: pieces in slots 2 and 4 land in gear1Item and
    // gear2Item, yet keep 2 and 4 as the numbers for switching.
    const Ref<InGameWeaponUIItem> item = kind == WeaponSlot::Primary     ? primaryItem
                                         : kind == WeaponSlot::Secondary ? secondaryItem
                                         : kind == WeaponSlot::LargeGear ? largeGearItem
                                         : gearNumber < 3                ? gear.at(gearNumber++)
                                                                         : Ref<InGameWeaponUIItem>();
    if (!item)
        return;
    item->GetGameObject().SetActive(true);
    item->ActiveWeapon(weapon, slot);
}

void InGameWeaponBagUI::UpdateAmmo(const Weapon& weapon)
{
    if (!ins)
        return;
    // Compares addresses, so that two weapons of the same kind don't get each other's numbers.
    for (const Ref<InGameWeaponUIItem>& item : ins->GetItems())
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
    for (const Ref<InGameWeaponUIItem>& item : ins->GetItems())
        item->GetGameObject().SetActive(false);
    ins->isClosed = true;
}

void InGameWeaponBagUI::SetInputSlot(int slot)
{
    ActorManager::instance->player->SwitchWeapon(slot);
}
