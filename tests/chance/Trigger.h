#pragma once

#include "engine/math/Maths.h"
#include "engine/scene/Ref.h"

class Gambler;
class Weapon;

/// Asks after each picture whether the weapon in his hands obeys his finger.
class Trigger
{
public:
    static void ChooseWeapons(Gambler& gambler); // any that there are, for his next life
    static void FindWeapon(Gambler& gambler);    // that takes the place of his own
    static void TryWeapon(Gambler& gambler);     // one of those that he has now

    void operator()(Gambler& gambler);

private:
    Ref<Weapon> weapon;
    double lastPress = 0, lastShot = 0, due = infinity; // game time; a press must have fired then
    bool wasPressed = false, wasReady = false;
};
