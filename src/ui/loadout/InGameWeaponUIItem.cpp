/*
 * Ties one item on the display to one weapon and its slot number, which the bag hands over in
 * ActiveWeapon. A tap gives the number back to the bag, which switches to that weapon. The
 * ammunition box is the exception: a tap on it adds rounds to the weapon in hand.
 */
#include "ui/loadout/InGameWeaponUIItem.h"

#include "battle/ActorManager.h"
#include "core/PlayerMoments.h"
#include "engine/scene/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "soldiers/Actor.h"
#include "ui/hud/IngameUi.h"
#include "ui/loadout/InGameWeaponBagUI.h"
#include "ui/loadout/WeaponPicture.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

void InGameWeaponUIItem::Describe(Class<InGameWeaponUIItem>& type)
{
    type.Field("icon", &InGameWeaponUIItem::icon);
    type.Field("currentText", &InGameWeaponUIItem::currentText);
    type.Field("spareText", &InGameWeaponUIItem::spareText);
    type.Field("selected", &InGameWeaponUIItem::selected);
}

void InGameWeaponUIItem::Start()
{
    GetComponent<Button>().onClick.AddListener(*this, [this] { OnClickThis(); });
}

void InGameWeaponUIItem::Update()
{
    // Asked anew in each frame, so a switch made elsewhere moves the mark without a call to this
    // item.
    selected->SetActive(thisWeapon && thisWeapon->user && thisWeapon->user->activeWeapon == thisWeapon);
}

void InGameWeaponUIItem::ActiveWeapon(Weapon& weapon, int slot)
{
    thisWeapon = weapon;
    slotNumber = slot;
    icon->sprite = WeaponPicture::Find(weapon);
    UpdateAmmo(weapon.ammo, weapon.spareAmmo);
}

void InGameWeaponUIItem::UpdateAmmo(int current, int spare)
{
    IngameUi::instance->SetBagAmmoText(current, spare, *currentText, *spareText);
}

void InGameWeaponUIItem::OnClickThis()
{
    if (!thisWeapon)
        return;
    // The box is recognised by its entry's name alone, so this text has to match the weapon data.
    if (thisWeapon->weaponEntry && thisWeapon->weaponEntry->name == "弹药箱")
        return TakeFromBox();
    InGameWeaponBagUI::ins->SetInputSlot(slotNumber);
}

/// The box fills what he holds, as long as that takes rounds at all.
void InGameWeaponUIItem::TakeFromBox()
{
    constexpr int rounds = 64;
    // Raised before the checks, so listeners also hear of a tap that yields no rounds.
    playerMoments.onAmmoBoxTaken.Raise();
    Actor& player = *Ref<Actor>(ActorManager::instance->player);
    if (!player.activeWeapon || !player.activeWeapon->AllowsResupply())
        return;
    IngameUi::instance->Resupply();
    // Adds to what is there: 30 spare rounds become 94. AmmoChanged follows, once the new number
    // is in place.
    player.activeWeapon->spareAmmo += rounds;
    player.AmmoChanged();
}
