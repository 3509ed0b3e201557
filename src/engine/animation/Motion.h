#pragma once

#include "engine/animation/Posture.h"

#include <vector>

class AnimationClip;
class Rig;

/// A clip as thirty ready postures a second for one rig.
class Motion
{
public:
    Motion(const AnimationClip& clip, const Rig& rig);

    Frames At(float seconds) const;
    const AnimationClip& GetClip() const { return *clip; }

private:
    void Align(PostureLayout layout);

    const AnimationClip* clip;
    std::vector<float> postures;
    int size;       // numbers of one; none if the clip has only events
    int last;       // number of the last one
    float interval; // seconds between two
};
