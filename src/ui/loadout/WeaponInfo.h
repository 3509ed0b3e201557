#pragma once

#include "engine/scene/Behaviour.h"

class Image;
class Text;
class WeaponEntry;

/// What a weapon can do, as four bars with numbers.
class WeaponInfo : public Behaviour
{
public:
    static void Describe(Class<WeaponInfo>& type);

    void UpdateWeaponInfo(const Ref<WeaponEntry>& entry); // none: all are 0
    void ResetInfo() { UpdateWeaponInfo({}); }

    Ref<Image> attackImage, shootSpeedImage, reloadTimeImage, spareAmmoImage;
    Ref<Text> attackText, shootSpeedText, reloadTimeText, spareAmmoText;
    float duration = 0.5f; // seconds until a bar is where it belongs
};
