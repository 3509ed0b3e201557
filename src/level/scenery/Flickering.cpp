/*
 * Lights that waver, a flare that is shot up and sinks, and a material that blinks. A flicker
 * moves the light's intensity a small step each frame towards a new random value, and FlareFlicker
 * multiplies this by its fades. FlareEffect sets its speed at the start, waits in a routine, and
 * from then on lets FixedUpdate hold it up.
 */
#include "level/scenery/Flickering.h"

#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"

void LightFlicker::Describe(Class<LightFlicker>& type)
{
    type.Field("flickerAmount", &LightFlicker::flickerAmount);
    type.Field("flickerSpeed", &LightFlicker::flickerSpeed);
}

void LightFlicker::Awake()
{
    light = FindComponent<Light>();
    // The bounds are taken once, from the intensity that the light has now: 2 with an amount of
    // 0.5 flickers between 1.5 and 2.5.
    maxIntensity = light->intensity + flickerAmount;
    minIntensity = light->intensity - flickerAmount;
}

float LightFlicker::GetNextIntensity() const
{
    // The random value is a direction more than a goal: at a speed of 3 and a frame of 0.02
    // seconds, the light changes by at most 0.06.
    return MoveTowards(light->intensity, Random::Range(minIntensity, maxIntensity),
                       Time::delta * flickerSpeed);
}

void LightFlicker::Update()
{
    light->intensity = GetNextIntensity();
}

void FlareFlicker::Describe(Class<FlareFlicker>& type)
{
    type.Field("fadeOutStartTime", &FlareFlicker::fadeOutStartTime);
    type.Field("fadeOutEndTime", &FlareFlicker::fadeOutEndTime);
    type.Field("fadeInTime", &FlareFlicker::fadeInTime);
}

void FlareFlicker::Awake()
{
    // The base finds the light and the bounds, which Update needs.
    LightFlicker::Awake();
    startTime = Time::now;
}

void FlareFlicker::Update()
{
    const auto age = static_cast<float>(Time::now - startTime);
    // The first range is given backwards, so it falls with age: with the default times it is 1 at
    // 45 seconds, 0.5 at 50 and 0 at 55.
    light->intensity = InverseLerp(fadeOutEndTime, fadeOutStartTime, age) * InverseLerp(0, fadeInTime, age) *
                       GetNextIntensity();
}

void FlareEffect::Describe(Class<FlareEffect>& type)
{
    type.Field("launchSpeed", &FlareEffect::launchSpeed);
    type.Field("launchRandomHorizontalSpeed", &FlareEffect::launchRandomHorizontalSpeed);
    type.Field("activationTime", &FlareEffect::activationTime);
    type.Field("activatedObject", &FlareEffect::activatedObject);
}

void FlareEffect::Awake()
{
    rigidbody = FindComponent<Rigidbody>();
}

void FlareEffect::Start()
{
    // Chance picks only the direction; normalizing keeps the sideways speed at
    // launchRandomHorizontalSpeed.
    const Vector3 aside = Normalize(ToGround(Random::InsideUnitSphere()));
    rigidbody->SetVelocity(Vector3::up * launchSpeed + aside * launchRandomHorizontalSpeed);
    StartRoutine(Deploy());
}

Routine FlareEffect::Deploy()
{
    constexpr float DRAG_AIR = 0.5f;
    rigidbody->useGravity = true;
    co_await Seconds(activationTime);
    // From here on FixedUpdate pushes against gravity.
    isActivated = true;
    activatedObject->SetActive(true);
    rigidbody->drag = DRAG_AIR;
}

void FlareEffect::FixedUpdate()
{
    constexpr float DRAG_FALLING = 2, COUNTERACT_GRAVITY_AMOUNT = 0.92f;
    // 8 percent of gravity is left. With a gravity of 9.81 and linear drag of 2, the flare settles
    // at about 0.4 metres per second.
    if (isActivated)
        rigidbody->AddForce(-Physics::gravity * COUNTERACT_GRAVITY_AMOUNT, ForceMode::Acceleration);
    // Tested at each step, so the stronger drag replaces the one from Deploy as soon as the flare
    // sinks.
    if (rigidbody->GetVelocity().y < 0)
        rigidbody->drag = DRAG_FALLING;
}

void EmissionBlink::Describe(Class<EmissionBlink>& type)
{
    type.Field("target", &EmissionBlink::target);
    type.Field("onColor", &EmissionBlink::onColor);
    type.Field("offColor", &EmissionBlink::offColor);
    type.Field("onTime", &EmissionBlink::onTime);
    type.Field("offTime", &EmissionBlink::offTime);
    type.Method("SetEnabled", &EmissionBlink::SetEnabled);
}

void EmissionBlink::Start()
{
    SetEnabled(false);
}

// This picks a half of the blinking and starts its time afresh. It doesn't stop the component:
// Update changes to the other half when the time is over.
void EmissionBlink::SetEnabled(bool e)
{
    isOn = e;
    blinkAction.StartLifetime(isOn ? onTime : offTime);
    target.Get()->SetColor("_EmissionColor", isOn ? onColor : offColor);
}

void EmissionBlink::Update()
{
    if (blinkAction.TrueDone())
        SetEnabled(!isOn);
}
