#pragma once

#include "engine/scene/Ref.h"

class WeaponEntry;

/// What a soldier takes along. None: nothing in that place.
struct LoadoutSet
{
    Ref<WeaponEntry> primary, secondary, gear1, gear2, gear3;
};
