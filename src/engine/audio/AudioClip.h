#pragma once

#include "engine/audio/OggFile.h"
#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"

#include <mutex>

/// A sound; or several variants of one, of which each play takes another than the last.
class AudioClip : public Object
{
public:
    /// Adds every sound of a folder to the content. "step-1.ogg" and "step-2.ogg" are also the clip "step".
    static void LoadFolder(const std::string& folder, const std::string& contentPath);
    static AudioClip& Load(const std::string& file);

    /// Decodes what LoadFolder has found, in the background: else the first shot would cost a frame.
    static void Prepare();

    ~AudioClip() override;

    float GetLength() const { return static_cast<float>(frames) / static_cast<float>(rate); } // seconds
    int GetChannels() const { return channels; }
    int GetRate() const { return rate; }
    long GetFrames() const { return frames; }
    AudioClip& Choose(); // one of its variants, or itself

    bool IsStreamed() const { return GetLength() > 15; }        // too long to be kept in memory
    const std::vector<std::int16_t>& GetSamples() const;        // of one that isn't streamed
    std::vector<std::int16_t> Read(long from, int count) const; // frames; beyond its ends is silence
    OggFile Open() const { return OggFile(file); }

    std::vector<Ref<AudioClip>> variants;

private:
    std::vector<std::int16_t> Decode(long from, long count) const;

    std::string file;
    int channels = 1, rate = 44100;
    long frames = 0;
    mutable std::once_flag isDecoded;
    mutable std::vector<std::int16_t> samples;
    std::size_t last = 0; // variant
};
