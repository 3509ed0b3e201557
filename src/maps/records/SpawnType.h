#pragma once

#include "engine/scene/types/EnumType.h"

/// When soldiers enter at a spawn place: always, or while its capture point is fought over.
enum class SpawnType
{
    Normal,
    Contested
};
inline void Describe(Enum<SpawnType>& type)
{
    type.Value("Normal", SpawnType::Normal).Value("Contested", SpawnType::Contested);
}
