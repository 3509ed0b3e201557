#pragma once

#include "ai/ways/PathfindingBoxType.h"
#include "engine/scene/Component.h"

struct Vector3;

/// Ground that ways avoid: the unit box in the space of its object.
class AvoidanceBox : public Component
{
public:
    static void Describe(Class<AvoidanceBox>& type);

    void Awake() override; // it isn't seen

    bool Contains(const Vector3& position) const;
    bool IsAvoidedBy(PathfindingBoxType traveller, const Vector3& position) const
    {
        return (applyToAllTypes || type == traveller) && Contains(position);
    }

    bool applyToAllTypes = true;
    PathfindingBoxType type = PathfindingBoxType::Infantry; // if it doesn't apply to all
    unsigned penalty = 10000;                               // 1000 per metre of detour
    bool unwalkable = false;                                // closed, whatever the penalty
};
