/*
 * Moves a boat through the physics step: buoyancy first, then the decision whether it may rest,
 * then the driver's input. FixedUpdate sets inWater from the samplers, and that chooses between
 * Drive on the water and PushOff on land. Die starts a timed sinking, after which Sink supplies a
 * changing lift in place of the steady one. Three timers carry state between steps: how far it has
 * sunk, whether it was in water lately, and how long it has lain still.
 */
#include "vehicles/boats/Boat.h"

#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "soldiers/ActorController.h"
#include "vehicles/boats/FloatingRigidbody.h"

#include <algorithm>
#include <cmath>

void Boat::Describe(Class<Boat>& type)
{
    type.Field("floatAcceleration", &Boat::floatAcceleration);
    type.Field("sinkingFloatAcceleration", &Boat::sinkingFloatAcceleration);
    type.Field("sinkingMaxTorque", &Boat::sinkingMaxTorque);
    type.Field("floatDepth", &Boat::floatDepth);
    type.Field("speed", &Boat::speed);
    type.Field("reverseMultiplier", &Boat::reverseMultiplier);
    type.Field("turnSpeed", &Boat::turnSpeed);
    type.Field("stability", &Boat::stability);
    type.Field("requireDeepWater", &Boat::requireDeepWater);
    type.Field("floatingSamplers", &Boat::floatingSamplers);
}

void Boat::Awake()
{
    Vehicle::Awake();
    // A centre of mass below the origin lets the lift set a heeling hull upright; more stability
    // puts it lower.
    rigidbody->SetCenterOfMass({0, -stability, 0});
    comeToRestAction.Start();
}

void Boat::FixedUpdate()
{
    Vehicle::FixedUpdate();
    if (!dead && IsEmpty() && rigidbody->IsSleeping()) // pushing would keep it awake for ever
    {
        // A sleeping boat skips the water test, so its last result is renewed here. Otherwise
        // IsInWater would turn false once the timer ran out.
        if (inWater)
            inWaterAction.Start();
        return;
    }
    const float lift = isSinking ? Sink() : floatAcceleration;
    // At least two samplers must be wet; a single one doesn't count as being in the water.
    inWater = FloatingRigidbody::ApplyFloatingPhysics(floatingSamplers, *rigidbody, floatDepth, lift) > 1;
    if (inWater)
        inWaterAction.Start();
    if (dead)
        return;
    // Someone aboard or any movement restarts the wait, so the boat must be empty and still for
    // the whole of it before it may sleep.
    if (!IsEmpty() || !IsStill())
        comeToRestAction.Start();
    else if (comeToRestAction.TrueDone())
    {
        if (!inWater || IsAground())
            return rigidbody->Sleep();
        comeToRestAction.Start(); // it goes on rocking
    }
    engine.targetPitch = HasDriver() ? 0.7f : 0;
    if (HasDriver())
        inWater ? Drive() : PushOff();
}

bool Boat::IsAground() const
{
    // The ray starts half a metre above the sampler, so that ground the sampler has sunk into is
    // still hit, and ends 5 centimetres below it.
    constexpr float above = 0.5f, below = 0.05f; // metres
    return std::ranges::any_of(floatingSamplers, [&](const Ref<Transform>& sampler) {
        const Ray down{sampler->GetPosition() + Vector3::up * above, -Vector3::up};
        return Physics::Raycast(down, above + below, Layer::Scenery).has_value();
    });
}

void Boat::Drive()
{
    const Vector2 input = GetDriverController().BoatInput();
    const float turn = input.x * engine.power;
    // Full reverse at full power with a multiplier of 0.5 gives -0.5, half the push of full ahead.
    const float throttle = input.y * engine.power * (input.y < 0 ? reverseMultiplier : 1);
    driverInput = {turn, throttle, 0, 0};
    // Flattened to the ground, so a raised bow doesn't drive the boat up out of the water.
    rigidbody->AddForce(Normalize(ToGround(GetTransform().GetForward())) * (speed * throttle),
                        ForceMode::Acceleration);
    rigidbody->AddTorque(GetTransform().GetUp() * (turnSpeed * turn), ForceMode::Acceleration);
    // Turning counts half as much as throttle: a full turn alone gives 1.15, full throttle gives
    // 1.3, and both together stay at 1.3.
    engine.targetPitch = 1 + 0.3f * Clamp01(0.5f * std::abs(turn) + std::abs(throttle));
}

/// Whoever has run ashore gets back into the water the way he came.
void Boat::PushOff()
{
    constexpr float push = 9, fastest = 1.5f; // metres per second squared, metres per second
    const Vector3 back = -Normalize(ToGround(GetTransform().GetForward()));
    const float throttle = GetDriverController().BoatInput().y;
    // Only reverse input helps, and only below the speed limit and with the hull touching the
    // ground.
    if (throttle < 0 && Dot(rigidbody->GetVelocity(), back) < fastest && IsAground())
        rigidbody->AddForce(back * (push * -throttle), ForceMode::Acceleration);
}

/// Tilts the hull, and gives what still carries it.
float Boat::Sink()
{
    const float share = sinkAction.Ratio(), upright = Clamp01(GetTransform().GetUp().y);
    rigidbody->AddRelativeTorque(sinkTorque * (share * upright), ForceMode::Acceleration);
    // With a share of 0.5 and the default values the lift is 12, halfway from 15 to 9. The torque
    // grows with the share too, but fades as the hull tips over and ends once it lies on its side.
    return Lerp(floatAcceleration, sinkingFloatAcceleration, share);
}

void Boat::Die(Ref<Actor> killer)
{
    Vehicle::Die(killer);
    sinkAction.StartLifetime(Random::Range(5, 10));
    sinkTorque = Normalize(Random::InsideUnitSphere()) * sinkingMaxTorque;
    // Little of the torque goes into spinning about the upright axis, so the hull mostly rolls and
    // pitches.
    sinkTorque.y *= 0.1f;
    isSinking = true;
}

void Boat::PlayImpactSound(const Vector3& position)
{
    if (!dead)
        Vehicle::PlayImpactSound(position);
}

/// A moving boat says no, since others ask whether it lies there and waits.
bool Boat::IsInWater() const
{
    return !inWaterAction.TrueDone() && Length(rigidbody->GetVelocity()) < 0.1f;
}
