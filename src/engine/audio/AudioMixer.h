#pragma once

#include "engine/audio/Mix.h"
#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"

#include <map>
#include <string>
#include <vector>

class AudioMixer;

/// Where audio sources send their sounds. Groups run into each other, down to the ears.
class AudioMixerGroup : public Object
{
public:
    Mix GetMix() const; // with all that its sounds pass on their way

    static inline Ref<AudioMixerGroup> usual; // of sources that name none

    std::string name;
    Ref<AudioMixer> mixer;
    Ref<AudioMixerGroup> into; // none: the ears
    Mix setting;               // what the mixer's parameters have set, on top of the snapshot
    int index = 0;
};

/// A state of a whole mixer.
class AudioMixerSnapshot : public Object
{
public:
    void TransitionTo(float seconds); // of real time

    std::string name;
    Ref<AudioMixer> mixer;
    std::vector<Mix> mixes; // by group
};

/// Groups of sounds with levels of their own, as a file describes them:
/// { "groups": { "ingame": {}, "world": { "into": "ingame", "level": -6 } },
///   "parameters": { "pitch": ["ingame", "pitch"] },
///   "snapshots": { "default": {}, "deaf": { "world": { "level": -20, "treble": -30 } } } }
class AudioMixer : public Object
{
public:
    /// Adds the mixer to the content, and its groups and snapshots below it.
    static AudioMixer& Load(const std::string& json, const std::string& file, const std::string& contentPath);

    /// By the names that the file gives them: levels in decibels, pitch as a factor. False: no such name.
    bool SetFloat(const std::string& parameter, float value);
    bool GetFloat(const std::string& parameter, float& value) const;

    AudioMixerGroup& GetGroup(const std::string& name) const;
    AudioMixerSnapshot& GetSnapshot(const std::string& name) const;

private:
    friend class AudioMixerGroup;
    friend class AudioMixerSnapshot;
    friend class MixerReader;

    struct Parameter
    {
        Ref<AudioMixerGroup> group;
        float Mix::*member;
    };

    Mix GetSnapshotMix(int group) const;

    std::vector<Ref<AudioMixerGroup>> groups;
    std::vector<Ref<AudioMixerSnapshot>> snapshots;
    std::map<std::string, Parameter> parameters;
    std::vector<Mix> from; // what was heard when the snapshot was chosen
    Ref<AudioMixerSnapshot> to;
    double started = 0;
    float seconds = 0;
};
