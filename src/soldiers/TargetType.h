#pragma once

#include "engine/scene/types/EnumType.h"

/// What weapons and bots tell apart when they choose whom to fight.
enum class TargetType
{
    Infantry,
    InfantryGroup,
    Unarmored, // from here on vehicles, and whoever sits in them
    Armored,
    Air,
    AirFastMover
};
void Describe(Enum<TargetType>& type);
