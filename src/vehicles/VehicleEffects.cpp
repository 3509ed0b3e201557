/*
 * Lets particles, wind, sound and tumbling follow the state of a vehicle. The components find what
 * they follow in Awake. Particles, wind and sound also note their configured strength there as the
 * full amount, then start from zero and scale it by engine power or speed in Update.
 * SpinWhenBurning instead draws a random torque once and applies it in the physics step.
 */
#include "vehicles/VehicleEffects.h"

#include "core/ModFailures.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Downwash.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "vehicles/Vehicle.h"

void EnginePoweredParticles::Describe(Class<EnginePoweredParticles>& type)
{
    type.Field("enginePowerControlsEmissionRate", &EnginePoweredParticles::enginePowerControlsEmissionRate);
}

void EnginePoweredParticles::Awake()
try
{
    vehicle = GetGameObject().FindInParents<Vehicle>();
    emission = FindComponent<Particles>();
    if (!emission)
    {
        // Disabled before the throw, so that Update doesn't go on running without particles.
        SetEnabled(false);
        throw std::runtime_error("EnginePoweredParticles has no ParticleSystem Component next to it.");
    }
    rateOverTime = emission->rate;
    rateOverDistance = emission->rateOverDistance;
    // The system plays from the start but emits nothing; Update only has to change the rates.
    Emit(0);
    emission->Play();
}
catch (const std::exception& error)
{
    HandleModException(error);
}

void EnginePoweredParticles::Update()
{
    const float power = vehicle->engine.power;
    // Without power nothing is emitted in either mode. At a power of 0.4 the flag gives 40 percent
    // of the rate, and its absence the full rate.
    Emit(enginePowerControlsEmissionRate || power == 0 ? power : 1);
}

void EnginePoweredParticles::Emit(float share)
{
    if (!emission)
        return; // scripts may have removed it
    // Scaled from the stored rate, not the current one, or the shares would multiply from frame to
    // frame.
    emission->rate = rateOverTime * share;
    emission->rateOverDistance = rateOverDistance * share;
}

void EnginePoweredWind::Awake()
{
    vehicle = GetGameObject().FindInParents<Vehicle>();
    wind = GetComponent<Downwash>();
    strongest = wind->strength;
    wind->strength = 0;
}

void EnginePoweredWind::Update()
{
    wind->strength = strongest * vehicle->engine.power;
}

void SpeedSound::Describe(Class<SpeedSound>& type)
{
    type.Field("minSpeed", &SpeedSound::minSpeed);
    type.Field("maxSpeed", &SpeedSound::maxSpeed);
}

void SpeedSound::Awake()
{
    rigidbody = GetGameObject().FindInParents<Rigidbody>();
    audio = GetComponent<AudioSource>();
    // Replaces the default with the source's own volume, which must be read before it is silenced.
    maxVolume = audio->volume;
    audio->volume = 0;
    audio->Stop();
}

void SpeedSound::Update()
{
    // With the defaults, 7.5 m/s lies halfway between 5 and 10 and gives half the volume.
    const float share = InverseLerp(minSpeed, maxSpeed, Length(rigidbody->GetVelocity()));
    // The volume changes by at most 1 per second, so sudden stops fade out.
    audio->volume = MoveTowards(audio->volume, share * maxVolume, Time::delta);
    // Play and Stop are called only when the state changes, not in every frame.
    if (audio->IsPlaying() == (audio->volume > 0))
        return;
    if (audio->volume > 0)
        audio->Play();
    else
        audio->Stop();
}

void SpinWhenBurning::Describe(Class<SpinWhenBurning>& type)
{
    type.Field("minTorque", &SpinWhenBurning::minTorque);
    type.Field("maxTorque", &SpinWhenBurning::maxTorque);
    type.Field("allowFlipX", &SpinWhenBurning::allowFlipX);
    type.Field("allowFlipY", &SpinWhenBurning::allowFlipY);
    type.Field("allowFlipZ", &SpinWhenBurning::allowFlipZ);
}

void SpinWhenBurning::Awake()
{
    vehicle = GetComponent<Vehicle>();
    const auto draw = [](float low, float high, bool mayFlip) {
        const float value = Random::Range(low, high);
        return mayFlip && Random::Value() < 0.5f ? -value : value;
    };
    // Drawn once, so the vehicle keeps tumbling the same way for as long as it burns.
    torque.x = draw(minTorque.x, maxTorque.x, allowFlipX);
    torque.y = draw(minTorque.y, maxTorque.y, allowFlipY);
    torque.z = draw(minTorque.z, maxTorque.z, allowFlipZ);
}

void SpinWhenBurning::FixedUpdate()
{
    // The spin weakens with the engine and ends with death. As an acceleration it doesn't depend
    // on mass.
    if (vehicle->burning && !vehicle->dead)
        vehicle->rigidbody->AddRelativeTorque(torque * vehicle->engine.power, ForceMode::Acceleration);
}
