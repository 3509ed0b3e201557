/*
 * Mixes and adds whole postures, four numbers at a time. Both ways in take two neighbouring
 * frames, blend them in passing and lay the result on the posture, weighted by the mask. Turns go
 * in blocks of 16 numbers, the values behind them in fours, so every buffer must have the layout's
 * full, rounded size.
 */
#include "engine/animation/Posture.h"

namespace
{
/// Four numbers that the processor works on at once, wherever they lie.
using Four = float __attribute__((vector_size(16), aligned(4), may_alias));

Four& At(float* numbers)
{
    return *reinterpret_cast<Four*>(numbers);
}
const Four& At(const float* numbers)
{
    return *reinterpret_cast<const Four*>(numbers);
}

/// The turns of four bones.
struct Turns
{
    Four x, y, z, w;
};

Turns Read(const float* block)
{
    return {At(block), At(block + 4), At(block + 8), At(block + 12)};
}

void Write(float* block, const Turns& turns)
{
    At(block) = turns.x;
    At(block + 4) = turns.y;
    At(block + 8) = turns.z;
    At(block + 12) = turns.w;
}

Turns operator*(const Turns& a, const Four& b)
{
    return {a.x * b, a.y * b, a.z * b, a.w * b};
}
Turns operator+(const Turns& a, const Turns& b)
{
    return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w};
}
Turns operator*(const Turns& a, const Turns& b)
{
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
            a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}
Four Dot(const Turns& a, const Turns& b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}

/// Blends of unit turns have a squared length between a half and one: three steps towards the root are exact.
Turns Normalize(const Turns& a)
{
    // The first guess is the series of 1/sqrt around 1, the two rounds after it are Newton's
    // method. A squared length of 0.5 gives 1.344, 1.409, then 1.4142. Nothing is divided, so
    // unused bones that are all zeros stay zero.
    const Four square = Dot(a, a);
    Four root = 1.875f - square * (1.25f - 0.375f * square);
    for (int step = 0; step < 2; ++step)
        root *= 1.5f - 0.5f * square * root * root;
    return a * root;
}

[[gnu::always_inline]] inline Turns Blend(const Turns& a, const Turns& b, const Four& share)
{
    // A turn and its negative mean the same, so the sign is flipped where that is the shorter way.
    // It also keeps the squared length at a half or more, as Normalize needs.
    return Normalize(a * (1 - share) + b * (Dot(a, b) < 0 ? -share : share));
}

Turns Between(const Frames& frames, int at)
{
    // Adding to an empty Four spreads one number over all its lanes.
    const Four from = Four{} + (1 - frames.share), to = Four{} + frames.share;
    return Read(frames.from + at) * from + Read(frames.to + at) * to;
}
} // namespace

PostureMask PostureMask::All()
{
    PostureMask mask;
    for (float& bone : mask.bones)
        bone = 1;
    for (float& value : mask.values)
        value = 1;
    return mask;
}

void MixFrames(float* posture, const Frames& other, const PostureMask& mask, float weight,
               PostureLayout layout)
{
    const int values = layout.GetValue(0), end = layout.GetSize();
    // Sixteen numbers hold four bones: at 16, the mask is read from bone 4 on.
    for (int at = 0; at < values; at += 16)
        Write(posture + at, Blend(Read(posture + at), Between(other, at), At(mask.bones + at / 4) * weight));
    for (int at = values; at < end; at += 4)
    {
        const Four from = At(other.from + at), aim = from + (At(other.to + at) - from) * other.share;
        At(posture + at) += (aim - At(posture + at)) * (At(mask.values + at - values) * weight);
    }
}

void Add(float* posture, const Frames& further, const PostureMask& mask, float weight, PostureLayout layout)
{
    const int values = layout.GetValue(0), end = layout.GetSize();
    const Turns none{Four{}, Four{}, Four{}, Four{} + 1};
    // The further turn stands on the right and so acts in the bone's own axes. Blending it from no
    // turn at all scales it by the weight.
    for (int at = 0; at < values; at += 16)
        Write(posture + at,
              Read(posture + at) * Blend(none, Between(further, at), At(mask.bones + at / 4) * weight));
    for (int at = values; at < end; at += 4)
    {
        const Four from = At(further.from + at), by = from + (At(further.to + at) - from) * further.share;
        At(posture + at) += by * (At(mask.values + at - values) * weight);
    }
}
