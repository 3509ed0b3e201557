/*
 * Wraps libvorbisfile and gives out 16-bit samples, channels interleaved. The constructor turns
 * away what the rest of the audio code can't use. Seek sets where the next Read begins, and each
 * Read goes on where the last one ended.
 */
#include "engine/audio/OggFile.h"

#include "engine/files/ContentError.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>

OggFile::OggFile(const std::string& path) : file(std::make_unique<OggVorbis_File>())
{
    if (ov_fopen(path.c_str(), file.get()) != 0)
    {
        // Nothing was opened, so there is nothing for ov_clear to close.
        file.reset();
        throw ContentError("this is no Ogg Vorbis sound").InFile(path);
    }
    const vorbis_info* const info = ov_info(file.get(), -1);
    channels = info->channels;
    rate = static_cast<int>(info->rate);
    frames = static_cast<long>(ov_pcm_total(file.get(), -1));
    const char* const fault = ov_streams(file.get()) != 1                  ? "several sounds in one file"
                              : channels > 2                               ? "more than two channels"
                              : rate < 8000 || rate > 192000 || frames < 1 ? "no usable length or rate"
                                                                           : nullptr;
    if (!fault)
        return;
    // The destructor doesn't run when a constructor throws, so the file has to be closed here.
    ov_clear(file.get());
    throw ContentError(fault).InFile(path);
}

// The moved-from object is left with a null pointer, which keeps its destructor from closing the
// file a second time.
OggFile::OggFile(OggFile&& other) noexcept = default;

OggFile::~OggFile()
{
    if (file)
        ov_clear(file.get());
}

void OggFile::Seek(long frame)
{
    ov_pcm_seek(file.get(), std::clamp(frame, 0L, frames));
}

void OggFile::Read(int count, std::vector<std::int16_t>& samples)
{
    const std::size_t frameSize = sizeof(std::int16_t) * channels;
    std::size_t bytes = count * frameSize;
    // One call to ov_read may give less than was asked for. 4410 stereo frames are 17640 bytes, at
    // least five rounds.
    while (bytes > 0)
    {
        char piece[4096];
        const int wanted = static_cast<int>(std::min(bytes, sizeof piece));
        const long got = ov_read(file.get(), piece, wanted, 0, sizeof(std::int16_t), 1, nullptr);
        // OV_HOLE is negative too, so it must be checked before the test for end or error.
        if (got == OV_HOLE)
            continue; // some data was lost
        if (got <= 0)
            return;
        const auto* const read = reinterpret_cast<const std::int16_t*>(piece);
        samples.insert(samples.end(), read, read + got / sizeof(std::int16_t));
        bytes -= got;
    }
}
