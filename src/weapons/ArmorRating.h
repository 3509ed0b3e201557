#pragma once

#include "engine/scene/types/EnumType.h"

/// What it takes to harm something, and what a shot can harm.
enum class ArmorRating
{
    SmallArms,
    HeavyArms,
    AntiTank
};
void Describe(Enum<ArmorRating>& type);
