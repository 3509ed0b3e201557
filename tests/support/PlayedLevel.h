#pragma once

#include "support/TestLevel.h"

#include "core/soldier/Actor.h"
#include "engine/input/KeyCode.h"

/// A battle in which the player has just stepped out at a given place, looking towards the enemy's base.
struct PlayedLevel : TestLevel
{
    explicit PlayedLevel(const std::string& scene = "flat", const Vector3& place = {});
    ~PlayedLevel(); // lets go of every key

    static GameModeParameters GetPlayedParameters();
    static void Hold(KeyCode key, float seconds);

    Ref<Actor> soldier;
};
