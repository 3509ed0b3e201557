/*
 * Encodes a signal as Ogg Vorbis with one channel. A sound that doesn't loop is written once at a
 * fixed quality. For a loop, WriteOgg writes the file at one quality after another, has Seam
 * decode it and measure the jump from its end to its start, and writes the best one again at the
 * end. Failures are thrown as runtime errors.
 */
#include "Ogg.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>
#include <vorbis/vorbisenc.h>
#include <vorbis/vorbisfile.h>

namespace
{
void Write(const std::filesystem::path& path, const Signal& signal, float quality)
{
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 1, static_cast<long>(sampleRate), quality))
        throw std::runtime_error("the encoder refuses these settings");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    // A fixed serial number instead of a random one, so that the same signal gives the same bytes.
    ogg_stream_init(&stream, 1);

    std::ofstream file(path, std::ios::binary);
    const auto store = [&](const ogg_page& page) {
        file.write(reinterpret_cast<const char*>(page.header), page.header_len);
        file.write(reinterpret_cast<const char*>(page.body), page.body_len);
    };
    ogg_page page;
    ogg_packet headers[3];
    vorbis_analysis_headerout(&state, &comment, &headers[0], &headers[1], &headers[2]);
    for (ogg_packet& header : headers)
        ogg_stream_packetin(&stream, &header);
    // Flush puts out pages that aren't full yet: the format wants the sound to begin on a fresh
    // page after the headers.
    while (ogg_stream_flush(&stream, &page))
        store(page);

    constexpr std::size_t most = 30 * 44100; // the encoder copies what it gets to its stack
    // 3,000,000 samples go in as 1,323,000, 1,323,000 and 354,000. The next round hands over 0,
    // which tells the encoder to finish its last blocks. The first count of 1 only lets the loop
    // begin.
    for (std::size_t from = 0, count = 1; count > 0; from += count) // nothing is the end
    {
        count = std::min(most, signal.samples.size() - from);
        std::copy_n(signal.samples.begin() + static_cast<long>(from), count,
                    vorbis_analysis_buffer(&state, static_cast<int>(count))[0]);
        vorbis_analysis_wrote(&state, static_cast<int>(count));
        // One portion can yield several blocks or none. Packets gather in the stream, and pageout
        // hands over a page only when enough has come together.
        while (vorbis_analysis_blockout(&state, &block) == 1)
        {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&state, &packet);)
                ogg_stream_packetin(&stream, &packet);
            while (ogg_stream_pageout(&stream, &page))
                store(page);
        }
    }
    while (ogg_stream_flush(&stream, &page))
        store(page);
    // Cleared in the reverse order of their making, since the block refers to the state and the
    // state to the info.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    // A stream stays failed after an error, so this also catches a file that couldn't be opened
    // and earlier writes that failed.
    if (!file.flush())
        throw std::runtime_error("can't write " + path.string());
}

/// How far a loop, as it will be heard, jumps at its seam.
double Seam(const std::filesystem::path& path)
{
    OggVorbis_File file;
    if (ov_fopen(path.c_str(), &file))
        throw std::runtime_error("can't read " + path.string());
    std::vector<double> heard;
    float** samples;
    // The decoder owns the buffer and uses it again with the next call, so the samples are copied
    // at once.
    for (int section; const long count = ov_read_float(&file, &samples, 4096, &section);)
        heard.insert(heard.end(), samples[0], samples[0] + count);
    ov_clear(&file);
    // Draws a line through the last two samples to guess the next, and likewise backwards from the
    // first two. An end of 0.2, 0.3 and a start of 0.4, 0.5 fit without a jump. At least two
    // samples are needed.
    const double before = heard.end()[-1] * 2 - heard.end()[-2], after = heard[0] * 2 - heard[1];
    return std::abs(before - heard[0]) + std::abs(after - heard.end()[-1]);
}
} // namespace

void WriteOgg(const std::filesystem::path& path, const Signal& signal)
{
    if (!signal.loops)
        return Write(path, signal, 0.5f);
    // Coding leaves a small jump at the seam, another at every quality: the smoothest is kept. Minutes of
    // music are coded more sparingly, and their seam lies between two notes.
    const bool isLong = signal.Seconds() > 60;
    // Steps of 0.01 make about twenty trials for a short loop and about three for a long one.
    const float lowest = isLong ? 0.1f : 0.4f, highest = isLong ? 0.13f : 0.6f;
    double smoothest = 1e9;
    float best = 0;
    for (float quality = lowest; quality < highest; quality += 0.01f)
    {
        Write(path, signal, quality);
        if (const double jump = Seam(path); jump < smoothest)
        {
            smoothest = jump;
            best = quality;
        }
    }
    // The file still holds the last quality tried, not the best.
    Write(path, signal, best);
}
