#pragma once

#include "ui/loadout/WeaponSelectionUi.h"

/// The lists of the armoury, where every place has a weapon.
class WeaponSelectionUiMenu : public WeaponSelectionUi
{
public:
    static void Describe(Class<WeaponSelectionUiMenu>&) {}

protected:
    bool OffersNothing() const override { return false; }
    void Report(const Ref<WeaponEntry>& entry, WeaponSelectedAD& card) const override;
};
