#pragma once

#include "weapons/Weapon.h"

/// Is loaded one shell after the other, and can fire in between.
class ShellLoadedWeapon : public Weapon
{
public:
    static void Describe(Class<ShellLoadedWeapon>& type);

    void Reload(bool overrideHolstered = false) override;
    void NewShell(); // one more is in

    float aiReloadTimePerShell = 0.4f; // seconds
};
