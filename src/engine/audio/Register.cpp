/*
 * Hands the audio classes that are Objects or Components to the engine's register; the plain
 * struct Mix isn't among them.
 */
#include "engine/audio/Register.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Register.h"

void RegisterAudioClasses()
{
    Register<AudioClip>();
    Register<AudioMixer>();
    Register<AudioMixerGroup>();
    Register<AudioMixerSnapshot>();
    Register<AudioListener>();
    Register<AudioSource>();
}
