/*
 * Turns a box in the level into what a scan needs: its volume, the limits of its travellers and
 * the volumes closed to them. GetSettings gathers these from the fields, and calls GetVolume on
 * the box and its blockers.
 */
#include "ai/ways/PathfindingBox.h"

#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/types/EnumNames.h"

#include <algorithm>

void PathfindingBox::Describe(Class<PathfindingBox>& type)
{
    type.Field("type", &PathfindingBox::type);
    type.Field("cellSize", &PathfindingBox::cellSize);
    type.Field("characterRadius", &PathfindingBox::characterRadius);
    type.Field("climbHeight", &PathfindingBox::climbHeight);
    type.Field("coverPointSpacing", &PathfindingBox::coverPointSpacing);
    type.Field("maxSlope", &PathfindingBox::maxSlope);
    type.Field("blockers", &PathfindingBox::blockers);
    type.Field("tiled", &PathfindingBox::tiled);
    type.Field("automaticCellSize", &PathfindingBox::automaticCellSize);
}

// The type stands in front because GetTypeFromGraphName reads it back from the first letter.
std::string PathfindingBox::GetGraphName() const
{
    return NameOf(type) + " graph - " + GetGameObject().name;
}

Volume PathfindingBox::GetVolume() const
{
    // A mirrored box counts like a plain one: a scale of -4 becomes a size of 4.
    const Vector3 scale = GetTransform().GetLocalScale();
    return {GetTransform().GetPosition(), Max(scale, -scale), GetTransform().GetRotation()};
}

BoxSettings PathfindingBox::GetSettings() const
{
    // Indexed by the value of the type, so the order is infantry, car, boat, and a new type needs
    // an entry.
    constexpr float heights[] = {1.9f, 2.5f, 3}, largest = 50; // metres of headroom, and of anything else
    const bool isBoat = type == PathfindingBoxType::Boat;
    // Boats ignore climbHeight and maxSlope, so their graph keeps to almost level surfaces. A
    // radius of 80 becomes 50, one of -1 becomes 0.
    BoxSettings settings{.name = GetGraphName(),
                         .volume = GetVolume(),
                         .cellSize = cellSize,
                         .radius = std::clamp(characterRadius, 0.0f, largest),
                         .height = heights[static_cast<int>(type)],
                         .climb = isBoat ? 0.01f : std::clamp(climbHeight, 0.0f, largest),
                         .maxSlope = isBoat ? 1 : maxSlope};
    for (const Ref<PathfindingBox>& blocker : blockers)
        if (blocker)
            settings.blockers.push_back(blocker->GetVolume());
    return settings;
}
