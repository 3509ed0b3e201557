/*
 * Plays the AudioSource beside the component by timer: RepeatAudio starts a repeating call in
 * Start, while PlayAudioAfterDelay asks for one call at each enabling and drops it when disabled.
 */
#include "core/TimedSounds.h"

#include "engine/audio/AudioSource.h"
#include "engine/scene/Class.h"

void RepeatAudio::Describe(Class<RepeatAudio>& type)
{
    type.Field("startTime", &RepeatAudio::startTime);
    type.Field("repeatTime", &RepeatAudio::repeatTime);
    type.Method("Play", &RepeatAudio::Play);
}

void RepeatAudio::Start()
{
    InvokeRepeating("Play", startTime, repeatTime);
}

void RepeatAudio::Play()
{
    GetComponent<AudioSource>().Play();
}

void PlayAudioAfterDelay::Describe(Class<PlayAudioAfterDelay>& type)
{
    type.Field("delay", &PlayAudioAfterDelay::delay);
    type.Method("Play", &PlayAudioAfterDelay::Play);
}

void PlayAudioAfterDelay::Play()
{
    GetComponent<AudioSource>().Play();
}
