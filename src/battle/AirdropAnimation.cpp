/*
 * Plays an airdrop: something flies over, smoke rises below, and a camera looks on. Start sets off
 * the timers for the flight and the camera's slow drift, and the routine that lays the smoke.
 * Update moves the flight along and destroys the whole object when it is over. TurnCamera starts a
 * separate turn, which LateUpdate blends with the drift.
 */
#include "battle/AirdropAnimation.h"

#include "core/Extensions.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"

namespace
{
constexpr float FLIGHT_HEIGHT = 100, FLIGHT_START_END_EXTRA_HEIGHT = 130, START_POSITION = -1000,
                LEAVE_POSITION = 2000;               // metres
constexpr float DISAPPEAR_TIME = 2, FLIGHT_ETA = 10; // seconds
constexpr int SMOKE_PUFF_COUNT = 32;
} // namespace

void AirdropAnimation::Describe(Class<AirdropAnimation>& type)
{
    type.Field("flightParent", &AirdropAnimation::flightParent);
    type.Field("cameraParent", &AirdropAnimation::cameraParent);
    type.Field("smokePuffPrefab", &AirdropAnimation::smokePuffPrefab);
    type.Field("fireSmokeParticles", &AirdropAnimation::fireSmokeParticles);
    type.Field("smokePuffParticles", &AirdropAnimation::smokePuffParticles);
    type.Field("smokeDeployAudio", &AirdropAnimation::smokeDeployAudio);
    type.Field("camera", &AirdropAnimation::camera);
}

void AirdropAnimation::Start()
{
    flightAction.Start();
    arriveAction.Start();
    StartRoutine(DeploySmoke());
}

void AirdropAnimation::Update()
{
    if (flightAction.TrueDone())
        return Destroy(GetGameObject());
    const float passed = flightAction.Elapsed(), left = flightAction.Remaining();
    // Grows from nothing in the first 2 seconds and shrinks back in the last 2: after 1 second the
    // scale is 0.5.
    flightParent->SetLocalScale(Vector3(1, 1, 1) *
                                (Clamp01(passed / DISAPPEAR_TIME) * Clamp01(left / DISAPPEAR_TIME)));
    // The flight starts and ends at 230 metres and comes down to 100 once it is at least 10
    // seconds from both ends. After 5 seconds of a long flight the extra height is half of 130,
    // which makes 165.
    const float height =
        FLIGHT_HEIGHT + SmoothStep(FLIGHT_START_END_EXTRA_HEIGHT, 0,
                                   Clamp01(passed / FLIGHT_ETA) * Clamp01(left / FLIGHT_ETA));
    // Passes above the origin after a third of the flight, as -1000 + 3000 / 3 is 0.
    flightParent->SetLocalPosition({0, height, Lerp(START_POSITION, LEAVE_POSITION, flightAction.Ratio())});
}

void AirdropAnimation::TurnCamera()
{
    cameraAction.Start();
    // Holds the camera in its new direction once cameraAction has run out.
    controlCamera = true;
}

void AirdropAnimation::LateUpdate()
{
    // While the turn runs, its timer gives the share. Afterwards the flag decides, or the camera
    // would not know which end to rest at.
    const float share =
        cameraAction.TrueDone() ? (controlCamera ? 1.0f : 0.0f) : SmoothStep(0, 1, cameraAction.Ratio());
    camera->fieldOfView = Lerp(50, 30, share);
    // The drift of up to 35 degrees is added to the turn and runs from Start on. With both
    // complete the camera's angles are -20 and 185.
    cameraParent->SetLocalRotation(Quaternion::Euler(Lerp(Vector3(40, 110, 0), Vector3(-20, 150, 0), share) +
                                                     Vector3(0, 35 * arriveAction.Ratio(), 0)));
}

/// A ring of puffs that sinks towards the ground.
Routine AirdropAnimation::DeploySmoke()
{
    co_await Seconds(7.5f);
    fireSmokeParticles->Play();
    smokeDeployAudio->Play();
    co_await Seconds(1);
    smokePuffParticles->Play();
    constexpr float radius = 25; // metres
    for (int i = 0; i < SMOKE_PUFF_COUNT; ++i)
    {
        // One puff a frame spreads the work, so the ring takes 32 frames to complete, whatever
        // their length.
        co_await NextFrame();
        // Falls from 90 metres for the first puff, through 60 for the one with i = 16, to about 32
        // for the last.
        const float height =
            Clamp01((1 - static_cast<float>(i) / SMOKE_PUFF_COUNT) * 0.6f + 0.3f) * FLIGHT_HEIGHT;
        // Normalizing after the flattening puts every puff on the rim, 25 metres out, instead of
        // somewhere inside the circle.
        const Vector3 place =
            Normalize(ToGround(Random::InsideUnitSphere())) * radius + Vector3(0, height, 0);
        // The parent is this object and not flightParent, so the puffs don't follow the flight.
        Instantiate(*smokePuffPrefab, {.parent = &GetTransform(),
                                       .position = GetTransform().GetPosition() + place,
                                       .rotation = Quaternion()});
    }
}
