#pragma once

class FpsActorController;

/// One side of the player's controller: what it remembers, and what only it does. Its routines are static and
/// take the player, to whom they belong.
class PlayerPart
{
public:
    explicit PlayerPart(FpsActorController& player) : player(player) {}
    PlayerPart(const PlayerPart&) = delete;

protected:
    FpsActorController& player;
};
