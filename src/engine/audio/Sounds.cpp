/*
 * Keeps the list of playing sounds and moves them along in real time, with a voice or without.
 * Update first advances them and drops what is over, then Hear works out how the rest sound to the
 * listener, and ShareVoices gives the voices to those that rank highest. A source's playing count
 * has to match its entries in the list: Start raises it, Update and Stop lower it. Pointers from
 * Find last only until the list changes.
 */
#include "engine/audio/Sounds.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Maths.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
constexpr float speedOfSound = 343, fastest = 150; // metres per second; beyond that something has jumped
constexpr float leastVolume = 0.001f;

/// The source as it is heard from here.
void Hear(Sound& sound, const Transform* ears)
{
    const AudioSource& source = *sound.source;
    const Ref<AudioMixerGroup>& output = source.output ? source.output : AudioMixerGroup::usual;
    const Mix mix = output ? output->GetMix() : Mix();
    // Turned into the listener's own axes, so that the direction follows the head.
    const Vector3 offset =
        ears ? Inverse(ears->GetRotation()) * (source.GetTransform().GetPosition() - ears->GetPosition())
             : Vector3();
    const float distance = Length(offset), before = std::exchange(sound.distance, distance);

    // The least range avoids a division by zero when both distances are equal. With 1 and 500
    // metres, a source at 250.5 is half as loud.
    const float range = std::max(source.maxDistance - source.minDistance, 0.001f);
    // Without ears a fully spatial sound is silent, while one with spatialBlend 0 is heard as
    // usual.
    const float near = ears ? 1 - Clamp01((distance - source.minDistance) / range) : 0;
    sound.heard.volume = source.mute ? 0
                                     : source.volume * sound.scale * FromDecibels(mix.level) *
                                           Lerp(1, near, source.spatialBlend) *
                                           (source.ignoreListenerVolume ? 1 : AudioListener::volume);
    sound.heard.treble = FromDecibels(mix.treble);

    // The distance is -1 before the first frame, which gives no speed yet.
    const float speed = Time::delta > 0 && before >= 0 ? (distance - before) / Time::delta : 0;
    // Moving away at 34.3 metres per second lowers the pitch to 0.9. A jump leaves it alone.
    const float doppler =
        std::abs(speed) < fastest ? 1 - source.dopplerLevel * source.spatialBlend * speed / speedOfSound : 1;
    sound.heard.pitch = std::max(0.0f, source.IsPaused() ? 0 : source.pitch * mix.pitch * doppler);

    const float pan = ClampUnit(source.panStereo);
    // Has length 1 for any pan, such as 0.6 and 0.8, so panning turns the sound without moving it
    // away.
    const Vector3 flat{pan, 0, std::sqrt(1 - pan * pan)};
    // Within minDistance the vector shrinks towards zero, so a source that passes through the head
    // doesn't flip from one side to the other.
    const Vector3 towards =
        distance > source.minDistance ? offset / distance : offset / std::max(source.minDistance, 0.001f);
    sound.heard.direction = flat + (towards - flat) * source.spatialBlend;
}
} // namespace

void Sounds::Start(Sound sound)
{
    // A source's main sound is replaced in its place, so the playing count stays as it is.
    // One-shots are always added.
    Sound* const last = sound.isOneShot ? nullptr : Find(*sound.source);
    if (!last)
    {
        ++sound.source->playing;
        all.push_back(std::move(sound));
        return;
    }
    Voices::End(last->voice);
    *last = std::move(sound);
}

void Sounds::Stop(AudioSource& source)
{
    if (source.playing == 0)
        return;
    std::erase_if(all, [&](const Sound& sound) {
        const bool isIts = &*sound.source == &source;
        if (isIts)
            Voices::End(sound.voice);
        return isIts;
    });
    source.playing = 0;
}

Sound* Sounds::Find(const AudioSource& source)
{
    for (Sound& sound : all)
        if (&*sound.source == &source && !sound.isOneShot)
            return &sound;
    return nullptr;
}

void Sounds::Advance(Sound& sound)
{
    if (sound.position < 0)
        sound.position = std::min(0.0, sound.position + (sound.source->IsPaused() ? 0 : Time::realDelta));
    else
        sound.position += sound.heard.pitch * Time::realDelta; // it hasn't any in its first frame
    if (sound.source->loop && !sound.isOneShot && sound.position > 0)
        sound.position = std::fmod(sound.position, sound.clip->GetLength());
}

void Sounds::Update()
{
    std::erase_if(all, [](Sound& sound) {
        if (sound.clip)
            Advance(sound);
        // The stop time of a source doesn't touch its one-shots.
        const double end = sound.isOneShot ? 0 : sound.source->stopAt;
        const bool isOver =
            !sound.clip || sound.position >= sound.clip->GetLength() || (end > 0 && Time::realNow >= end);
        if (isOver)
        {
            Voices::Release(sound.voice);
            --sound.source->playing;
        }
        return isOver;
    });

    const Ref<AudioListener> listener = AudioListener::Find();
    for (Sound& sound : all)
        Hear(sound, listener ? &listener->GetTransform() : nullptr);
    // Without a sound card the positions have still moved on, so sounds end when they should.
    if (Voices::IsOpen())
        ShareVoices();
}

void Sounds::ShareVoices()
{
    // Kept between frames to save allocations. The pointers hold for this call, in which the list
    // doesn't change.
    static std::vector<Sound*> order;
    order.clear();
    for (Sound& sound : all)
        if (sound.position >= 0 && sound.heard.pitch > 0 && sound.heard.volume > leastVolume)
            order.push_back(&sound);
        else
            Voices::End(std::exchange(sound.voice, -1));

    const auto isBefore = [](const Sound* a, const Sound* b) {
        // Who has a voice keeps it against slightly louder ones.
        const auto loudness = [](const Sound* sound) {
            // A holder at 0.4 counts as 0.6 and keeps its voice against a newcomer at 0.5;
            // otherwise two similar sounds could swap each frame. Priority still comes first.
            return sound->heard.volume * (sound->voice >= 0 ? 1.5f : 1);
        };
        return a->source->priority != b->source->priority ? a->source->priority < b->source->priority
                                                          : loudness(a) > loudness(b);
    };
    if (order.size() > Voices::count)
    {
        // Only who is among the first matters, not their order, so a full sort isn't needed.
        std::ranges::nth_element(order, order.begin() + Voices::count, isBefore);
        // The losers let go before the winners begin, or more voices than Voices::count could be
        // in use at once.
        for (std::size_t i = Voices::count; i < order.size(); ++i)
            Voices::End(std::exchange(order[i]->voice, -1));
        order.resize(Voices::count);
    }
    for (Sound* sound : order)
    {
        if (sound->voice < 0)
            sound->voice =
                Voices::Begin(*sound->clip, sound->position, sound->source->loop && !sound->isOneShot);
        Voices::Set(sound->voice, sound->heard);
    }
    Voices::Apply();
}
