/*
 * Moves a vehicle by the motion of its animation. Update turns the driver's input into animator
 * parameters; FixedUpdate takes the animator's velocity and turning back and moves the character
 * controller with them. The vehicle's own velocity field holds only the fall. Velocity is both
 * what FixedUpdate moves by and what others are told.
 */
#include "vehicles/AnimationDrivenVehicle.h"

#include "engine/animation/Animator.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Class.h"
#include "soldiers/ActorController.h"

#include <algorithm>

void AnimationDrivenVehicle::Describe(Class<AnimationDrivenVehicle>& type)
{
    type.Field("inputSmoothness", &AnimationDrivenVehicle::inputSmoothness);
    type.Field("planeInput", &AnimationDrivenVehicle::planeInput);
}

void AnimationDrivenVehicle::Awake()
{
    Vehicle::Awake();
    constexpr int longest = 1000; // frames: scripts may ask for any number
    // With 0 or less there is no filter, and Update passes the input on as it is.
    if (inputSmoothness > 0)
        inputFilter.emplace(std::min(inputSmoothness, longest));
    controller = GetComponent<CharacterController>();
}

void AnimationDrivenVehicle::Update()
{
    Vehicle::Update();
    if (dead || !animator) // without one it stands still
        return;
    Vector3 way;
    bool sprints = false, jumps = false, crouches = false;
    float lean = 0;
    if (HasDriver())
    {
        ActorController& driver = GetDriverController();
        const Vector2 input = driver.CarInput();
        way = {ClampUnit(input.x), ClampUnit(input.y), 0};
        sprints = driver.HoldingSprint();
        jumps = driver.Jump();
        crouches = driver.Crouch();
        lean = driver.Lean();
        driverInput = ClampUnit(planeInput ? driver.AirplaneInput() : driver.HelicopterInput());
    }
    // Runs without a driver too, on a zero input, so the walk fades out over some frames after he
    // leaves.
    if (inputFilter)
        way = inputFilter->Tick(way);
    animator->SetFloat("input forward", way.y);
    animator->SetFloat("input right", way.x);
    animator->SetFloat("lean", lean);
    animator->SetBool("moving", way != Vector3());
    animator->SetBool("sprint", sprints);
    animator->SetBool("jump", jumps);
    animator->SetBool("crouch", crouches);
    animator->SetBool("touching ground", controller->IsGrounded());
}

void AnimationDrivenVehicle::FixedUpdate()
{
    Vehicle::FixedUpdate();
    // An empty one standing still on the ground needs no move. In the air it goes on, so it still
    // falls.
    if (dead || !animator ||
        (IsEmpty() && controller->IsGrounded() && Length(animator->GetVelocity()) < 0.01f))
        return;
    // The fall starts again from zero at each landing. In the air, with gravity 10 and a step of
    // 0.02 seconds, it gains 0.2 metres per second each step.
    velocity = controller->IsGrounded() ? Vector3() : velocity + Physics::gravity * Time::delta;
    controller->Move(Velocity() * Time::delta);
    const float turn = animator->GetAngularVelocity().y * degreesPerRadian * Time::delta;
    // Only the heading is kept and turned; pitch and roll are set to 0, so it stays upright on
    // slopes.
    GetTransform().SetRotation(Quaternion::Euler({0, GetTransform().GetRotation().GetEuler().y + turn, 0}));
}

/// Always a little downwards, which keeps it on the ground.
Vector3 AnimationDrivenVehicle::Velocity() const
{
    return animator ? velocity + animator->GetVelocity() - Vector3::up * 0.1f : Vector3();
}

Vector3 AnimationDrivenVehicle::AngularVelocity() const
{
    return animator ? animator->GetAngularVelocity() : Vector3();
}
