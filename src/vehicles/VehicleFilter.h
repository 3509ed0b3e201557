#pragma once

class Vehicle;

/// Which vehicles may serve a purpose.
struct VehicleFilter
{
    bool VehiclePassesFilter(Vehicle& vehicle) const;

    bool landcraft = true, amphibious = true, watercraft = true, air = true, airFastmover = true;
    bool allowOnlyFromFrontlineSpawnUsage = true;
};
