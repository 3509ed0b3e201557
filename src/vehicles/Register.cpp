#include "vehicles/Register.h"

#include "engine/scene/Register.h"
#include "vehicles/TurretSpawner.h"
#include "vehicles/Ufo.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"

void RegisterVehicles()
{
    Register<Vehicle>();
    Register<VehicleSpawner>();
    Register<TurretSpawner>();
    Register<Ufo>();
}
