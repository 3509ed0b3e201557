#include "menus/VehicleStand.h"

#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "menus/StillModel.h"

void VehicleStand::Describe(Class<VehicleStand>& type)
{
    type.Field("vehicle", &VehicleStand::vehicle);
    type.Field("team", &VehicleStand::team);
}

void VehicleStand::Awake()
{
    StillModel::AddVehicle(vehicle, GetTransform(), team, GetGameObject().GetLayer());
}
