#pragma once

#include "engine/scene/Ref.h"

class WeaponEntry;
template <class T>
class Class;

/// What a soldier takes along. None: nothing in that place.
struct LoadoutSet
{
    static void Describe(Class<LoadoutSet>& type);

    Ref<WeaponEntry> primary, secondary, gear1, gear2, gear3;
};
