#pragma once

#include "engine/animation/Motion.h"
#include "engine/animation/Rig.h"
#include "engine/scene/Component.h"

/// Plays one clip at a time on whatever lies below it. What a clip has moved stays where it is when the clip
/// ends.
class Animation : public Component
{
public:
    static void Describe(Class<Animation>& type);
    static void UpdateAll();

    void Awake() override;

    void Play(const std::string& clip); // from its beginning; any other one stops, if there is such a clip
    void Play();                        // the first one
    void Stop();
    bool IsPlaying(const std::string& clip) const;
    bool IsPlaying() const { return playing >= 0; }

    std::vector<Ref<AnimationClip>> clips;
    bool playAutomatically = false;
    float speed = 1;

private:
    void Prepare();
    void Update(float seconds);

    std::unique_ptr<Rig> rig;
    std::unique_ptr<Puppet> puppet;
    std::vector<Motion> motions; // one a clip
    std::vector<float> posture;
    int playing = -1; // -1: none
    float time = 0;   // seconds into the clip
};
