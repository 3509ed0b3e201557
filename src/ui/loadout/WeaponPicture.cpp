#include "ui/loadout/WeaponPicture.h"

#include "engine/content/Content.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/multiLangConst.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

#include <algorithm>

namespace
{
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

/// Rifles have smaller magazines.
bool IsMachineGun(const WeaponEntry& entry, const WeaponConfiguration& weapon)
{
    return weapon.ammo > 45 && std::ranges::count(entry.tags, "ASSAULT") > 0;
}

std::string FindIcon(const WeaponEntry& entry)
{
    if (const auto weapon = entry.prefab->FindInChildren<Weapon>(true))
    {
        if (weapon->IsMeleeWeapon())
            return "knife";
        if (IsMachineGun(entry, weapon->configuration))
            return "machinegun";
    }
    for (const Kind& kind : kinds)
        if (kind.tag ? std::ranges::count(entry.tags, kind.tag) > 0 : entry.type == kind.type)
            return kind.icon;
    return "rifle";
}
} // namespace

Sprite& WeaponPicture::Find(const Weapon& weapon)
{
    if (weapon.weaponEntry)
        return Find(*weapon.weaponEntry);
    const bool breaksArmor = weapon.configuration.effArmored == Effectiveness::Preferred;
    return Content::Get<Sprite>(breaksArmor ? "icons/tank" : "icons/machinegun"); // it is mounted
}

Sprite& WeaponPicture::Find(const WeaponEntry& entry)
{
    return Content::Get<Sprite>("icons/" + FindIcon(entry));
}

std::string WeaponPicture::GetName(const Weapon& weapon)
{
    if (weapon.weaponEntry)
        return multiLangConst::GetValue(weapon.weaponEntry->name);
    const Ref<Vehicle> mount = weapon.GetGameObject().FindInParents<Vehicle>();
    return multiLangConst::GetValue(mount && mount->isTurret ? mount->name : weapon.GetGameObject().name);
}
