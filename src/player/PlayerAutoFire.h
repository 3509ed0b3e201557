#pragma once

#include "engine/scene/Ref.h"
#include "player/PlayerSide.h"

class Actor;

/// Shows the name of whoever is before his weapon, and fires at enemies if the player wants that.
class PlayerAutoFire : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Update();
    bool IsFiring() const { return isFiring; }

private:
    bool isFiring = false;
    Ref<Actor> named; // whose name he sees
};
