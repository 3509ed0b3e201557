#pragma once

#include "engine/scene/types/EnumType.h"

/// Whose a place is, as maps name it.
enum class Team
{
    Neutral = -1,
    Blue,
    Red
};
inline void Describe(Enum<Team>& type)
{
    type.Value("Neutral", Team::Neutral).Value("Blue", Team::Blue).Value("Red", Team::Red);
}
