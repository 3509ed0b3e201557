#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

#include <span>

class AudioClip;
class AudioMixerGroup;

/// Plays sounds where its object is.
class AudioSource : public Component
{
public:
    static void Describe(Class<AudioSource>& type);

    void OnEnable() override;
    void OnDisable() override;

    void Play(); // its clip, from the beginning
    void PlayDelayed(float seconds);
    void PlayOneShot(const Ref<AudioClip>& sound, float scale = 1); // over whatever is playing already
    void Stop();
    void StopAt(double realTime);
    void Pause() { isPaused = true; }
    void UnPause() { isPaused = false; }
    bool IsPaused() const { return isPaused; }
    bool IsPlaying() const { return playing > 0; } // also while it waits for a delay
    bool IsVirtual() const;                        // playing, but too quiet or unimportant to have a voice

    float GetTime() const; // seconds into the clip
    void SetTime(float seconds);

    /// What leaves the source right now, 1 being the loudest: its latest samples, and how strong the pitches
    /// from 0 up to half the clip's rate are in them.
    void GetOutputData(std::span<float> samples, int channel = 0) const;
    void GetSpectrumData(std::span<float> bands, int channel = 0) const;

    /// Plays once from a source of its own, which then goes.
    static AudioSource& PlayClipAtPoint(const Ref<AudioClip>& clip, const Vector3& position,
                                        float volume = 1);

    Ref<AudioClip> clip;
    Ref<AudioMixerGroup> output; // none: straight to the ears
    float volume = 1, pitch = 1;
    float spatialBlend = 1;                   // 0: as loud everywhere, and from the middle
    float panStereo = 0;                      // for what isn't spatial: -1 left, 1 right
    float minDistance = 1, maxDistance = 500; // metres: full volume up to the first, silence from the second
    float dopplerLevel = 1;
    int priority = 128; // 0 is heard first, 256 last
    bool loop = false, mute = false, playOnAwake = false, ignoreListenerVolume = false;

private:
    friend class Sounds;

    bool isPaused = false;
    double stopAt = 0; // real time; 0: when it is over
    int playing = 0;   // sounds
};
