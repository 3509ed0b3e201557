/*
 * Moves an engine's power, pitch and throttle gradually towards their targets and makes its sounds
 * follow. Start has to come first, as it notes the volumes, pitches and priority that the other
 * methods scale from or restore. Step then advances everything by the time given, and Reset drops
 * it to zero at once.
 */
#include "vehicles/VehicleEngine.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Maths.h"
#include "engine/scene/Class.h"

void VehicleEngine::Describe(Class<VehicleEngine>& type)
{
    type.Field("controlAudio", &VehicleEngine::controlAudio);
    type.Field("powerGainSpeed", &VehicleEngine::powerGainSpeed);
    type.Field("pitchGainSpeed", &VehicleEngine::pitchGainSpeed);
    type.Field("throttleGainSpeed", &VehicleEngine::throttleGainSpeed);
    type.Field("throttleAudioSource", &VehicleEngine::throttleAudioSource);
    type.Field("extraAudioSource", &VehicleEngine::extraAudioSource);
    type.Field("shiftForwardClip", &VehicleEngine::shiftForwardClip);
    type.Field("shiftReverseClip", &VehicleEngine::shiftReverseClip);
    type.Field("ignitionClip", &VehicleEngine::ignitionClip);
}

void VehicleEngine::Start(const Ref<AudioSource>& source)
{
    audio = source;
    if (audio)
    {
        baseVolume = audio->volume;
        basePitch = audio->pitch;
        baseAudioPriority = audio->priority;
    }
    if (throttleAudioSource)
    {
        baseThrottleVolume = throttleAudioSource->volume;
        baseThrottlePitch = throttleAudioSource->pitch;
    }
    // Must come last: it zeroes the volumes and pitch that were just noted.
    Reset();
}

void VehicleEngine::Reset()
{
    // The field enabled is left alone, so an engine still switched on gains power again with the
    // next Step.
    pitch = power = throttle = targetThrottle = 0;
    if (throttleAudioSource)
        throttleAudioSource->volume = 0;
    if (!controlAudio || !audio)
        return;
    audio->pitch = audio->volume = 0;
    audio->SetEnabled(false);
}

void VehicleEngine::Step(float seconds)
{
    // Gains are per second: at 0.5, full power takes two seconds.
    power = MoveTowards(power, enabled ? 1 : 0, powerGainSpeed * seconds);
    pitch = MoveTowards(pitch, targetPitch, pitchGainSpeed * seconds);
    throttle = MoveTowards(throttle, targetThrottle, throttleGainSpeed * seconds);
    if (controlAudio && audio)
    {
        // Power counts for both pitch and volume, so a dying engine sinks in tone as it fades.
        audio->pitch = basePitch * pitch * power;
        audio->volume = baseVolume * power;
        if (audio->IsEnabled() != (power > 0))
            audio->SetEnabled(power > 0);
    }
    if (throttleAudioSource)
    {
        throttleAudioSource->volume = baseThrottleVolume * throttle;
        // An idle throttle sounds at half the base pitch, a throttle of 0.5 at three quarters and
        // a full one at the base pitch.
        throttleAudioSource->pitch = (0.5f + 0.5f * throttle) * baseThrottlePitch;
    }
}

void VehicleEngine::PlayOnce(const Ref<AudioClip>& clip)
{
    if (clip && extraAudioSource)
        extraAudioSource->PlayOneShot(clip);
}

/// The player hears his own engine before anything else.
void VehicleEngine::RaisePriority()
{
    // A lower number means a higher priority.
    constexpr int high = 1;
    for (const Ref<AudioSource>& source : {audio, extraAudioSource, throttleAudioSource})
        if (source)
            source->priority = high;
}

void VehicleEngine::RestorePriority()
{
    if (audio)
        audio->priority = baseAudioPriority;
    // Only the main source's priority was noted. The others are ranked just behind it: with 128
    // there, they get 129 and 130.
    if (throttleAudioSource)
        throttleAudioSource->priority = baseAudioPriority + 1;
    if (extraAudioSource)
        extraAudioSource->priority = baseAudioPriority + 2;
}
