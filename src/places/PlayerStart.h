#pragma once

#include "engine/math/Quaternion.h"

class SpawnPoint;

/// Where the player steps out, and what he looks at first.
struct PlayerStart
{
    /// The best of several places at a spawn point: nothing touches him, and the way to the enemy lies open.
    static PlayerStart Find(SpawnPoint& point, int team);
    static PlayerStart Find(SpawnPoint& point, const Vector3& enemy);

    /// Where a comrade steps out if the player is in his way: at his side. The number keeps them apart; those
    /// of his own squad have their place in it, and needn't change sides to form up.
    static Vector3 LeaveRoom(const Vector3& position, int number);

    Vector3 position;
    Quaternion rotation;
    float worth = -1000; // metres of free view, less for whoever has to turn round first
};
