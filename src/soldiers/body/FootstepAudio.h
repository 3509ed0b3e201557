#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class AudioClip;
class AudioMixerGroup;
class AudioSource;

enum class FootstepType
{
    Terrain,
    Indoor,
    Water
};

/// Plays everybody's steps, on a few sources that take turns.
class FootstepAudio : public Behaviour
{
public:
    static void Describe(Class<FootstepAudio>& type);

    void Awake() override;

    static void Play(const Vector3& position, FootstepType type, bool isProne, bool hasSight,
                     const Ref<AudioClip>& own);

    /// The ground's own sound, if it has any, unless he wades or crawls.
    static Ref<AudioClip> GetClip(FootstepType type, bool isProne, const Ref<AudioClip>& own);

    /// Another one each time, as a rule.
    static Ref<AudioClip> GetOutdoorClip();
    static Ref<AudioClip> GetIndoorClip();
    static Ref<AudioClip> GetWaterClip();

    static inline Ref<FootstepAudio> instance;

    std::vector<Ref<AudioClip>> indoorClips, outdoorClips, waterClips;
    Ref<AudioMixerGroup> sightOutputGroup, noSightOutputGroup; // for soldiers who see the player, and others

private:
    std::vector<Ref<AudioSource>> audioSources;
    int audioSourceIndex = 0, indoorIndex = 0, outdoorIndex = 0, waterIndex = 0;
};
