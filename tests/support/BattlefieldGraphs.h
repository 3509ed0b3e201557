#pragma once

#include "engine/navigation/NavWorld.h"
#include "support/Battlefield.h"

/// The battlefield as infantry, cars and boats see it, with its ladders.
struct BattlefieldGraphs
{
    enum Kind
    {
        infantry,
        car,
        boat
    };

    explicit BattlefieldGraphs(const Battlefield& field);

    static BoxSettings GetSettings(Kind kind);
    static const Surface& GetSurface(const Battlefield& field, Kind kind);

    NavWorld world;
};
