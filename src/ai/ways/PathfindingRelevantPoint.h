#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/types/EnumType.h"

enum class PathfindingRelevantPointType
{
    Ground,
    Water
};
void Describe(Enum<PathfindingRelevantPointType>& type);

/// Somebody goes here: ways that no such point is near are closed.
class PathfindingRelevantPoint : public Component
{
public:
    static void Describe(Class<PathfindingRelevantPoint>& type);

    PathfindingRelevantPointType type = PathfindingRelevantPointType::Ground;
};
