#pragma once

#include "engine/math/Vector3.h"

#include <vector>

class AudioClip;

/// How a voice sounds at the moment.
struct VoiceSettings
{
    float volume = 0, treble = 1, pitch = 0;
    Vector3 direction{0, 0, 1}; // as the listener sees it; nearer than 1: from all around
};

/// What the sound card can play at the same time. Without a card there are no voices.
class Voices
{
public:
    static constexpr int count = 64;

    static bool Open();                              // false: there is no card, which it logs
    static void OpenLoopback();                      // nobody hears it, Render() gives the samples
    static std::vector<float> Render(float seconds); // left, right, left, ... at 44.1 kHz
    static void Close();
    static bool IsOpen();

    static int Begin(const AudioClip& clip, double seconds, bool loops);
    static void Set(int voice, const VoiceSettings& settings);
    static void End(int voice);
    static void Release(int voice); // it plays to its end, if nobody needs it
    static void Apply();            // all of this at once, and more of what is streamed

    static void Forget(const AudioClip& clip);
};
