#pragma once

#include "support/TestLevel.h"

#include "engine/input/KeyCode.h"
#include "soldiers/Fighter.h"
#include "weapons/WeaponEntry.h"

/// A battle in which the player has just stepped out at a given place, looking towards the enemy's base.
struct PlayedLevel : TestLevel
{
    explicit PlayedLevel(const std::string& scene = "flat", const Vector3& place = {});
    ~PlayedLevel() { LetGo(); }

    static GameModeParameters GetPlayedParameters();
    static void LetGo(); // of every key
    static void Hold(KeyCode key, float seconds);
    static Ref<WeaponEntry> FindWeapon(WeaponSlot slot, int index); // in the catalogue, from 0

    Ref<Fighter> soldier;
};
