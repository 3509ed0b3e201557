/*
 * Samples a clip once into evenly spaced postures, so that playing it needs only a lookup. The
 * constructor lets the rig bake them into one flat array and aligns the signs of their turns; At
 * then gives two neighbours and the share between them.
 */
#include "engine/animation/Motion.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/Rig.h"

#include <algorithm>
#include <cmath>

Motion::Motion(const AnimationClip& clip, const Rig& rig) : clip(&clip), size(rig.layout.GetSize())
{
    constexpr float rate = 30;
    // The interval is fitted so that the last posture falls on the clip's end: 1.01 seconds give
    // 30 steps of about 0.0337. One step is the least, as At needs two postures.
    last = std::max(1, static_cast<int>(std::lround(clip.length * rate)));
    interval = clip.length / static_cast<float>(last);
    std::vector<float> moments;
    for (int i = 0; i <= last; ++i)
        moments.push_back(static_cast<float>(clip.backwards ? last - i : i) * interval);
    postures.resize(moments.size() * static_cast<std::size_t>(size));
    rig.Bake(clip, moments, postures.data());
    Align(rig.layout);
}

/// A turn and its negative are the same, but halfway between them is nothing: neighbours take the same sign.
void Motion::Align(PostureLayout layout)
{
    // Going forwards, each posture is compared with one that is already aligned.
    for (float* posture = postures.data() + size; posture < postures.data() + postures.size();
         posture += size)
        for (int bone = 0; bone < layout.bones; ++bone)
        {
            const int turn = layout.GetTurn(bone);
            const Quaternion now = GetTurn(posture, turn);
            if (Dot(now, GetTurn(posture - size, turn)) < 0)
                SetTurn(posture, turn, {-now.x, -now.y, -now.z, -now.w});
        }
}

Frames Motion::At(float seconds) const
{
    const float length = clip->length;
    // Rounding down also wraps times before the start: in a clip of one second, -0.25 becomes
    // 0.75.
    const float time = clip->loop ? seconds - std::floor(seconds / length) * length : seconds;
    const float place = std::clamp(time / interval, 0.0f, static_cast<float>(last));
    // At the very end the pair is still the last two, with a share of 1, so the second never lies
    // beyond the array.
    const int frame = std::min(static_cast<int>(place), last - 1);
    const float* const from = postures.data() + frame * size;
    return {from, from + size, place - static_cast<float>(frame)};
}
