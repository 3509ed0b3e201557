/*
 * Plays one of several clips through a single AudioSource and scales its volume and priority.
 * Start finds the source, notes its own volume and priority and picks a first index; later volumes
 * are factors of the noted one. Without a source the playing and setting methods do nothing.
 */
#include "core/SoundBank.h"

#include "battle/SoundRouting.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Maths.h"
#include "engine/math/Random.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"

void SoundBank::Describe(Class<SoundBank>& type)
{
    type.Field("clips", &SoundBank::clips);
    type.Field("audioSource", &SoundBank::audioSource);
    type.Method("PlayRandom", &SoundBank::PlayRandom);
}

void SoundBank::Start()
{
    if (!audioSource)
        audioSource = FindComponent<AudioSource>();
    if (!audioSource)
        return; // mods silence things
    if (!audioSource->output)
        audioSource->output = SoundRouting::instance->worldMixerGroup;
    lastIndex = Random::RangeInt(0, static_cast<int>(clips.size()));
    originalPriority = audioSource->priority;
    originalVolume = audioSource->volume;
    if (audioSource->playOnAwake)
    {
        // The source would otherwise sound its own clip beside the chosen variant.
        audioSource->Stop();
        PlayRandom();
    }
}

void SoundBank::PlayRandom()
{
    const int count = static_cast<int>(clips.size());
    // A step of at least 1 and less than count can't land on the same clip: with 4 clips, index 3
    // and a step of 2 give 5 % 4 = 1.
    if (count > 1)
        lastIndex = (lastIndex + Random::RangeInt(1, count)) % count;
    PlaySoundBank(lastIndex);
}

void SoundBank::PlaySoundBank(int index)
{
    if (audioSource)
        audioSource->PlayOneShot(clips.at(index));
}

void SoundBank::SetPriority(int priority)
{
    if (audioSource) // whoever gets into a new vehicle comes before its first frame
        audioSource->priority = priority;
}

void SoundBank::SetVolume(float volume)
{
    if (audioSource)
        audioSource->volume = originalVolume * volume;
}

void SoundBank::MoveVolume(float targetVolume, float speed)
{
    // The speed counts in the source's absolute volume: with an original of 0.5, going from
    // silence to a target of 1 at speed 1 takes half a second.
    if (audioSource)
        audioSource->volume =
            MoveTowards(audioSource->volume, originalVolume * targetVolume, Time::delta * speed);
}

bool SoundBank::IsPlaying() const
{
    return audioSource && audioSource->IsPlaying();
}
