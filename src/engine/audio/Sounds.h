#pragma once

#include "engine/audio/Voices.h"
#include "engine/scene/Ref.h"

class AudioSource;

/// One clip that a source is playing.
struct Sound
{
    Ref<AudioSource> source;
    Ref<AudioClip> clip;
    double position = 0; // seconds into the clip; below 0 it waits
    float scale = 1;
    bool isOneShot = false;
    float distance = -1;      // metres from the ears
    VoiceSettings heard = {}; // in this frame, if it has a voice
    int voice = -1;
};

/// Everything that is being played. Sounds run on whether or not anybody hears them: each frame the most
/// important and loudest of them get the voices of the sound card, if there is one.
class Sounds
{
public:
    static void Update(); // once a frame

    static void Start(Sound sound); // in place of the source's last one, unless it is a one-shot
    static void Stop(AudioSource& source);

    static Sound* Find(const AudioSource& source); // what isn't a one-shot
    static const std::vector<Sound>& GetAll() { return all; }

private:
    static void Advance(Sound& sound);
    static void ShareVoices();

    static inline std::vector<Sound> all;
};
