/*
 * Writes a weapon's loaded or spare ammunition into a text in each LateUpdate; without an assigned
 * weapon, Start looks for one among the parents.
 */
#include "ui/hud/AmmoCountUiText.h"

#include "engine/scene/Class.h"
#include "engine/ui/Text.h"
#include "weapons/Weapon.h"

void AmmoCountUiText::Describe(Class<AmmoCountUiText>& type)
{
    type.Field("spareAmmo", &AmmoCountUiText::spareAmmo);
    type.Field("weapon", &AmmoCountUiText::weapon);
}

void AmmoCountUiText::Start()
{
    text = FindComponent<Text>();
    if (!weapon)
        weapon = GetGameObject().FindInParents<Weapon>();
}

void AmmoCountUiText::LateUpdate()
{
    if (weapon)
        text->text = std::to_string(spareAmmo ? weapon->spareAmmo : weapon->ammo);
}
