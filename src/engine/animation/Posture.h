#pragma once

#include "engine/math/Quaternion.h"

/// How the numbers of a posture lie in memory: the turns of four bones side by side (x of all four, then y, z
/// and w), and behind them single values, such as places. All come in whole fours, on which the processor
/// works at once.
struct PostureLayout
{
    static constexpr int mostBones = 64, mostValues = 64;
    static constexpr int mostNumbers = mostBones * 4 + mostValues;

    int bones = 0, values = 0;

    int GetTurn(int bone) const { return bone / 4 * 16 + bone % 4; } // x; the next ones are four further on
    int GetValue(int value) const { return (bones + 3) / 4 * 16 + value; }
    int GetSize() const { return GetValue((values + 3) / 4 * 4); }
};

/// Shares with which a posture takes part, a number for each of its bones and values.
struct PostureMask
{
    static PostureMask All();

    alignas(16) float bones[PostureLayout::mostBones] = {}, values[PostureLayout::mostValues] = {};
};

inline void SetTurn(float* posture, int turn, const Quaternion& q)
{
    posture[turn] = q.x;
    posture[turn + 4] = q.y;
    posture[turn + 8] = q.z;
    posture[turn + 12] = q.w;
}
inline Quaternion GetTurn(const float* posture, int turn)
{
    return {posture[turn], posture[turn + 4], posture[turn + 8], posture[turn + 12]};
}

inline void SetVector(float* values, const Vector3& v)
{
    values[0] = v.x;
    values[1] = v.y;
    values[2] = v.z;
}
inline Vector3 GetVector(const float* values)
{
    return {values[0], values[1], values[2]};
}

/// What lies between two neighbouring frames of a clip.
struct Frames
{
    const float *from, *to;
    float share;
};

/// Moves a posture towards another.
void MixFrames(float* posture, const Frames& other, const PostureMask& mask, float weight,
               PostureLayout layout);

/// Adds a further turn and shift, such as a flinch, to whatever the posture is.
void Add(float* posture, const Frames& further, const PostureMask& mask, float weight, PostureLayout layout);
