#pragma once

#include "engine/scene/Ref.h"
#include "player/PlayerSide.h"

class Weapon;

/// How closely he looks, and how far his mouse turns him meanwhile.
class PlayerAim : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Update() const;
    void Take(const Ref<Weapon>& weapon) const; // none: he has empty hands

private:
    float GetSensitivity() const;
    void ShadeWeapon() const;
};
