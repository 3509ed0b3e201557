#pragma once

#include "engine/scene/Behaviour.h"
#include "weapons/WeaponEntry.h"

class Image;
class Text;
class Weapon;

/// A place on the display for one of the player's weapons.
class InGameWeaponUIItem : public Behaviour
{
public:
    static void Describe(Class<InGameWeaponUIItem>& type);

    void Update() override;

    void ActiveWeapon(Weapon& weapon);
    void UpdateAmmo(int current, int spare);

    WeaponSlot type = WeaponSlot::Primary; // what goes here
    Ref<Image> icon;
    Ref<Text> currentText, spareText;
    Ref<GameObject> selected; // shown while he holds it
    Ref<Weapon> thisWeapon;
};
