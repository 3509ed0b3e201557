#pragma once

#include "engine/scene/Behaviour.h"

class AudioClip;
class AudioSource;

/// One sound in several variants, of which none is heard twice in a row.
class SoundBank : public Behaviour
{
public:
    static void Describe(Class<SoundBank>& type);

    void Start() override;

    void PlayRandom();
    void PlaySoundBank(int index);
    void SetPriority(int priority);
    void ResetPriority() { SetPriority(originalPriority); }
    void SetVolume(float volume);                     // relative to the source's own
    void MoveVolume(float targetVolume, float speed); // once a frame; speed in volumes per second
    bool IsPlaying() const;

    std::vector<Ref<AudioClip>> clips;
    Ref<AudioSource> audioSource; // none: the one beside it

private:
    int lastIndex = 0, originalPriority = 128;
    float originalVolume = 1;
};
