#pragma once

#include "engine/scene/Object.h"

/// Squads whose cars drive together.
class SquadCluster : public Object
{
public:
    void Update() {}
    void Destroy() {}
};
