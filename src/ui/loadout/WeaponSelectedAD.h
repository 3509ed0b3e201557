#pragma once

#include "engine/scene/Behaviour.h"

class Image;
class Text;
class WeaponEntry;

/// A card with a weapon on it, to be chosen: what it looks like, how good it is and from which rank on it is
/// meant.
class WeaponSelectedAD : public Behaviour
{
public:
    static void Describe(Class<WeaponSelectedAD>& type);

    void Show(const Ref<WeaponEntry>& entry); // none: the card for no weapon at all
    void SetChosen(bool isChosen) const;
    void ShowWhetherWon();
    void SetUnlockLevel(int level);
    int GetUnlockLevel() const { return unlockLevel; }

    Ref<Image> weaponImage, weaponRank, levelImage;
    Ref<Text> levelText, weaponNameText;
    Ref<GameObject> frame, values;
    Ref<Image> attackImage, shootSpeedImage, reloadTimeImage, spareAmmoImage; // bars

private:
    Ref<WeaponEntry> weapon;
    int unlockLevel = 1;
};
