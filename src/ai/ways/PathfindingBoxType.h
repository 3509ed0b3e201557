#pragma once

#include "engine/scene/types/EnumType.h"

/// Who walks or drives on a navigation graph.
enum class PathfindingBoxType
{
    Infantry,
    Car,
    Boat
};
inline void Describe(Enum<PathfindingBoxType>& type)
{
    type.Value("Infantry", PathfindingBoxType::Infantry);
    type.Value("Car", PathfindingBoxType::Car).Value("Boat", PathfindingBoxType::Boat);
}
