/*
 * Plays clips by laying the current one over a stored posture and showing the result on the
 * objects below. UpdateAll drives each active component that is playing. Prepare builds the rig,
 * the motions and the puppet once, on waking or at the first Play, whichever comes first. The
 * index in playing picks from clips and motions alike, so the two must keep the same order.
 */
#include "engine/animation/Animation.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/ClipEvents.h"
#include "engine/animation/NodeRig.h"
#include "engine/animation/Puppet.h"
#include "engine/platform/Log.h"
#include "engine/scene/Active.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Time.h"

#include <algorithm>

void Animation::Describe(Class<Animation>& type)
{
    type.Field("clips", &Animation::clips);
    type.Field("playAutomatically", &Animation::playAutomatically);
    type.Field("speed", &Animation::speed);
    type.Method("Play", static_cast<void (Animation::*)(const std::string&)>(&Animation::Play));
    type.Method("Stop", &Animation::Stop);
}

void Animation::UpdateAll()
{
    EachActive<Animation>([](Animation& animation) {
        if (animation.IsPlaying())
            Guard(animation, "Update", [&] { animation.Update(Time::delta * animation.speed); });
    });
}

void Animation::Awake()
{
    Prepare();
    // Somebody may have called Play before this one woke; that choice stands.
    if (playAutomatically && !IsPlaying())
        Play();
}

/// All clips share one rig, so that each begins where the others have left things.
void Animation::Prepare()
{
    if (rig)
        return;
    std::vector<const AnimationClip*> all;
    for (const Ref<AnimationClip>& clip : clips)
        all.push_back(&*clip);
    rig = std::make_unique<NodeRig>(all);
    for (const AnimationClip* clip : all)
        motions.emplace_back(*clip, *rig);
    puppet = rig->Bind(GetGameObject());
    posture = rig->rest;
}

void Animation::Play(const std::string& name)
{
    Prepare();
    const auto found =
        std::ranges::find(clips, name, [](const Ref<AnimationClip>& clip) { return clip->name; });
    // An unknown name leaves the current clip running.
    if (found == clips.end())
        return Log(LogKind::Warning, GetGameObject().GetPath() + ": there is no clip " + name);
    playing = static_cast<int>(found - clips.begin());
    time = 0;
}

void Animation::Play()
{
    if (!clips.empty())
        Play(clips[0]->name);
}

void Animation::Stop()
{
    playing = -1;
}

bool Animation::IsPlaying(const std::string& name) const
{
    return IsPlaying() && clips[playing]->name == name;
}

void Animation::Update(float seconds)
{
    const AnimationClip& clip = *clips[playing];
    const float before = time;
    time += seconds;
    // The posture is kept between frames and the mask is made for this clip alone, so what it
    // doesn't move stays as earlier clips left it.
    MixFrames(posture.data(), motions[playing].At(time), rig->MakeMask({&clip}), 1, rig->layout);
    puppet->Show(posture.data(), {});
    // Stopping comes before the events, so that a method which calls Play starts a clip that isn't
    // ended again here.
    if (!clip.loop && time >= clip.length)
        Stop();
    std::vector<const std::string*> events;
    clip.ListEvents(before, time, events);
    for (const std::string* event : events)
        CallFromClip(*event, GetGameObject());
}
