/*
 * Lists the kinds of battle and declares their description.
 */
#pragma once

#include "engine/scene/types/EnumType.h"

enum class GameModeType
{
    PointMatch,
    Domination,
    Skirmish,
    SpecOps,
    Haunted,
    Battalion,
    Test
};
void Describe(Enum<GameModeType>& type);
