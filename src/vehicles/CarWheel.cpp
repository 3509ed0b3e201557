/*
 * Simulates a sprung wheel with a ray instead of a wheel collider. UpdateWheel finds the ground
 * and stores contact, load and push for the vehicle to use, while Update just animates the model.
 * Start puts the wheel in its vehicle's list and OnDestroy takes it out.
 */
#include "vehicles/CarWheel.h"

#include "engine/math/Maths.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "vehicles/Vehicle.h"

#include <cmath>

void CarWheel::Describe(Class<CarWheel>& type)
{
    type.Field("suspensionHeight", &CarWheel::suspensionHeight);
    type.Field("wheelRadius", &CarWheel::wheelRadius);
    type.Field("suspensionAcceleration", &CarWheel::suspensionAcceleration);
    type.Field("suspensionDrag", &CarWheel::suspensionDrag);
    type.Field("wheelModel", &CarWheel::wheelModel);
    type.Field("speedSampleTransform", &CarWheel::speedSampleTransform);
    type.Field("rotate", &CarWheel::rotate);
    type.Field("invertRotation", &CarWheel::invertRotation);
    type.Field("turnAngle", &CarWheel::turnAngle);
}

void CarWheel::Awake()
{
    vehicle = GetGameObject().FindInParents<Vehicle>();
    const Transform& car = vehicle->GetTransform();
    const Vector3 raised{0, suspensionHeight, 0};
    // Kept in the vehicle's space because UpdateWheel moves this transform: a ray that started
    // from the wheel itself would shift with its own result.
    localRayOrigin = car.InverseTransformPoint(GetTransform().GetPosition()) + raised;
    localDownVector = car.InverseTransformDirection(-GetTransform().GetUp());
    localOriginPosition = GetTransform().GetLocalPosition() + raised;
}

void CarWheel::Start()
{
    vehicle->wheels.emplace_back(*this);
}

void CarWheel::UpdateWheel()
{
    const Rigidbody& body = *vehicle->rigidbody;
    // A sleeping body does not move, so the last contact and load still hold.
    if (body.IsSleeping())
        return;
    const Transform& car = vehicle->GetTransform();
    const Vector3 origin = car.TransformPoint(localRayOrigin), down = car.TransformDirection(localDownVector);
    const float length = suspensionHeight + wheelRadius;
    constexpr float steepest = 0.5f; // up part of its normal: a car that drives at a wall would climb it
    auto hit = Physics::Raycast({origin, down}, length, Layer::Scenery);
    if (hit && hit->normal.y < steepest)
        hit.reset();
    isTouchingGround = hit.has_value();
    // With height 0.5 and radius 0.3 the ray is 0.8 long, and ground at 0.6 gives a load of 0.25.
    suspensionLoad = hit ? 1 - hit->distance / length : 0;
    // In the air the push and the contact point keep their old values, so check isTouchingGround
    // before using them.
    if (!hit)
        return;

    // Sets the hub one radius above the ground: a hit at 0.6 lifts it 0.2 above its rest place,
    // one at 0.8 leaves it there.
    GetTransform().SetLocalPosition(localOriginPosition + Vector3{0, wheelRadius - hit->distance, 0});
    const float rising = car.InverseTransformDirection(body.GetPointVelocity(origin)).y;
    // The spring term points up, and drag weakens it while the car rises and strengthens it while
    // it sinks. At load 0.25 a still car gets 2.5 upwards; rising at 1 metre per second with a
    // step of 0.02 seconds, it gets 2.
    acceleration = down * ((suspensionDrag * rising * Time::delta - suspensionAcceleration) * suspensionLoad);
    touchGroundWorldPoint = hit->point;
}

void CarWheel::OnDestroy()
{
    if (vehicle)
        std::erase(vehicle->wheels, Ref<CarWheel>(*this));
}

void CarWheel::Update()
{
    constexpr float turnSpeed = 5; // per second
    if (!wheelModel)
        return;
    const float speed = speedSampleTransform
                            ? Dot(vehicle->rigidbody->GetPointVelocity(speedSampleTransform->GetPosition()),
                                  speedSampleTransform->GetForward())
                            : vehicle->LocalVelocity().z;
    const float steer = vehicle->HasDriver() ? vehicle->driverInput.x : 0;
    if (speed == 0 && turn == steer)
        return; // most cars are parked
    // 3 metres per second on a radius of 0.3 is 10 radians, about 573 degrees, a second. Wrapping
    // to within 180 degrees either way keeps the float precise on long drives.
    if (rotate)
        spin = std::remainder(
            spin + speed / wheelRadius * degreesPerRadian * Time::delta * (invertRotation ? -1 : 1), 360.0f);
    turn = MoveTowards(turn, steer, turnSpeed * Time::delta);
    wheelModel->SetLocalRotation(Quaternion::Euler({0, turn * turnAngle, spin}));
}
