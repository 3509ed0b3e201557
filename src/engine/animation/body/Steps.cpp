#include "engine/animation/body/Steps.h"

#include "engine/math/Maths.h"
#include "engine/scene/Class.h"

#include <cmath>

namespace
{
/// From 0 at one value to 1 at the other, gently.
float Rise(float from, float to, float at)
{
    return SmoothStep(0, 1, (at - from) / (to - from));
}
} // namespace

void Steps::Describe(Class<Steps>& type)
{
    type.Field("speed", &Steps::speed);
    type.Field("ground", &Steps::ground);
    type.Field("lift", &Steps::lift);
    type.Field("apart", &Steps::apart);
    type.Field("roll", &Steps::roll);
}

BonePose Steps::GetFoot(bool isLeft, float round, float seconds, const Vector3& turn) const
{
    const bool isBack = speed.y < 0; // walking back is walking ahead played backwards
    round += isLeft ? 0.5f : 0;
    if (isBack)
        round = ground - round;
    round -= std::floor(round);

    float along, up = 0, heel;
    if (round < ground)
    {
        const float t = round / ground;
        along = 0.5f - t;
        heel = roll * Rise(0.6f, 1, t) - roll * 0.4f * (1 - Rise(0, 0.2f, t));
    }
    else
    {
        const float t = (round - ground) / (1 - ground), tt = t * t, ttt = tt * t;
        const float slope = -(1 - ground) / ground;
        along = 2 * (ttt * -1 + tt * 1.5f) - 0.5f + slope * (2 * ttt - 3 * tt + t);
        const float swing = std::sin(t * pi);
        up = lift * swing;
        heel = std::lerp(roll, -roll * 0.4f, Rise(0, 0.9f, t)) + roll * 0.5f * swing;
    }
    up += std::sin(std::fabs(heel) / degreesPerRadian) * (heel > 0 ? 0.16f : 0.05f); // over toes or heel
    const Vector3 way = Vector3{speed.x, 0, speed.y} * (ground * seconds * (isBack ? -along : along));
    const Vector3 beside{isLeft ? -apart : apart, 0.08f + up, 0};
    return {way + Quaternion::Euler({0, turn.y, 0}) * beside, Quaternion::Euler(turn + Vector3{heel, 0, 0})};
}
