#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class Image;

/// The opening scene begins and ends in black.
class Splash : public Behaviour
{
public:
    static void Describe(Class<Splash>& type);

    void Start() override;
    void Update() override;

    Ref<Image> overlay;

private:
    TimedAction fadeInAction{2}, endAction{20};
};

/// Flies straight on.
class SplashMove : public Behaviour
{
public:
    static void Describe(Class<SplashMove>& type);

    void Update() override;

    Vector3 localVelocity{0, 0, 1}; // metres per second
};

/// Turns as rotors do.
class SplashRotor : public Behaviour
{
public:
    static constexpr float ROTOR_SPEED = 1000; // degrees per second

    static void Describe(Class<SplashRotor>&) {}

    void LateUpdate() override;
};

/// Throws one thing after the other into the scene.
class SplashSpawnProps : public Behaviour
{
public:
    static void Describe(Class<SplashSpawnProps>& type);

    void Start() override;
    void Spawn();
    void Stop();

    std::vector<Ref<GameObject>> prefabs;
    float startTime = 3, periodTime = 1, duration = 20;                       // seconds
    float spawnRandomPositionMagnitude = 0, spawnRandomRotationMagnitude = 0; // metres, degrees; either way
};
