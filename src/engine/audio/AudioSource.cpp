/*
 * Turns what a game asks of a source into entries in the list that Sounds keeps. The source holds
 * the settings and the paused state, while position and voice belong to the Sound, which is looked
 * up anew for each question. A source has at most one main sound, which Find returns, and besides
 * it any number of one-shots. Starting needs an active source, and disabling it stops them all.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/Sounds.h"
#include "engine/math/Maths.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <complex>
#include <utility>

void AudioSource::Describe(Class<AudioSource>& type)
{
    type.Field("clip", &AudioSource::clip);
    type.Field("output", &AudioSource::output);
    type.Field("volume", &AudioSource::volume).Range(0, 1);
    type.Field("pitch", &AudioSource::pitch).Range(0, 3);
    type.Field("spatialBlend", &AudioSource::spatialBlend).Range(0, 1);
    type.Field("panStereo", &AudioSource::panStereo).Range(-1, 1);
    type.Field("minDistance", &AudioSource::minDistance);
    type.Field("maxDistance", &AudioSource::maxDistance);
    type.Field("dopplerLevel", &AudioSource::dopplerLevel);
    type.Field("priority", &AudioSource::priority).Range(0, 256);
    type.Field("loop", &AudioSource::loop);
    type.Field("mute", &AudioSource::mute);
    type.Field("playOnAwake", &AudioSource::playOnAwake);
    type.Field("ignoreListenerVolume", &AudioSource::ignoreListenerVolume);
    type.Method("Play", &AudioSource::Play);
    type.Method("Stop", &AudioSource::Stop);
}

void AudioSource::OnEnable()
{
    if (playOnAwake)
        Play();
}

void AudioSource::OnDisable()
{
    Stop();
}

void AudioSource::Play()
{
    PlayDelayed(0);
}

void AudioSource::PlayDelayed(float seconds)
{
    isPaused = false;
    // Forgets an earlier stop time, which would cut the new sound short. StopAt therefore has to
    // be called after Play, not before.
    stopAt = 0;
    // A delay is a negative position: 2 seconds start at -2, and Sounds::Advance counts up to 0.
    // Negative delays count as none.
    if (clip && IsActiveAndEnabled())
        Sounds::Start({.source = this, .clip = clip->Choose(), .position = -std::max(seconds, 0.0f)});
}

void AudioSource::PlayOneShot(const Ref<AudioClip>& sound, float scale)
{
    if (sound && IsActiveAndEnabled())
        Sounds::Start({.source = this, .clip = sound->Choose(), .scale = scale, .isOneShot = true});
}

void AudioSource::Stop()
{
    Sounds::Stop(*this);
}

void AudioSource::StopAt(double realTime)
{
    stopAt = realTime;
}

bool AudioSource::IsVirtual() const
{
    const Sound* const sound = Sounds::Find(*this);
    // Also true while a delayed sound waits, as it gets no voice before position 0.
    return sound && sound->voice < 0;
}

float AudioSource::GetTime() const
{
    const Sound* const sound = Sounds::Find(*this);
    // One-shots don't count here, and a sound that still waits is at 0.
    return sound ? static_cast<float>(std::max(0.0, sound->position)) : 0;
}

void AudioSource::SetTime(float seconds)
{
    if (Sound* const sound = Sounds::Find(*this))
    {
        // A delayed sound stops waiting, since its position is no longer below 0.
        sound->position = std::clamp(seconds, 0.0f, sound->clip->GetLength());
        Voices::End(std::exchange(sound->voice, -1)); // the next one starts at the new place
    }
}

AudioSource& AudioSource::PlayClipAtPoint(const Ref<AudioClip>& clip, const Vector3& position, float volume)
{
    GameObject& object = GameObject::Create("Sound");
    object.GetTransform().SetPosition(position);
    AudioSource& source = object.AddComponent<AudioSource>();
    source.volume = volume;
    source.PlayOneShot(clip);
    // The object lasts as long as the clip at its normal pitch; without a clip it gets no time at
    // all.
    Destroy(object, clip ? clip->GetLength() : 0);
    return source;
}

void AudioSource::GetOutputData(std::span<float> samples, int channel) const
{
    // Sounds are added up below, so the span must start at zero; it stays silent if nothing plays.
    std::ranges::fill(samples, 0.0f);
    for (const Sound& sound : Sounds::GetAll())
        if (&*sound.source == this && sound.position > 0 && !isPaused && !mute)
        {
            const int channels = sound.clip->GetChannels(), count = static_cast<int>(samples.size());
            // The last frame that was heard. At 0.5 seconds and 44100 Hz this is 22050, so 1024
            // samples begin at frame 21026.
            const long end = std::lround(sound.position * sound.clip->GetRate());
            const std::vector<std::int16_t> heard = sound.clip->Read(end - count, count);
            // Frames are interleaved. The remainder lets channel 1 of a mono clip fall back on its
            // channel 0, and 32768 brings 16 bits to -1 to 1.
            for (int i = 0; i < count; ++i)
                samples[i] += static_cast<float>(heard[i * channels + channel % channels]) / 32768 * volume *
                              sound.scale;
        }
}

void AudioSource::GetSpectrumData(std::span<float> bands, int channel) const
{
    // A plain Fourier sum over twice as many samples as bands. 512 bands take 1024 samples, so at
    // 44100 Hz a band is about 43 Hz wide. The work grows with the square of the bands.
    std::vector<float> samples(bands.size() * 2);
    GetOutputData(samples, channel);
    const auto count = static_cast<float>(samples.size());
    for (std::size_t band = 0; band < bands.size(); ++band)
    {
        std::complex<float> sum = 0;
        // The remainder keeps the angle within one turn, where a float is still exact enough.
        for (std::size_t i = 0; i < samples.size(); ++i)
            sum += samples[i] *
                   std::polar(1.0f, -2 * pi * static_cast<float>(band * i % samples.size()) / count);
        bands[band] = std::abs(sum) * 2 / count;
    }
}
