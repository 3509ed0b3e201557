/*
 * A set of switches that all start on, so a filter left at its defaults lets every vehicle pass.
 */
#pragma once

#include "engine/scene/types/RecordType.h"

class Vehicle;

/// Which vehicles may serve a purpose.
struct VehicleFilter
{
    static void Describe(Class<VehicleFilter>& type);
    bool VehiclePassesFilter(Vehicle& vehicle) const;

    bool landcraft = true, amphibious = true, watercraft = true, air = true, airFastmover = true;
    bool allowOnlyFromFrontlineSpawnUsage = true;
};
