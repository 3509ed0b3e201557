/*
 * Registers vehicles, their seats and their spawners with the scripting layer. Each Expose call is
 * given a table whose rows pair a name for scripts with a member, a function, or a getter and
 * setter. A row that is only a string lists plain members separated by spaces, and
 * `isEnclosed=enclosed` puts the scripts' name before the member's own. The small functions ahead
 * of ExposeVehicles serve the rows that need a type test, a side effect or a lookup in the current
 * battle.
 */
#include "battle/CurrentBattle.h"
#include "engine/physics/Rigidbody.h"
#include "localisation/Texts.h"
#include "places/Team.h"
#include "player/FpsActorController.h"
#include "player/cameras/PlayerView.h"
#include "scripting/Creations.h"
#include "scripting/Expose.h"
#include "scripting/bindings/Bindings.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "vehicles/AnimationDrivenVehicle.h"
#include "vehicles/ArcadeCar.h"
#include "vehicles/TurretSpawner.h"
#include "vehicles/VehicleSpawner.h"
#include "vehicles/boats/Boat.h"
#include "vehicles/flying/Helicopter.h"
#include "vehicles/flying/Plane.h"
#include "vehicles/guns/MountedWeapon.h"
#include "weapons/projectiles/TargetSeekingMissile.h"

namespace
{
// True for a Kind and for anything derived from it. The cast works on a pointer, so another kind
// of vehicle gives null; the same cast on the reference would throw std::bad_cast.
template <class Kind>
bool Is(Vehicle& vehicle)
{
    return dynamic_cast<Kind*>(&vehicle) != nullptr;
}

/// The player sees it at once.
void SetCameraType(Seat& seat, SeatType type)
{
    // Stored before the view is told, so that HoldHead gets a seat that already carries the new
    // type. An empty seat fails the occupant test before its controller is asked for, and for a
    // seat the player is not in only the stored type changes.
    seat.type = type;
    if (seat.occupant && seat.GetController().IsPlayer())
        FpsActorController::instance->view->HoldHead(seat);
}

Ref<GameObject> GetTurretPrefab(Team team, TurretSpawnType type)
{
    // The team's numeric value is the index. The battle is looked up on each call, so the answer
    // follows the current one, and CurrentBattle::instance must be set by then.
    return CurrentBattle::instance->teamInfo.team.at(static_cast<int>(team)).GetTurret(type);
}
} // namespace

void ExposeVehicles()
{
    Expose<VehicleSpawnType>("VehicleSpawnType");
    Expose<TurretSpawnType>("TurretSpawnType");
    Expose<SeatType>("SeatCameraType");
    // These list types get no name of their own, unlike the enums above, since scripts meet them
    // only as values of rows.
    MakeKnown<std::vector<Ref<Transform>>>();
    MakeKnown<std::vector<Ref<GameObject>>>();

    // The name goes through Texts::GetValue, so scripts read the looked-up text and not the stored
    // one. The four kind tests and the rows after them have a getter alone and are worked out
    // whenever a script reads them.
    Expose<Vehicle>("Vehicle") = {
        {"name", [](const Vehicle& vehicle) { return Texts::GetValue(vehicle.name); }},
        {"const isTurret hasCountermeasures"},
        {"health", &Vehicle::health},
        {"maxHealth", &Vehicle::maxHealth},
        {"const team", &Vehicle::ownerTeam},
        {"const rigidbody", &Vehicle::rigidbody},
        {"const seats", &Vehicle::seats},
        {"const isDead", &Vehicle::dead},
        {"const isBurning", &Vehicle::burning},
        {"const playerIsInside", &Vehicle::playerIsInside},
        {"const canSeePlayer", &Vehicle::canSeePlayer},
        {"const playerDistance", &Vehicle::playerDistance},
        {"driver", &Vehicle::Driver},
        {"hasDriver", &Vehicle::HasDriver},
        {"isEmpty", &Vehicle::IsEmpty},
        {"isFull", &Vehicle::IsFull},
        {"isAirplane", Is<Plane>},
        {"isBoat", Is<Boat>},
        {"isCar", Is<ArcadeCar>},
        {"isHelicopter", Is<Helicopter>},
        {"isInWater", &Vehicle::IsInWater},
        {"isBeingLocked", &Vehicle::IsBeingLocked},
        {"isTrackedByMissile", &Vehicle::IsBeingTrackedByMissile},
        {"avoidanceRadius", &Vehicle::GetAvoidanceCoarseRadius},
        {"Damage(source, amount)", &Vehicle::Damage},
        {"Repair(amount)", &Vehicle::Repair},
        {"GetEmptySeat(allowDriverSeat)", &Vehicle::GetEmptySeat},
        {"GetTrackingMissiles()", &Vehicle::GetTrackingMissiles},
    };
    // The two Kept rows are tied to no member of ArcadeCar. They begin at 0.5 and false, and a
    // script can set them and read them back without changing how the car drives.
    Expose<ArcadeCar>("Car") = {
        {"Car()", MakeDetached<ArcadeCar>},
        {"acceleration reverseAcceleration topSpeed accelerationTipAmount frictionTipAmount baseTurnTorque "
         "speedTurnTorque tankTurning airDrag airAngularDrag groundDrag groundAngularDrag "
         "groundSteeringDrag slideDrag brakeDrag brakeDriftMinSpeed driftByBrake driftDuration "
         "driftingSlip downforcePerSpeed extraStability isAmphibious brakeSounds suspensionShiftSounds"},
        {"inReverseGear", &ArcadeCar::inReverseGear},
        {"brakeAccelerationTriggerSpeed", Kept<float, 0.5f>()}, // older mods set them
        {"driftByAcceleration", Kept<bool, false>()},
        {"IsChangingGears()", &ArcadeCar::IsChangingGears},
    };
    Expose<Plane>("Airplane") = {
        {"Airplane()", MakeDetached<Plane>},
        {"acceleration accelerationThrottleUp accelerationThrottleDown baseLift liftGainTime "
         "perpendicularDrag autoPitchTorqueGain pitchSensitivity rollSensitivity yawSensitivity "
         "controlWhenBurning flightAltitudeMultiplier throttleEngineAudioPitchControl "
         "landingGearActivationObjects thruster"},
        {"altitude", &Plane::altitude},
        {"airbrake", &Plane::airbrake},
        {"gearsRetracted", &Plane::gearsRetracted},
        {"isAirborne", &Plane::isAirborne},
    };
    Expose<Helicopter>("Helicopter") = {
        {"Helicopter()", MakeDetached<Helicopter>},
        {"rotorForce aerodynamicLift groundEffectAcceleration extraForceWhenStopping manouverability "
         "controlWhenBurning flightAltitudeMultiplier"},
        {"altitude", &Helicopter::altitude},
    };
    // `inWater` is the boat's own field, while `isInWater` in the Vehicle table calls
    // Vehicle::IsInWater, so a change to one row does not alter the other.
    Expose<Boat>("Boat") = {
        {"Boat()", MakeDetached<Boat>},
        {"speed reverseMultiplier turnSpeed stability floatAcceleration floatDepth sinkingFloatAcceleration "
         "sinkingMaxTorque requireDeepWater floatingSamplers"},
        {"inWater", &Boat::inWater},
    };
    Expose<AnimationDrivenVehicle>("AnimationDrivenVehicle") = {
        {"AnimationDrivenVehicle()", MakeDetached<AnimationDrivenVehicle>},
        {"inputSmoothness planeInput"},
        {"Velocity()", &AnimationDrivenVehicle::Velocity},
        {"AngularVelocity()", &AnimationDrivenVehicle::AngularVelocity},
    };

    // cameraType has a setter of its own because writing Seat::type directly would leave the view
    // of a seated player as it was.
    Expose<Seat>("Seat") = {
        {"const vehicle", &Seat::vehicle},
        {"const occupant", &Seat::occupant},
        {"const activeWeapon", &Seat::activeWeapon},
        {"const weapons", &Seat::weapons},
        {"const isEnclosed=enclosed"},
        {"cameraType", [](const Seat& seat) { return seat.type; }, SetCameraType},
        {"isDriverSeat", &Seat::IsDriverSeat},
        {"isOccupied", &Seat::IsOccupied},
        {"hasWeapons", &Seat::HasAnyMountedWeapons},
        {"hasActiveWeapon", &Seat::HasActiveWeapon},
    };
    // VehicleSpawner::GetPrefab wants the team as an int; the lambda converts it so that scripts
    // can pass a Team, as they do for turrets.
    Expose<VehicleSpawner>("VehicleSpawner") = {
        {"GetPrefab(team, type)",
         [](Team team, VehicleSpawnType type) {
             return VehicleSpawner::GetPrefab(static_cast<int>(team), type);
         }},
    };
    // GetTurretPrefab takes no spawner: the prefab comes from the team's entry in the battle, not
    // from a TurretSpawner object.
    Expose<TurretSpawner>("TurretSpawner") = {
        {"activeTurret", &TurretSpawner::GetActiveTurret},
        {"GetPrefab(team, type)", GetTurretPrefab},
    };
}
