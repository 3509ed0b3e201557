#pragma once

/// What a soldier has done in this battle.
struct ActorScore
{
    int kills = 0; // less those of his own side
    int deaths = 0, flags = 0, vehicles = 0;
};
