#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

/// An Ogg Vorbis file that is being read, from any place on.
class OggFile
{
public:
    explicit OggFile(const std::string& path); // throws ContentError
    ~OggFile();
    OggFile(OggFile&& other) noexcept;

    int GetChannels() const { return channels; } // 1 or 2
    int GetRate() const { return rate; }         // frames a second
    long GetFrames() const { return frames; }

    void Seek(long frame);
    void Read(int count, std::vector<std::int16_t>& samples); // adds fewer when the end comes first

private:
    std::unique_ptr<struct OggVorbis_File> file;
    int channels = 0, rate = 0;
    long frames = 0;
};
