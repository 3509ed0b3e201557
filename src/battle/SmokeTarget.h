#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Time.h"

/// Where a team wants a smoke screen.
struct SmokeTarget
{
    bool IsExpired() const { return Time::now > expireTime; }

    Vector3 position;
    double expireTime = 0; // game time
    int team = 0;
    bool deployed = false;
};
