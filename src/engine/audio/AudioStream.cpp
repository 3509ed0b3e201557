/*
 * Keeps a queue of short decoded pieces ahead of what the source plays, so that a long clip
 * needn't be in memory. Buffers go round between the spare list and the queue: Feed takes back the
 * played ones, fills them from the file and queues them again.
 */
#include "engine/audio/AudioStream.h"

#include "engine/audio/AudioClip.h"

#include <AL/al.h>

namespace
{
constexpr int pieces = 40, piecesPerSecond = 10; // four seconds survive a frame that takes as long
constexpr int mostAtOnce = 4;                    // pieces that a frame decodes
} // namespace

AudioStream::AudioStream(unsigned source, const AudioClip& clip, double seconds, bool loops)
    : source(source), file(clip.Open()), loops(loops), made(pieces)
{
    file.Seek(static_cast<long>(seconds * file.GetRate()));
    alGenBuffers(pieces, made.data());
    spare = made;
    Feed();
}

AudioStream::~AudioStream()
{
    // A source must be stopped before it lets go of its queue, and OpenAL doesn't delete buffers
    // that are still queued.
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);
    alDeleteBuffers(pieces, made.data());
}

void AudioStream::Feed()
{
    ALint played = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; --played)
        alSourceUnqueueBuffers(source, 1, &spare.emplace_back());
    // At the end of the sound Fill fails and the buffer stays spare.
    for (int i = 0; i < mostAtOnce && !spare.empty() && Fill(spare.back()); ++i)
    {
        alSourceQueueBuffers(source, 1, &spare.back());
        spare.pop_back();
    }
}

/// False at the end of the sound.
bool AudioStream::Fill(unsigned buffer)
{
    const int wanted = file.GetRate() / piecesPerSecond;
    std::vector<std::int16_t> samples;
    file.Read(wanted, samples);
    // Fills the rest of the piece from the beginning, so that the loop has no gap: if 1000 of 4410
    // frames were left, 3410 follow.
    if (loops && samples.size() < static_cast<std::size_t>(wanted) * file.GetChannels())
    {
        file.Seek(0);
        file.Read(wanted - static_cast<int>(samples.size()) / file.GetChannels(), samples);
    }
    if (samples.empty())
        return false;
    alBufferData(buffer, file.GetChannels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 static_cast<ALsizei>(samples.size() * sizeof(std::int16_t)), file.GetRate());
    return true;
}
