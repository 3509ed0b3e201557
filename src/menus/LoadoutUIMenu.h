#pragma once

#include "engine/scene/Behaviour.h"
#include "weapons/LoadoutSet.h"
#include "weapons/WeaponEntry.h"

class Button;
class Image;
class LivePicture;
class Sprite;
class Text;
class WeaponInfo;
class UIAnimation;
class WeaponSelectedAD;
class WeaponSelectionUi;

/// The armoury of the main menu: what the player takes to his next battle. The choice is kept.
class LoadoutUIMenu : public Behaviour
{
public:
    static void Describe(Class<LoadoutUIMenu>& type);

    void Awake() override;
    void OnEnable() override;

    void OpenWeaponSelector(int slot);
    void WeaponSelected(const Ref<WeaponEntry>& entry, WeaponSelectedAD& card);
    void FinalizeSelection();
    void CancelWeaponSelection();
    void StartGame();

    void UpdateLoadout() const;

    static inline Ref<LoadoutUIMenu> instance;

    LoadoutSet loadout;
    Ref<GameObject> loadoutContainer, arsenalInspectorContainer;
    Ref<Button> primaryButton, secondaryButton, gear1Button, gear2Button, gear3Button, largeGear2Button;
    Ref<WeaponSelectionUi> primaryWeaponSelection, secondaryWeaponSelection, gearWeaponSelection,
        largeGearWeaponSelection;
    Ref<Image> inspectorImage;
    Ref<Text> inspectorText;
    Ref<WeaponInfo> inspectorWeaponInfo;
    Ref<Sprite> nothingSprite;
    Ref<UIAnimation> wpUIAnimation; // of the weapon that was just picked
    Ref<GameObject> soldier;        // with what is chosen in his hands
    Ref<Transform> stand;           // for the weapon that is looked at
    Ref<LivePicture> soldierPicture, picture;

private:
    void ShowSoldier() const;
    void Inspect(const Ref<WeaponEntry>& entry) const;
    void CloseLists() const;
    void UpdateLoadoutButton(const Button& button, const Ref<WeaponEntry>& entry) const;

    int targetSlot = -1;
    Ref<WeaponEntry> selectedWeaponEntry;
    Ref<WeaponSelectedAD> selectUI; // the card of the last weapon that was picked
};
