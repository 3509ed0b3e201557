#pragma once

#include "engine/scene/Ref.h"

#include <array>

class Weapon;

/// The weapons that the player carries, and his way to pick one.
class InGameWeaponBagUI
{
public:
    static void TrySetWeapons(const std::array<Ref<Weapon>, 5>&) {}
    static void UpdateAmmo(const Weapon&) {}
    static void selectSlotOpen() {}
    static void CloseSlot() {}
};
