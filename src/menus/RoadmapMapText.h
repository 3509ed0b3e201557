#pragma once

#include "engine/scene/Behaviour.h"

/// The name of a map that nobody may know yet. It looks different each time.
class RoadmapMapText : public Behaviour
{
public:
    static void Describe(Class<RoadmapMapText>&) {}

    void OnEnable() override;
};
