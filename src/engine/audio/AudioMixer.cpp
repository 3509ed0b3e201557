/*
 * Works out what a group does to its sounds at this moment. A group's mix joins the snapshot's mix
 * for it, blended while a transition runs, with what parameters have set, and then with the groups
 * it runs into. SetFloat writes to the group's setting and not to a snapshot, so parameters
 * outlast a transition.
 */
#include "engine/audio/AudioMixer.h"

#include "engine/scene/Class.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

void Mix::Describe(Class<Mix>& type)
{
    type.Field("level", &Mix::level);
    type.Field("treble", &Mix::treble);
    type.Field("pitch", &Mix::pitch);
}

Mix Lerp(const Mix& from, const Mix& to, float share)
{
    return {std::lerp(from.level, to.level, share), std::lerp(from.treble, to.treble, share),
            std::lerp(from.pitch, to.pitch, share)};
}

float FromDecibels(float decibels)
{
    // Each 20 decibels are a factor of ten: -20 gives 0.1, and -6 about 0.5.
    return decibels <= -80 ? 0 : std::pow(10.0f, decibels / 20);
}

Mix AudioMixerGroup::GetMix() const
{
    // Levels add up and pitches multiply: -20 from the snapshot and -6 from a parameter make -26
    // here.
    const Mix own = setting + mixer->GetSnapshotMix(index);
    return into ? own + into->GetMix() : own;
}

void AudioMixerSnapshot::TransitionTo(float duration)
{
    // Must come before the fields below change, as GetSnapshotMix reads them. A transition cut
    // short halfway from 0 to -20 decibels thus goes on from -10 without a jump.
    std::vector<Mix> heard;
    for (std::size_t i = 0; i < mixes.size(); ++i)
        heard.push_back(mixer->GetSnapshotMix(static_cast<int>(i)));
    mixer->from = std::move(heard);
    mixer->to = this;
    mixer->started = Time::realNow;
    mixer->seconds = duration;
}

Mix AudioMixer::GetSnapshotMix(int group) const
{
    const double passed = Time::realNow - started;
    const Mix& target = to->mixes.at(group);
    // A duration of 0 takes the target at once, so there is no division by zero and an empty
    // "from" isn't touched.
    return passed >= seconds ? target : Lerp(from.at(group), target, static_cast<float>(passed) / seconds);
}

bool AudioMixer::SetFloat(const std::string& name, float value)
{
    const auto found = parameters.find(name);
    // NaN or infinity would spread through GetMix to the groups that run into this one.
    if (found == parameters.end() || !std::isfinite(value))
        return false;
    found->second.group->setting.*found->second.member = value;
    return true;
}

bool AudioMixer::GetFloat(const std::string& name, float& value) const
{
    const auto found = parameters.find(name);
    if (found == parameters.end())
        return false;
    value = found->second.group->setting.*found->second.member;
    return true;
}

namespace
{
template <class T>
T& Get(const std::vector<Ref<T>>& all, const std::string& name)
{
    const auto found = std::ranges::find_if(all, [&](const Ref<T>& one) { return one->name == name; });
    if (found == all.end())
        throw std::out_of_range("the mixer has no " + name);
    return **found;
}
} // namespace

AudioMixerGroup& AudioMixer::GetGroup(const std::string& name) const
{
    return Get(groups, name);
}

AudioMixerSnapshot& AudioMixer::GetSnapshot(const std::string& name) const
{
    return Get(snapshots, name);
}
