#pragma once

#include "engine/scene/Ref.h"
#include "player/PlayerSide.h"

class Actor;
class Weapon;

/// Shows the name of whoever is before his weapon, and fires at enemies if the player wants that.
class PlayerAutoFire : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Update();
    bool IsFiring() const { return isFiring && FindWeapon(); }

private:
    Ref<Weapon> FindWeapon() const; // in his hands, if it can be left to itself
    void ShowName(const Ref<Actor>& soldier);

    bool isFiring = false;
    Ref<Actor> named; // whose name he sees
};
