/*
 * Shows four values of a weapon entry, each as a bar and a number. UpdateWeaponInfo runs one
 * lambda four times, with a pointer to the member that the bar stands for; the number changes at
 * once, while the bar is led to its new length.
 */
#include "ui/loadout/WeaponInfo.h"

#include "engine/scene/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Tween.h"
#include "weapons/WeaponEntry.h"

void WeaponInfo::Describe(Class<WeaponInfo>& type)
{
    type.Field("attackImage", &WeaponInfo::attackImage);
    type.Field("shootSpeedImage", &WeaponInfo::shootSpeedImage);
    type.Field("reloadTimeImage", &WeaponInfo::reloadTimeImage);
    type.Field("spareAmmoImage", &WeaponInfo::spareAmmoImage);
    type.Field("attackText", &WeaponInfo::attackText);
    type.Field("shootSpeedText", &WeaponInfo::shootSpeedText);
    type.Field("reloadTimeText", &WeaponInfo::reloadTimeText);
    type.Field("spareAmmoText", &WeaponInfo::spareAmmoText);
    type.Field("duration", &WeaponInfo::duration);
}

void WeaponInfo::UpdateWeaponInfo(const Ref<WeaponEntry>& entry)
{
    const auto show = [&](const Ref<Image>& bar, const Ref<Text>& number, int WeaponEntry::*member) {
        // The value at which a bar is full: 75 gives 75 / 150 = 0.5.
        constexpr float full = 150;
        const int value = entry ? (*entry).*member : 0;
        // Starts from the bar's present length, so a weapon chosen while the bar still moves takes
        // it on from there.
        Tween::Lead(*bar, bar->fillAmount, static_cast<float>(value) / full, {.seconds = duration});
        number->text = std::to_string(value);
    };
    show(attackImage, attackText, &WeaponEntry::attackValue);
    show(shootSpeedImage, shootSpeedText, &WeaponEntry::shootSpeedValue);
    show(reloadTimeImage, reloadTimeText, &WeaponEntry::reloadTimeValue);
    show(spareAmmoImage, spareAmmoText, &WeaponEntry::spareAmmoValue);
}
