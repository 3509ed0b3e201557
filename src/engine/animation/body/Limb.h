#pragma once

#include "engine/math/Quaternion.h"

/// Where a bone is and how it is turned, in the space of whatever carries it.
struct BonePose
{
    BonePose operator*(const BonePose& inner) const
    {
        return {position + rotation * inner.position, rotation * inner.rotation};
    }

    Vector3 operator*(const Vector3& point) const { return position + rotation * point; }

    Vector3 position;
    Quaternion rotation;
};

/// An arm or a leg. At rest it hangs down; elbows bend forwards, knees backwards.
struct Limb
{
    int upper = -1, lower = -1, end = -1, trunk = -1; // bones
    Vector3 root;                                     // where it begins, in the trunk's space
    float upperLength = 0, lowerLength = 0;           // metres
    bool isLeg = false;
};

/// The turns of both parts of a limb that bring its end to a place; elbow or knee point aside. All in the
/// space of the body, the second turn in that of the first part.
struct Reach
{
    Reach(const Limb& limb, const Vector3& root, const Vector3& goal, const Vector3& aside);

    Quaternion upper, bend;
};
