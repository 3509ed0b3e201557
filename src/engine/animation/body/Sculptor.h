#pragma once

#include "engine/animation/body/HumanRig.h"

/// Works out what a clip of a human body means at one moment.
class Sculptor
{
public:
    Sculptor(const HumanRig& rig, const AnimationClip& clip, float time) : rig(rig), clip(clip), time(time) {}

    HumanPosture Make();

private:
    Vector3 Get(const std::string& curve, const Vector3& otherwise = {}) const;
    void BendBones();
    void Stand();
    void PlaceFeet();
    void PlaceHands();

    Vector3 GetKnee(bool isLeft, float turn) const; // where it points
    void Bend(const Limb& limb, const Vector3& goal, const Vector3& aside);
    void PlaceBones();
    float FindLowestPoint() const;

    const HumanRig& rig;
    const AnimationClip& clip;
    float time;
    HumanPosture posture;
    BonePose places[PostureLayout::mostBones];
};
