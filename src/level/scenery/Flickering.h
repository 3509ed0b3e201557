#pragma once

#include "core/TimedAction.h"
#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"
#include "level/MaterialTarget.h"

class Light;
class Rigidbody;

/// The light beside it burns unsteadily: fires, worn lamps.
class LightFlicker : public Behaviour
{
public:
    static void Describe(Class<LightFlicker>& type);

    void Awake() override;
    void Update() override;

    float flickerAmount = 0, flickerSpeed = 0; // of the intensity, and in a second

protected:
    float GetNextIntensity() const;

    Ref<Light> light;

private:
    float maxIntensity = 0, minIntensity = 0;
};

/// The light of a flare: it grows bright, flickers, and goes out.
class FlareFlicker : public LightFlicker
{
public:
    static void Describe(Class<FlareFlicker>& type);

    void Awake() override;
    void Update() override;

    float fadeOutStartTime = 45, fadeOutEndTime = 55, fadeInTime = 5; // seconds

private:
    double startTime = 0;
};

/// A flare that has been fired: it rises, opens, and sinks slowly.
class FlareEffect : public Behaviour
{
public:
    static void Describe(Class<FlareEffect>& type);

    void Awake() override;
    void Start() override;
    void FixedUpdate() override;

    float launchSpeed = 20, launchRandomHorizontalSpeed = 5; // metres per second
    float activationTime = 0.3f;                             // seconds
    Ref<GameObject> activatedObject;

private:
    Routine Deploy();

    Ref<Rigidbody> rigidbody;
    bool isActivated = false;
};

/// A material glows, and doesn't, by turns: warning lights.
class EmissionBlink : public Behaviour
{
public:
    static void Describe(Class<EmissionBlink>& type);

    void Start() override;
    void Update() override;
    void SetEnabled(bool e); // begins with that half

    MaterialTarget target;
    Color onColor, offColor;
    float onTime = 1, offTime = 1; // seconds

private:
    TimedAction blinkAction{1};
    bool isOn = false;
};
