/*
 * Declares a weapon display that other code reaches through static functions; they work on ins,
 * which Awake sets, so callers need no reference of their own.
 */
#pragma once

#include "engine/scene/Behaviour.h"

#include <array>

class InGameWeaponUIItem;
class Weapon;

/// The weapons that the player carries.
class InGameWeaponBagUI : public Behaviour
{
public:
    void Awake() override;

    static void TrySetWeapons(const std::array<Ref<Weapon>, 5>& weapons);
    static void UpdateAmmo(const Weapon& weapon);
    static void selectSlotOpen();
    static void CloseSlot();

    static inline Ref<InGameWeaponBagUI> ins;

private:
    void SetWeapon(Weapon& weapon);

    std::vector<Ref<InGameWeaponUIItem>> items;
};
