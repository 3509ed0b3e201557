#pragma once

class Weapon;

/// The buttons on the touch screen.
class InputCancasRoot
{
public:
    static void OnWeaponChanged(const Weapon&) {}
};
