#pragma once

class FpsActorController;

/// One side of the player's controller: what it alone has to remember, and what it does. It asks the others
/// through the player. Its routines are static and take him, since they belong to him.
class PlayerSide
{
public:
    explicit PlayerSide(FpsActorController& player) : player(player) {}
    PlayerSide(const PlayerSide&) = delete;
    PlayerSide& operator=(const PlayerSide&) = delete;

protected:
    FpsActorController& player;
};
