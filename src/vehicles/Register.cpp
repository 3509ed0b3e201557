/*
 * Makes the vehicle classes known to the engine's scene code, one Register call for each class.
 * The calls cover the vehicles themselves and the parts that sit on them: wheels, weapons,
 * controls, tracks, effects and spawners.
 */
#include "vehicles/Register.h"

#include "engine/scene/Register.h"
#include "vehicles/AnimationDrivenVehicle.h"
#include "vehicles/ArcadeCar.h"
#include "vehicles/Car.h"
#include "vehicles/CarWheel.h"
#include "vehicles/GeometryTrack.h"
#include "vehicles/Hatch.h"
#include "vehicles/IndependentRotation.h"
#include "vehicles/Joystick.h"
#include "vehicles/RigidbodyFailsafe.h"
#include "vehicles/Shifter.h"
#include "vehicles/Tank.h"
#include "vehicles/TurretSpawner.h"
#include "vehicles/Ufo.h"
#include "vehicles/UvVehicleTrackScroll.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleControl.h"
#include "vehicles/VehicleEffects.h"
#include "vehicles/VehicleFov.h"
#include "vehicles/VehicleSpawner.h"
#include "vehicles/boats/Boat.h"
#include "vehicles/boats/DirectionalDragForce.h"
#include "vehicles/boats/FloatingRigidbody.h"
#include "vehicles/boats/WaterPlaning.h"
#include "vehicles/flying/AircraftDrag.h"
#include "vehicles/flying/ControlSurface.h"
#include "vehicles/flying/Helicopter.h"
#include "vehicles/flying/Plane.h"
#include "vehicles/flying/Rotor.h"
#include "vehicles/guns/Mortar.h"
#include "vehicles/guns/MountedStabilizedTurret.h"
#include "vehicles/guns/MountedTurret.h"
#include "vehicles/guns/MountedWeapon.h"
#include "vehicles/guns/TankTurret.h"
#include "vehicles/guns/VehicleTools.h"

// Helper types that live inside a component have no entry of their own: Car::WheelConfiguration is
// described as part of the wheels field of Car.
void RegisterVehicles()
{
    // Vehicle comes ahead of ArcadeCar and Car, which derive from it, just as VehicleControl comes
    // ahead of Joystick.
    Register<Vehicle>();
    Register<CarWheel>();
    Register<ArcadeCar>();
    Register<Car>();
    Register<Tank>();
    Register<Boat>();
    Register<Helicopter>();
    Register<Plane>();
    Register<AnimationDrivenVehicle>();
    Register<AircraftDrag>();
    Register<FloatingRigidbody>();
    Register<WaterPlaning>();
    Register<DirectionalDragForce>();
    Register<MountedWeapon>();
    Register<MountedTurret>();
    Register<MountedStabilizedTurret>();
    Register<TankTurret>();
    Register<Mortar>();
    // CarHorn and AutoRepairVehicleWeapon have no include of their own name above, so removing an
    // include that looks unused can break a line here.
    Register<CarHorn>();
    Register<AutoRepairVehicleWeapon>();
    Register<VehicleSpawner>();
    Register<TurretSpawner>();
    Register<Ufo>();
    Register<VehicleControl>();
    Register<Joystick>();
    Register<ControlSurface>();
    Register<Rotor>();
    Register<Shifter>();
    Register<Hatch>();
    Register<UvVehicleTrackScroll>();
    // The same goes for the two engine-powered classes, SpeedSound and SpinWhenBurning.
    Register<EnginePoweredParticles>();
    Register<EnginePoweredWind>();
    Register<SpeedSound>();
    Register<SpinWhenBurning>();
    Register<VehicleFov>();
    Register<RigidbodyFailsafe>();
    Register<IndependentRotation>();
    Register<GeometryTrack>();
}
