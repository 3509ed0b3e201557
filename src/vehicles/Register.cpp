#include "vehicles/Register.h"

#include "engine/scene/Register.h"
#include "vehicles/ArcadeCar.h"
#include "vehicles/CarWheel.h"
#include "vehicles/Joystick.h"
#include "vehicles/MountedTurret.h"
#include "vehicles/MountedWeapon.h"
#include "vehicles/TurretSpawner.h"
#include "vehicles/Ufo.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleControl.h"
#include "vehicles/VehicleFov.h"
#include "vehicles/VehicleSpawner.h"

void RegisterVehicles()
{
    Register<Vehicle>();
    Register<CarWheel>();
    Register<ArcadeCar>();
    Register<MountedWeapon>();
    Register<MountedTurret>();
    Register<VehicleSpawner>();
    Register<TurretSpawner>();
    Register<Ufo>();
    Register<VehicleControl>();
    Register<Joystick>();
    Register<VehicleFov>();
}
