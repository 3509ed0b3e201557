#pragma once

#include "engine/scene/Behaviour.h"

class AudioSource;

/// Plays the sound of its object again and again.
class RepeatAudio : public Behaviour
{
public:
    static void Describe(Class<RepeatAudio>& type);

    void Start() override;
    void Play();

    float startTime = 1, repeatTime = 30; // seconds
};

/// Plays the sound of its object a while after it has come.
class PlayAudioAfterDelay : public Behaviour
{
public:
    static void Describe(Class<PlayAudioAfterDelay>& type);

    void OnEnable() override { Invoke("Play", delay); }
    void OnDisable() override { CancelInvoke(); }
    void Play();

    float delay = 0; // seconds
};
