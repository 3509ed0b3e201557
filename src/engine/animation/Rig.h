#pragma once

#include "engine/animation/Posture.h"

#include <memory>
#include <string>
#include <vector>

class AnimationClip;
class GameObject;
class Puppet;

/// What the clips of one controller move, and how their postures lie in memory.
class Rig
{
public:
    virtual ~Rig() = default;

    /// Writes the posture of every moment into a list of numbers, one after the other.
    virtual void Bake(const AnimationClip& clip, const std::vector<float>& moments,
                      float* postures) const = 0;
    /// Of these bones and all that hang on them.
    virtual PostureMask MakeMask(const std::vector<std::string>& bones) const = 0;
    /// Of whatever these clips move.
    virtual PostureMask MakeMask(const std::vector<const AnimationClip*>&) const
    {
        return PostureMask::All();
    }
    /// Finds the objects that an animator on this object moves.
    virtual std::unique_ptr<Puppet> Bind(GameObject& object) const = 0;

    PostureLayout layout;
    std::vector<float> rest; // the posture of whatever no clip moves
};
