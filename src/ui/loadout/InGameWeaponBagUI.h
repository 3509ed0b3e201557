#pragma once

#include "engine/scene/Behaviour.h"

#include <array>

class InGameWeaponUIItem;
class Weapon;

/// The weapons that the player carries. A tap on one draws it.
class InGameWeaponBagUI : public Behaviour
{
public:
    static void Describe(Class<InGameWeaponBagUI>& type);

    void Awake() override;
    void Update() override;

    static void TrySetWeapons(const std::array<Ref<Weapon>, 5>& weapons);
    static void UpdateAmmo(const Weapon& weapon);
    static void selectSlotOpen(); // on foot
    static void CloseSlot();      // in a vehicle
    void SetInputSlot(int slot);

    static inline Ref<InGameWeaponBagUI> ins;

    Ref<InGameWeaponUIItem> primaryItem, secondaryItem, largeGearItem, gear1Item, gear2Item, gear3Item;
    Ref<GameObject> CurrentWeapon; // with fingers it is seen only while the bag is closed

private:
    std::array<Ref<InGameWeaponUIItem>, 6> GetItems() const
    {
        return {primaryItem, secondaryItem, largeGearItem, gear1Item, gear2Item, gear3Item};
    }
    void SetWeapon(Weapon& weapon, int slot);

    std::array<Ref<Weapon>, 5> shown;
    int gearNumber = 0; // items filled so far
    bool isClosed = false;
};
