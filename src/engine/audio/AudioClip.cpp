#include "engine/audio/AudioClip.h"

#include "engine/audio/Voices.h"
#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/platform/Log.h"

#include <algorithm>
#include <filesystem>
#include <future>
#include <map>
#include <random>

namespace
{
/// Which variant comes next is no part of a battle, so it has dice of its own.
std::size_t Roll(std::size_t sides)
{
    static std::minstd_rand dice;
    return dice() % sides;
}

std::vector<const AudioClip*> found; // by LoadFolder; they stay as long as the program runs
} // namespace

AudioClip& AudioClip::Load(const std::string& file)
{
    const OggFile opened(file);
    AudioClip& clip = *new AudioClip;
    clip.file = file;
    clip.channels = opened.GetChannels();
    clip.rate = opened.GetRate();
    clip.frames = opened.GetFrames();
    return clip;
}

void AudioClip::LoadFolder(const std::string& folder, const std::string& contentPath)
{
    std::map<std::string, AudioClip*> clips;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".ogg")
            clips[entry.path().stem()] = &Load(entry.path());

    for (const auto& [name, clip] : clips)
    {
        Content::Add(contentPath + "/" + name, *clip);
        found.push_back(clip);
        if (!name.ends_with("-1"))
            continue;
        const std::string set = name.substr(0, name.size() - 1);
        AudioClip& any = *new AudioClip;
        any.rate = clip->rate;
        for (int i = 1; clips.contains(set + std::to_string(i)); ++i)
        {
            const AudioClip& variant = *any.variants.emplace_back(clips[set + std::to_string(i)]);
            any.frames = std::max(any.frames, variant.frames); // as long as the longest
        }
        Content::Add(contentPath + "/" + set.substr(0, set.size() - 1), any);
    }
}

void AudioClip::Prepare()
{
    static const std::future<void> work = std::async(std::launch::async, [clips = found] {
        for (const AudioClip* clip : clips)
            if (!clip->IsStreamed())
                clip->GetSamples();
    });
}

AudioClip::~AudioClip()
{
    Voices::Forget(*this);
}

AudioClip& AudioClip::Choose()
{
    if (variants.empty())
        return *this;
    if (variants.size() > 1)
        last = (last + 1 + Roll(variants.size() - 1)) % variants.size();
    return variants.at(last)->Choose();
}

const std::vector<std::int16_t>& AudioClip::GetSamples() const
{
    std::call_once(isDecoded, [&] { samples = Decode(0, frames); });
    return samples;
}

std::vector<std::int16_t> AudioClip::Read(long from, int count) const
{
    const long start = std::clamp(from, 0L, frames), end = std::clamp(from + count, start, frames);
    std::vector<std::int16_t> result(std::max(start - from, 0L) * channels);
    if (IsStreamed())
        std::ranges::copy(Decode(start, end - start), std::back_inserter(result));
    else
        result.insert(result.end(), GetSamples().begin() + start * channels,
                      GetSamples().begin() + end * channels);
    result.resize(static_cast<std::size_t>(count) * channels);
    return result;
}

std::vector<std::int16_t> AudioClip::Decode(long from, long count) const
{
    std::vector<std::int16_t> decoded;
    decoded.reserve(count * channels);
    try
    {
        OggFile opened(file);
        opened.Seek(from);
        opened.Read(static_cast<int>(count), decoded);
    }
    catch (const ContentError& error) // the file was fine when the game started
    {
        Log(LogKind::Error, error.what());
    }
    decoded.resize(count * channels);
    return decoded;
}
