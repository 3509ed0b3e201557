/*
 * Finds the icon and the displayed name of a weapon. The icon comes from the weapon's entry: melee
 * first, then the table from top to bottom, then the rifle. A weapon without an entry gets the
 * rifle icon and is named after its game object.
 */
#include "ui/WeaponPicture.h"

#include "engine/content/Content.h"
#include "engine/ui/Sprite.h"
#include "localisation/multiLangConst.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

#include <algorithm>

namespace
{
// With a tag, only the tag is compared and type isn't looked at; without one, only the type.
struct Kind
{
    LoadoutType type;
    const char* tag; // none: any
    const char* icon;
};
/// The first that fits counts.
constexpr Kind kinds[] = {{LoadoutType::ResupplyAmmo, nullptr, "ammobox"},
                          {LoadoutType::ResupplyHealth, nullptr, "medicbag"},
                          {LoadoutType::Repair, nullptr, "wrench"},
                          {LoadoutType::SmokeScreen, nullptr, "smoke"},
                          {LoadoutType::AntiArmor, nullptr, "launcher"},
                          {LoadoutType::Normal, "ANTI ARMOR", "launcher"},
                          {LoadoutType::Normal, "HANDGUNS", "pistol"},
                          {LoadoutType::Normal, "GRENADES", "grenade"},
                          {LoadoutType::Normal, "MARKSMAN", "sniper"},
                          {LoadoutType::Normal, "PDW", "smg"},
                          {LoadoutType::Normal, "CLOSE QUARTERS", "shotgun"},
                          {LoadoutType::Normal, "OPTICS", "binoculars"},
                          {LoadoutType::Normal, "ORDERS", "map"},
                          {LoadoutType::Normal, "EQUIPMENT", "backpack"}};

std::string FindIcon(const WeaponEntry& entry)
{
    // Checked before the table, so a melee weapon gets the knife whatever its type or tags.
    if (const auto weapon = entry.prefab->FindInChildren<Weapon>(true); weapon && weapon->IsMeleeWeapon())
        return "knife";
    // An entry of type Repair tagged HANDGUNS gets the wrench, because the rows without a tag come
    // first. A Normal entry with none of these tags falls through to the rifle.
    for (const Kind& kind : kinds)
        if (kind.tag ? std::ranges::count(entry.tags, kind.tag) > 0 : entry.type == kind.type)
            return kind.icon;
    return "rifle";
}
} // namespace

Sprite& WeaponPicture::Find(const Weapon& weapon)
{
    return weapon.weaponEntry ? Find(*weapon.weaponEntry) : Content::Get<Sprite>("icons/rifle");
}

Sprite& WeaponPicture::Find(const WeaponEntry& entry)
{
    return Content::Get<Sprite>("icons/" + FindIcon(entry));
}

std::string WeaponPicture::GetName(const Weapon& weapon)
{
    return multiLangConst::GetValue(weapon.weaponEntry ? weapon.weaponEntry->name
                                                       : weapon.GetGameObject().name);
}
