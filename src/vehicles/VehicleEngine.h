#pragma once

#include "engine/scene/Ref.h"

class AudioClip;
class AudioSource;
template <class T>
class Class;

/// What is heard of an engine: it gains power while it is switched on, and follows pitch and throttle.
struct VehicleEngine
{
    static void Describe(Class<VehicleEngine>& type);

    void Start(const Ref<AudioSource>& source);
    void Reset();
    void Step(float seconds);
    void PlayOnce(const Ref<AudioClip>& clip);
    void RaisePriority();
    void RestorePriority();

    bool controlAudio = true;
    float powerGainSpeed = 1, pitchGainSpeed = 1, throttleGainSpeed = 2; // per second
    Ref<AudioSource> throttleAudioSource, extraAudioSource;
    Ref<AudioClip> shiftForwardClip, shiftReverseClip, ignitionClip;

    bool enabled = false;
    float power = 0, pitch = 0, throttle = 0, targetPitch = 1, targetThrottle = 0;
    Ref<AudioSource> audio;

private:
    float baseVolume = 1, basePitch = 1, baseThrottleVolume = 1, baseThrottlePitch = 1;
    int baseAudioPriority = 128;
};
