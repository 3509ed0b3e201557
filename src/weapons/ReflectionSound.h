#pragma once

#include "engine/scene/types/EnumType.h"

/// The echo after a shot.
enum class ReflectionSound
{
    Auto, // as it suits the weapon
    None,
    Handgun,
    RifleSmall,
    RifleLarge,
    Launcher,
    Tank
};
void Describe(Enum<ReflectionSound>& type);
