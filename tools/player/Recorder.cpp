/*
 * Writes the game's sound into a wave file while it runs. Start opens the file and has Record
 * called at each picture from then on; Record asks for the sound of the time just passed, appends
 * it and renews the header. File and header are shared by the whole program, so there is one
 * recording at a time.
 */
#include "Recorder.h"

#include "engine/audio/Voices.h"
#include "engine/platform/CommandLine.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"

#include <cstdint>
#include <fstream>

namespace
{
constexpr std::uint32_t headerSize = 44;

/// Samples as they are, so that it can be seen whether they are too loud.
struct WaveHeader
{
    char riff[4] = {'R', 'I', 'F', 'F'};
    std::uint32_t rest = 0;
    char kind[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    std::uint32_t formatSize = 16;
    std::uint16_t format = 3, channels = 2; // floating point
    std::uint32_t rate = 44100, bytesPerSecond = 44100 * 8;
    std::uint16_t bytesPerFrame = 8, bitsPerSample = 32;
    char data[4] = {'d', 'a', 't', 'a'};
    std::uint32_t size = 0;
};
// The struct is written byte by byte, so there mustn't be any padding in it.
static_assert(sizeof(WaveHeader) == headerSize);

std::ofstream recording;
WaveHeader header;

void WriteHeader()
{
    // This length leaves out its own field and the four letters before it: 36 without samples,
    // 352836 after one second of 352800 bytes.
    header.rest = header.size + headerSize - 8;
    // Back to the end afterwards, or the next samples would overwrite the first.
    recording.seekp(0).write(reinterpret_cast<const char*>(&header), headerSize).seekp(0, std::ios::end);
}

void Record()
{
    const std::vector<float> heard = Voices::Render(Time::realDelta);
    const auto size = static_cast<std::uint32_t>(heard.size() * sizeof(float));
    recording.write(reinterpret_cast<const char*>(heard.data()), size);
    header.size += size;
    WriteHeader(); // the file is whole at any time
}
} // namespace

void Recorder::Start(const std::string& file)
{
    // Record is added only when the voices are opened here; a later Start just changes the file,
    // and the sound isn't written twice.
    if (!Voices::IsOpen())
    {
        Voices::OpenLoopback();
        World::At(Moment::Picture, Record);
    }
    recording = std::ofstream(file, std::ios::binary);
    header = {};
    WriteHeader();
    // A file that couldn't be opened shows here, as does a header that couldn't be written.
    if (!recording)
        throw CommandLine::Refusal("can't write " + file);
}
