/*
 * Runs the opening scene with four independent behaviours: a black overlay that fades, steady
 * movement, spinning, and timed spawning of props. Only the overlay looks elsewhere, taking its
 * length from GotoMenu so that the screen is black before the scene is over.
 */
#include "menus/Splash.h"

#include "engine/math/Random.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "menus/GotoMenu.h"

#include <cmath>

void Splash::Describe(Class<Splash>& type)
{
    type.Field("overlay", &Splash::overlay);
}

void Splash::Start()
{
    fadeInAction.Start();
    // The duration of GotoMenu replaces the 20 seconds from the header. Update follows at once, so
    // the overlay has its colour before the first regular update.
    endAction.StartLifetime(World::Find<GotoMenu>()->duration);
    Update();
}

void Splash::Update()
{
    // Black holds until the ratio is 0.5, is half gone at 0.75 and gone at 1. At the end it
    // returns between 2 seconds remaining and 1, so the last second is fully black.
    const float beginning = Clamp01(2 - 2 * fadeInAction.Ratio()),
                end = 1 - Clamp01(endAction.Remaining() - 1);
    overlay->color = {0, 0, 0, std::min(1.0f, beginning + end)};
}

void SplashMove::Describe(Class<SplashMove>& type)
{
    type.Field("localVelocity", &SplashMove::localVelocity);
}

void SplashMove::Update()
{
    Transform& transform = GetTransform();
    // The velocity follows the parent's axes, so the object's own rotation doesn't bend its path.
    transform.SetLocalPosition(transform.GetLocalPosition() + localVelocity * Time::delta);
}

void SplashRotor::LateUpdate()
{
    // The angle comes from the time and isn't summed up: 0.5 seconds give 500 degrees, which
    // become 140.
    const float angle = static_cast<float>(std::fmod(Time::now * ROTOR_SPEED, 360));
    GetTransform().SetLocalRotation(Quaternion::Euler({0, 0, angle}));
}

void SplashSpawnProps::Describe(Class<SplashSpawnProps>& type)
{
    type.Field("prefabs", &SplashSpawnProps::prefabs);
    type.Field("startTime", &SplashSpawnProps::startTime);
    type.Field("periodTime", &SplashSpawnProps::periodTime);
    type.Field("duration", &SplashSpawnProps::duration);
    type.Field("spawnRandomPositionMagnitude", &SplashSpawnProps::spawnRandomPositionMagnitude);
    type.Field("spawnRandomRotationMagnitude", &SplashSpawnProps::spawnRandomRotationMagnitude);
    type.Method("Spawn", &SplashSpawnProps::Spawn);
    type.Method("Stop", &SplashSpawnProps::Stop);
}

void SplashSpawnProps::Start()
{
    // The texts must match the names registered in Describe. With the default values spawning
    // begins after 3 seconds and stops 20 seconds after Start, not after the first prop.
    InvokeRepeating("Spawn", startTime, periodTime);
    Invoke("Stop", duration);
}

void SplashSpawnProps::Stop()
{
    CancelInvoke("Spawn");
}

void SplashSpawnProps::Spawn()
{
    const auto around = [](float magnitude) {
        return Vector3{Random::Range(-magnitude, magnitude), Random::Range(-magnitude, magnitude),
                       Random::Range(-magnitude, magnitude)};
    };
    const Vector3 angles = GetTransform().GetRotation().GetEuler() + around(spawnRandomRotationMagnitude);
    Instantiate(*Random::Pick(prefabs),
                {.position = GetTransform().GetPosition() + around(spawnRandomPositionMagnitude),
                 .rotation = Quaternion::Euler(angles)});
}
