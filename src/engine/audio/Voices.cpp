/*
 * Plays clips on a fixed set of OpenAL sources, which callers know by their index. Begin() chooses
 * a source and gives it a clip, the first Set() after that starts it, and End() or Release() give
 * it up. Between two calls of Apply() the context is suspended, so that the changes of a frame are
 * heard together. The device, the voices and the buffers are shared by all functions here, and a
 * null device means closed.
 */
#include "engine/audio/Voices.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioStream.h"
#include "engine/platform/Log.h"

#include <AL/alext.h>

#include <array>
#include <map>
#include <memory>
#include <utility>

namespace
{
constexpr int renderRate = 44100;

struct Voice
{
    // A taken voice belongs to a caller and is never given to another. A new one has its clip but
    // waits for its first settings before it plays.
    ALuint source = 0, filter = 0;
    bool isTaken = false, isNew = false;
    std::unique_ptr<AudioStream> stream;
};

ALCdevice* device = nullptr;
ALCcontext* context = nullptr;
std::array<Voice, Voices::count> voices;
// The key is the clip's address, so Forget() has to come before the clip goes: a later clip at the
// same address would get the old sound.
std::map<const AudioClip*, ALuint> buffers; // the clips that the card has

template <class F>
F* Find(const char* name)
{
    // Extensions aren't linked like the rest of OpenAL; the device gives their functions by name.
    return reinterpret_cast<F*>(alcGetProcAddress(device, name));
}

void Start(const ALCint* settings)
{
    context = alcCreateContext(device, settings);
    alcMakeContextCurrent(context);
    alDistanceModel(AL_NONE); // volumes come ready
    const auto makeFilters = Find<void(ALsizei, ALuint*)>("alGenFilters");
    const auto setFilter = Find<void(ALuint, ALenum, ALint)>("alFilteri");
    for (Voice& voice : voices)
    {
        alGenSources(1, &voice.source);
        // Positions count from the listener, which fits the directions that Set() receives.
        alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_TRUE);
        makeFilters(1, &voice.filter);
        setFilter(voice.filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    }
}

bool IsSounding(const Voice& voice)
{
    ALint state = 0;
    alGetSourcei(voice.source, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING;
}

void Silence(Voice& voice)
{
    // The order matters: OpenAL doesn't change the buffer of a playing source, and a source must
    // let go of its buffers before they can be deleted.
    alSourceStop(voice.source);
    alSourcei(voice.source, AL_BUFFER, 0);
    voice.stream.reset();
    voice.isTaken = false;
}

ALuint GetBuffer(const AudioClip& clip)
{
    // A clip that isn't in the map yet gets an entry of 0, which is no buffer's name and so means
    // that the samples must still be handed over.
    ALuint& buffer = buffers[&clip];
    if (buffer)
        return buffer;
    const std::vector<std::int16_t>& samples = clip.GetSamples();
    alGenBuffers(1, &buffer);
    // The size is in bytes, over both channels: one second of stereo at 44100 Hz has 88200
    // samples, which makes 176400 bytes.
    alBufferData(buffer, clip.GetChannels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 static_cast<ALsizei>(samples.size() * sizeof(std::int16_t)), clip.GetRate());
    return buffer;
}
} // namespace

bool Voices::Open()
{
    Close();
    device = alcOpenDevice(nullptr);
    constexpr ALCint settings[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0}; // or many explosions would clip
    if (device)
        Start(settings);
    else
        Log(LogKind::Info, "no sound card: the game is silent");
    return device;
}

void Voices::OpenLoopback()
{
    Close();
    device = Find<ALCdevice*(const ALCchar*)>("alcLoopbackOpenDeviceSOFT")(nullptr);
    // A loopback device has no format of its own to fall back on. This one must match Render(),
    // which makes room for two floats per frame.
    const ALCint settings[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT,
                               ALC_FLOAT_SOFT,           ALC_FREQUENCY,   renderRate,
                               ALC_OUTPUT_LIMITER_SOFT,  ALC_TRUE,        0};
    Start(settings);
}

std::vector<float> Voices::Render(float seconds)
{
    // A frame is one sample for each ear: 0.5 seconds are 22050 frames and 44100 floats. A
    // fraction of a frame is dropped.
    const auto frames = static_cast<ALCsizei>(seconds * renderRate);
    std::vector<float> samples(static_cast<std::size_t>(frames) * 2);
    Find<void(ALCdevice*, ALCvoid*, ALCsizei)>("alcRenderSamplesSOFT")(device, samples.data(), frames);
    return samples;
}

void Voices::Close()
{
    // Without this, Open() couldn't call Close() first, whether or not something is open.
    if (!device)
        return;
    // Sources go before the buffers, because OpenAL refuses to delete a buffer that a source still
    // holds.
    for (Voice& voice : voices)
    {
        Silence(voice);
        alDeleteSources(1, &voice.source);
        Find<void(ALsizei, const ALuint*)>("alDeleteFilters")(1, &voice.filter);
    }
    for (const auto& [clip, buffer] : buffers)
        alDeleteBuffers(1, &buffer);
    buffers.clear();
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(std::exchange(device, nullptr));
}

bool Voices::IsOpen()
{
    return device;
}

int Voices::Begin(const AudioClip& clip, double seconds, bool loops)
{
    int best = -1; // one that has fallen silent, or at least one that nobody needs any more
    // The first free voice is remembered even if it still sounds, and the first silent one ends
    // the search. If 0 is taken, 1 and 2 were released but still sound, and 3 is silent, best
    // becomes 1 and then 3. If 3 and all after it are taken, it stays 1, whose sound is cut off.
    // If all are taken, the result is -1, which Set(), End() and Release() ignore.
    for (int i = 0; i < count; ++i)
        if (!voices[i].isTaken && (best < 0 || !IsSounding(voices[i])))
        {
            best = i;
            if (!IsSounding(voices[i]))
                break;
        }
    if (best < 0)
        return best;

    Voice& voice = voices[best];
    Silence(voice);
    voice.isTaken = voice.isNew = true;
    if (clip.IsStreamed())
        voice.stream = std::make_unique<AudioStream>(voice.source, clip, seconds, loops);
    else
    {
        alSourcei(voice.source, AL_BUFFER, static_cast<ALint>(GetBuffer(clip)));
        alSourcef(voice.source, AL_SEC_OFFSET, static_cast<float>(seconds));
    }
    // A looping source would repeat just the piece of a stream that it holds at the time, so the
    // stream itself is told about loops instead.
    alSourcei(voice.source, AL_LOOPING, loops && !voice.stream);
    return best;
}

void Voices::Set(int number, const VoiceSettings& settings)
{
    static const auto setFilter = Find<void(ALuint, ALenum, ALfloat)>("alFilterf");
    if (number < 0)
        return;
    Voice& voice = voices[number];
    // A source copies the filter's values when the filter is attached, so a new treble needs both
    // steps in this order. From a treble of 1 on, 0 takes the filter off.
    setFilter(voice.filter, AL_LOWPASS_GAINHF, settings.treble);
    alSourcei(voice.source, AL_DIRECT_FILTER, static_cast<ALint>(settings.treble < 1 ? voice.filter : 0));
    alSourcef(voice.source, AL_GAIN, settings.volume);
    alSourcef(voice.source, AL_PITCH, settings.pitch);
    // OpenAL's listener looks along negative z, while here z = 1 is in front.
    alSource3f(voice.source, AL_POSITION, settings.direction.x, settings.direction.y, -settings.direction.z);
    // A clip from a buffer that has ended stays silent, but a stream that stopped for lack of data
    // goes on.
    if (std::exchange(voice.isNew, false) || (voice.stream && !IsSounding(voice))) // it may have run dry
        alSourcePlay(voice.source);
}

void Voices::End(int number)
{
    if (number >= 0)
        Silence(voices[number]);
}

void Voices::Release(int number)
{
    // The sound isn't stopped: it goes on until it ends or Begin() needs the voice.
    if (number >= 0)
        voices[number].isTaken = false;
}

void Voices::Apply()
{
    // Released voices are fed as well, or their streams would break off before the end.
    for (Voice& voice : voices)
        if (voice.stream)
            voice.stream->Feed();
    // This lets through what has gathered since the last call, and the next line starts gathering
    // again.
    alcProcessContext(context);
    alcSuspendContext(context); // until the next frame
}

void Voices::Forget(const AudioClip& clip)
{
    const auto found = buffers.find(&clip);
    if (found == buffers.end())
        return;
    // Voices that play the clip have to let go of its buffer before it can be deleted. Streamed
    // clips have no entry in the map and never get here.
    for (Voice& voice : voices)
    {
        ALint buffer = 0;
        alGetSourcei(voice.source, AL_BUFFER, &buffer);
        if (static_cast<ALuint>(buffer) == found->second)
            Silence(voice);
    }
    alDeleteBuffers(1, &found->second);
    buffers.erase(found);
}
