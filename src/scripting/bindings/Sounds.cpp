/*
 * Binds sound sources, clips, mixers and sound banks to scripts through tables that pair a script
 * signature with a member or a helper. The helpers stand between the script and the engine: they
 * hold back one-shot and bank sounds at a limit, turn sample counts into seconds and absolute
 * times into delays. Analysis data leaves either through a table kept with the running mod or
 * through one that the script hands in.
 */
#include "engine/audio/Sounds.h"
#include "battle/SoundRouting.h"
#include "core/SoundBank.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Time.h"
#include "scripting/Creations.h"
#include "scripting/Expose.h"
#include "scripting/Limits.h"
#include "scripting/ScriptEngine.h"
#include "scripting/ScriptError.h"
#include "scripting/bindings/Bindings.h"

#include <algorithm>
#include <array>

static void Describe(Enum<AudioMixerType>& type)
{
    type.Value("Master", AudioMixerType::Master).Value("Ingame", AudioMixerType::Ingame);
    type.Value("Important", AudioMixerType::Important).Value("FirstPerson", AudioMixerType::FirstPerson);
    type.Value("PlayerVehicle", AudioMixerType::PlayerVehicle);
    type.Value("PlayerVehicleInterior", AudioMixerType::PlayerVehicleInterior);
    type.Value("World", AudioMixerType::World).Value("Music", AudioMixerType::Music);
    type.Value("MusicSting", AudioMixerType::MusicSting);
}

namespace
{
// Samples per second, for turning sample counts into seconds and back. Without a clip it falls
// back to 44100, so callers can still divide by it.
int GetRate(const AudioSource& source)
{
    return source.clip ? source.clip->GetRate() : 44100;
}

bool IsRoomForMore()
{
    constexpr std::size_t most = 1000; // that play at the same time
    // With 999 sounds listed one more may start, with 1000 none.
    return ::Sounds::GetAll().size() < most;
}
void PlayOnce(AudioSource& source, const Ref<AudioClip>& clip, float scale)
{
    // At the limit the sound is dropped quietly; the script gets no error and no result that tells
    // it so.
    if (IsRoomForMore())
        source.PlayOneShot(clip, scale);
}
void PlayRandom(SoundBank& bank)
{
    // Checked ahead of the limit, so a bank without a source is reported even when there is no
    // room for a sound.
    if (!bank.audioSource)
        throw ScriptError("this sound bank has no audio source");
    if (IsRoomForMore())
        bank.PlayRandom();
}
void PlayFromBank(SoundBank& bank, int index)
{
    if (IsRoomForMore())
        bank.PlaySoundBank(index);
}
void PlayAtPoint(const Ref<AudioClip>& clip, const Vector3& position, float volume)
{
    // The script gets nothing back to reach the new sound by, so its game object is noted with
    // Creations here.
    Creations::Note(AudioSource::PlayClipAtPoint(clip, position, volume).GetGameObject());
}

/// The clock of sounds is real time.
void PlayScheduled(AudioSource& source, double time)
{
    // An absolute time becomes a delay from now: with realNow at 12.5, a time of 14 gives 1.5
    // seconds. The subtraction is done in double and only the small difference is narrowed to
    // float, which keeps it exact enough when the clock has grown large.
    source.PlayDelayed(static_cast<float>(time - Time::realNow));
}
void MoveStart(AudioSource& source, double time)
{
    // Only a source that is playing but still at position 0 can be moved. Once it has advanced, or
    // if it was not started, the call does nothing.
    if (source.IsPlaying() && source.GetTime() == 0)
        PlayScheduled(source, time);
}

template <auto read>
std::array<float, 64> Analyse(const AudioSource& source, int channel)
{
    std::array<float, 64> numbers;
    (source.*read)(numbers, std::max(channel, 0));
    // One path for output data and spectrum, as the reading method is a template argument. The
    // result has 64 numbers whatever the script asks for, and a negative channel is read as
    // channel 0.
    return numbers;
}
template <auto read>
const ScriptTable& Listen(const AudioSource& source, int channel)
{
    // Both GetOutputData(channel) and GetSpectrumData(channel) fill this one table of the mod. A
    // script that wants to keep earlier numbers must copy them before its next call to either.
    ScriptTable& heard = GetRunningMod().sound;
    if (!heard)
    {
        lua_newtable(Running::now);
        // The new table lies on top of the Lua stack, so -1 means it. The reference must be taken
        // before the pop, and the pop brings the stack back to its former height.
        heard = {{Running::now, -1}};
        lua_pop(Running::now, 1);
    }
    Filled<float>{heard} = Analyse<read>(source, channel);
    return heard;
}
void FillSamples(const AudioSource& source, const Filled<float>& samples, int channel)
{
    samples = Analyse<&AudioSource::GetOutputData>(source, channel);
}
bool GetSpatializer(const AudioSource&, int, float& value) // there is none
{
    value = 0;
    return false;
}
} // namespace

void ExposeSounds()
{
    Expose<AudioMixerType>("AudioMixer");

    Expose<AudioClip>("AudioClip") = {
        {"length", &AudioClip::GetLength},
        {"ToString()", [](const AudioClip&) { return "AudioClip"; }},
    };

    Expose<AudioSource>("AudioSource") = {
        {"AudioSource()", MakeNowhere<AudioSource>},
        {"PlayClipAtPoint(clip, position, volume = 1)", PlayAtPoint},
        {"isPlaying", &AudioSource::IsPlaying},
        {"isVirtual", &AudioSource::IsVirtual},
        {"clip", &AudioSource::clip},
        {"volume", &AudioSource::volume},
        {"pitch", &AudioSource::pitch},
        {"loop", &AudioSource::loop},
        {"mute", &AudioSource::mute},
        {"playOnAwake", &AudioSource::playOnAwake},
        {"priority", &AudioSource::priority},
        {"spatialBlend", &AudioSource::spatialBlend},
        {"panStereo", &AudioSource::panStereo},
        {"minDistance", &AudioSource::minDistance},
        {"maxDistance", &AudioSource::maxDistance},
        {"dopplerLevel", &AudioSource::dopplerLevel},
        {"ignoreListenerVolume", &AudioSource::ignoreListenerVolume},
        {"time", &AudioSource::GetTime, &AudioSource::SetTime},
        {"timeSamples",
         [](const AudioSource& s) { return static_cast<int>(s.GetTime() * static_cast<float>(GetRate(s))); },
         [](AudioSource& s, int value) {
             // At a rate of 44100, sample 22050 becomes 0.5 seconds.
             s.SetTime(static_cast<float>(value) / static_cast<float>(GetRate(s)));
         }},
        {"bypassEffects", Kept<bool>()},
        {"bypassListenerEffects", Kept<bool>()},
        {"bypassReverbZones", Kept<bool>()},
        {"ignoreListenerPause", Kept<bool>()},
        {"reverbZoneMix", Kept<float, 1.0f>()},
        {"spatialize", Kept<bool>()},
        {"spatializePostEffects", Kept<bool>()},
        {"spread", Kept<float>()},

        {"Play()", &AudioSource::Play},
        {"Play(delay)",
         [](AudioSource& s, int samples) {
             // This delay counts samples, unlike that of PlayDelayed: 88200 at a rate of 44100 is
             // 2 seconds.
             s.PlayDelayed(static_cast<float>(samples) / static_cast<float>(GetRate(s)));
         }},
        {"PlayDelayed(delay)", &AudioSource::PlayDelayed},
        {"PlayScheduled(time)", PlayScheduled},
        {"SetScheduledStartTime(time)", MoveStart},
        {"SetScheduledEndTime(time)", &AudioSource::StopAt},
        {"PlayOneShot(clip, volumeScale = 1)", PlayOnce},
        {"Pause()", &AudioSource::Pause},
        {"UnPause()", &AudioSource::UnPause},
        {"Stop()", &AudioSource::Stop},
        {"GetOutputData(channel)", Listen<&AudioSource::GetOutputData>},
        {"GetOutputData(samples, channel)", FillSamples},
        {"GetSpectrumData(channel)", Listen<&AudioSource::GetSpectrumData>},
        {"GetSpatializerFloat(index, value)", GetSpatializer},
        {"SetSpatializerFloat(index, value)", [](AudioSource&, int, float) { return false; }},
        {"SetOutputAudioMixer(mixer)", SoundRouting::SetOutputAudioMixer},
    };

    // Both ways to play go through the helpers above, so the limit on sounds holds for banks
    // started by these rows too.
    Expose<SoundBank>("SoundBank") = {
        {"SoundBank()", MakeDetached<SoundBank>},
        {"clips", &SoundBank::clips},
        {"audioSource"},
        {"IsPlaying()", &SoundBank::IsPlaying},
        {"PlayRandom()", PlayRandom},
        {"PlaySoundBank(index)", PlayFromBank},
        {"SetVolume(volume)", &SoundBank::SetVolume},
        {"Start()", &SoundBank::Start},
    };
}
