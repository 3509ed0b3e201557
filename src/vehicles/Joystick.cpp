/*
 * Tilts a cockpit stick after the pilot's input. The movement is eased at moveSpeed, then the
 * angles pass through a mean filter; with the seat empty the target is zero and the stick returns
 * to centre.
 */
#include "vehicles/Joystick.h"

#include "core/ModFailures.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "soldiers/ActorController.h"
#include "soldiers/Seat.h"

void Joystick::Describe(Class<Joystick>& type)
{
    type.Field("driverSeat", &Joystick::driverSeat);
    type.Field("maxAngle", &Joystick::maxAngle);
    type.Field("moveSpeed", &Joystick::moveSpeed);
}

void Joystick::Update()
try
{
    Vector2 target;
    if (driverSeat && driverSeat->IsOccupied())
    {
        const Vector4 input = driverSeat->GetController().AirplaneInput();
        target = {ClampUnit(input.z), ClampUnit(input.w)};
    }
    const float step = moveSpeed * Time::delta;
    const Vector3 moved =
        MoveTowards(Vector3{movement.x, movement.y, 0}, Vector3{target.x, target.y, 0}, step);
    movement = {moved.x, moved.y};
    const Vector3 angles = GetTransform().GetLocalRotation().GetEuler();
    const bool rolls = vehicleInputType == VehicleInput::Helicopter;
    // Helicopter sticks lean sideways about z, others about y, and the unused axis keeps its
    // angle. DeltaAngle turns 350 into -10, so the filter does not average across the jump at 360.
    const Vector3 wanted{movement.y * maxAngle, rolls ? DeltaAngle(0, angles.y) : movement.x * maxAngle,
                         rolls ? -movement.x * maxAngle : DeltaAngle(0, angles.z)};
    GetTransform().SetLocalRotation(Quaternion::Euler(filteredEuler.Tick(wanted)));
}
catch (const std::exception& error)
{
    HandleModException(error);
}
