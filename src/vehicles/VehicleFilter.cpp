/*
 * Sorts a vehicle into one category and answers with the flag of that category, after a separate
 * test for vehicles reserved for frontline spawns.
 */
#include "vehicles/VehicleFilter.h"

#include "engine/scene/Class.h"
#include "soldiers/TargetType.h"
#include "vehicles/Vehicle.h"

void VehicleFilter::Describe(Class<VehicleFilter>& type)
{
    type.Field("landcraft", &VehicleFilter::landcraft);
    type.Field("amphibious", &VehicleFilter::amphibious);
    type.Field("watercraft", &VehicleFilter::watercraft);
    type.Field("air", &VehicleFilter::air);
    type.Field("airFastmover", &VehicleFilter::airFastmover);
    type.Field("allowOnlyFromFrontlineSpawnUsage", &VehicleFilter::allowOnlyFromFrontlineSpawnUsage);
}

bool VehicleFilter::VehiclePassesFilter(Vehicle& vehicle) const
{
    if (vehicle.aiUseStrategy == AiUseStrategy::OnlyFromFrontlineSpawn && !allowOnlyFromFrontlineSpawnUsage)
        return false;
    // Asked before watercraft, so a vehicle that answers yes to both is judged by the amphibious
    // flag alone.
    if (vehicle.IsAmphibious())
        return amphibious;
    if (vehicle.IsWatercraft())
        return watercraft;
    // Whatever is neither kind of air target counts as landcraft.
    return vehicle.targetType == TargetType::AirFastMover ? airFastmover
           : vehicle.targetType == TargetType::Air        ? air
                                                          : landcraft;
}
