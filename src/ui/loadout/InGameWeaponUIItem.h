#pragma once

#include "engine/scene/Behaviour.h"

class Image;
class Text;
class Weapon;

/// A place on the display for one of the player's weapons.
class InGameWeaponUIItem : public Behaviour
{
public:
    static void Describe(Class<InGameWeaponUIItem>& type);

    void Start() override;
    void Update() override;

    void ActiveWeapon(Weapon& weapon, int slot);
    void UpdateAmmo(int current, int spare);
    bool IsThisWeapon(int slot) const { return thisWeapon && slot == slotNumber; }
    void OnClickThis();

    Ref<Image> icon;
    Ref<Text> currentText, spareText;
    Ref<GameObject> selected; // shown while he holds it
    Ref<Weapon> thisWeapon;
    int slotNumber = -1; // among the soldier's weapons

private:
    void TakeFromBox();
};
