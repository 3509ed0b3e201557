#pragma once

#include "engine/audio/OggFile.h"

class AudioClip;

/// Hands a long sound to one of the sound card's sources, piece by piece.
class AudioStream
{
public:
    AudioStream(unsigned source, const AudioClip& clip, double seconds, bool loops);
    ~AudioStream();
    AudioStream(const AudioStream&) = delete;

    void Feed(); // once a frame

private:
    bool Fill(unsigned buffer);

    unsigned source;
    OggFile file;
    bool loops;
    std::vector<unsigned> spare, made; // buffers
};
