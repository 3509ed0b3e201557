#pragma once

#include "engine/scene/Behaviour.h"

class AudioClip;
class AudioSource;

/// Plays on from scene to scene, until a later one takes its place. Somebody else chooses the tune.
class BackGroundMusic : public Behaviour
{
public:
    static void Describe(Class<BackGroundMusic>& type);

    void Start() override;
    void Update() override;       // it waits while a battle has music of its own
    static void ChangeBgm(int i); // a tune that isn't there is silence

    static inline Ref<BackGroundMusic> instance;

    std::vector<Ref<AudioClip>> BGMs;

private:
    Ref<AudioSource> audioSource;
};

/// Plays its tunes one after the other.
class MenuMusic : public Behaviour
{
public:
    static void Describe(Class<MenuMusic>& type);

    void Update() override;
    void Play();

    Ref<AudioSource> audio;
    std::vector<Ref<AudioClip>> clips;
    int index = 0; // of the next one
};

/// Whoever has found the tape hears its music in the menu.
class MusicSwitch : public Behaviour
{
public:
    static constexpr const char* KEY = "unlockedmusic";

    static void Describe(Class<MusicSwitch>& type);

    void Awake() override;

    Ref<GameObject> backgroundSound, backgroundMusic;
};
