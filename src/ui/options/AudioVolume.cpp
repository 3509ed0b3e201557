/*
 * Scales the volume of a sound by a stored option and can play it after a delay.
 */
#include "ui/options/AudioVolume.h"

#include "engine/audio/AudioSource.h"
#include "engine/files/Preferences.h"
#include "engine/math/Maths.h"
#include "engine/scene/Class.h"
#include "ui/options/OptionKey.h"

void AudioVolume::Describe(Class<AudioVolume>& type)
{
    type.Field("optionId", &AudioVolume::optionId);
    type.Field("autoPlay", &AudioVolume::autoPlay);
    type.Field("autoPlayDelay", &AudioVolume::autoPlayDelay);
    type.Method("Play", &AudioVolume::Play);
}

void AudioVolume::Start()
{
    // The source's own volume is the upper limit: 0.6 with a setting of 0.5 gives 0.3. A setting
    // never stored counts as 1.
    GetComponent<AudioSource>().volume *=
        Clamp01(Preferences::GetFloat(GetOptionKey(OptionSlider::KEY_PREFIX, optionId), 1));
    if (autoPlay)
        Invoke("Play", autoPlayDelay);
}

void AudioVolume::Play()
{
    GetComponent<AudioSource>().Play();
}
