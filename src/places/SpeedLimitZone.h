#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

/// Bots drive slowly here: the unit box in the space of its object.
class SpeedLimitZone : public Behaviour
{
public:
    static void Describe(Class<SpeedLimitZone>& type);

    void Start() override;
    void Register();
    bool IsInside(const Vector3& position) const;

    float speedMultiplier = 0.5f;
};
