/*
 * Offers the loadout screen to the rest of the game through static calls on one instance, which
 * Awake sets. Choosing a weapon runs from OpenWeaponSelector to WeaponSelected, with the slot kept
 * in between; PutIn and IsLargeEntry hold the rules for what fits together and touch no state of
 * the screen.
 */
#pragma once

#include "engine/scene/Behaviour.h"
#include "weapons/LoadoutSet.h"

class Button;
class Canvas;
class RectTransform;
class Text;

/// Where the player chooses his weapons and where he enters the battle.
class LoadoutUi : public Behaviour
{
public:
    static constexpr int SLOT_PRIMARY = 0, SLOT_SECONDARY = 1, SLOT_GEAR_1 = 2, SLOT_GEAR_2 = 3,
                         SLOT_GEAR_3 = 4;

    static void Describe(Class<LoadoutUi>& type);

    void Awake() override;
    void Start() override;
    void Update() override;

    static void Show();
    static void Hide();
    static bool IsOpen();

    void OpenWeaponSelector(int slot);
    void CancelWeaponSelection();
    void WeaponSelected(const Ref<WeaponEntry>& entry);
    void OnDeployClick();

    static bool IsLargeEntry(const Ref<WeaponEntry>& entry); // takes the second and third place for gear
    static LoadoutSet PutIn(LoadoutSet loadout, int slot, const Ref<WeaponEntry>& entry);

    static inline Ref<LoadoutUi> instance;

    Ref<Button> primaryButton, secondaryButton, gear1Button, gear2Button, gear3Button, largeGear2Button;
    // weaponRow is the template for the selector's list, and its parent holds the copies.
    Ref<Button> deployButton, weaponRow;
    Ref<Text> deployText;
    Ref<GameObject> weaponSelection;
    Ref<RectTransform> minimapContainer;

private:
    void UpdateLoadout();
    static void UpdateLoadoutButton(Button& button, const Ref<WeaponEntry>& entry);

    Ref<Canvas> uiCanvas;
    // The slot being filled, one of the SLOT constants; -1 while no selection is open.
    int targetSlot = -1;
};
