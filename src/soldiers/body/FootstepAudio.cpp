/*
 * Plays a footstep by borrowing one of the AudioSources found under this object, which are shared
 * by all callers through the static instance. Play picks a clip for the ground, moves the borrowed
 * source to the step and sets its output and pitch before the shot starts. Clips and sources each
 * have their own running index, so one list's turns don't disturb another's. Awake has to run
 * first, since the clip getters read the instance without a check; Play alone tests it.
 */
#include "soldiers/body/FootstepAudio.h"

#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/scene/Class.h"

namespace
{
/// Never the one before the last.
template <class T>
const T& TakeNext(const std::vector<T>& all, int& index)
{
    const int count = static_cast<int>(all.size());
    // With one entry the index stays at 0. With four entries and index 3, a drawn offset of 2
    // gives 5 % 4 = 1, so the remainder keeps the index inside the list. An empty list makes at()
    // throw.
    if (count > 1)
        index = (index + Random::RangeInt(0, count - 1)) % count;
    return all.at(index);
}
} // namespace

void FootstepAudio::Describe(Class<FootstepAudio>& type)
{
    type.Field("indoorClips", &FootstepAudio::indoorClips);
    type.Field("outdoorClips", &FootstepAudio::outdoorClips);
    type.Field("waterClips", &FootstepAudio::waterClips);
    type.Field("sightOutputGroup", &FootstepAudio::sightOutputGroup);
    type.Field("noSightOutputGroup", &FootstepAudio::noSightOutputGroup);
}

void FootstepAudio::Awake()
{
    instance = *this;
    audioSources = GetGameObject().FindAllInChildren<AudioSource>();
    for (const Ref<AudioSource>& source : audioSources)
        source->volume = 1;
}

void FootstepAudio::Play(const Vector3& position, FootstepType type, bool isProne, bool hasSight,
                         const Ref<AudioClip>& own)
{
    if (!instance)
        return; // a level without sounds
    const Ref<AudioClip> clip = GetClip(type, isProne, own);
    AudioSource& source = *TakeNext(instance->audioSources, instance->audioSourceIndex);
    source.GetTransform().SetPosition(position);
    source.output = hasSight ? instance->sightOutputGroup : instance->noSightOutputGroup;
    source.pitch = isProne ? 0.5f : Random::Range(0.9f, 1.05f);
    source.PlayOneShot(clip);
}

Ref<AudioClip> FootstepAudio::GetClip(FootstepType type, bool isProne, const Ref<AudioClip>& own)
{
    // This draw happens even when the ground's own clip wins below, so the matching list moves on
    // and must hold a clip. A crawling soldier indoors takes from the outdoor list; water comes
    // first in any stance.
    const Ref<AudioClip> usual = type == FootstepType::Water                ? GetWaterClip()
                                 : type == FootstepType::Indoor && !isProne ? GetIndoorClip()
                                                                            : GetOutdoorClip();
    return own && !isProne && type != FootstepType::Water ? own : usual;
}

Ref<AudioClip> FootstepAudio::GetOutdoorClip()
{
    return TakeNext(instance->outdoorClips, instance->outdoorIndex);
}

Ref<AudioClip> FootstepAudio::GetIndoorClip()
{
    return TakeNext(instance->indoorClips, instance->indoorIndex);
}

Ref<AudioClip> FootstepAudio::GetWaterClip()
{
    return TakeNext(instance->waterClips, instance->waterIndex);
}
