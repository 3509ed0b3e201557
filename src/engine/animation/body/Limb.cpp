#include "engine/animation/body/Limb.h"

#include <algorithm>
#include <cmath>

Reach::Reach(const Limb& limb, const Vector3& root, const Vector3& goal, const Vector3& aside)
{
    const float a = limb.upperLength, b = limb.lowerLength;
    const Vector3 way = goal - root, ahead = Normalize(way);
    const float distance = std::clamp(Length(way), 0.1f, a + b - 0.002f);
    const float along = (a * a - b * b + distance * distance) / (2 * distance);
    const Vector3 joint = // elbow or knee, from the root
        ahead * along +
        Normalize(aside - ahead * Dot(aside, ahead)) * std::sqrt(std::max(0.0f, a * a - along * along));

    // Limbs run along -y and bend about x: the bend lies in the plane of the three joints.
    const float fold = limb.isLeg ? -1 : 1;
    const Vector3 y = -Normalize(joint), z = (way - y * Dot(way, y)) * fold;
    upper = Quaternion::LookRotation(z, y);
    const float cosine = std::clamp((distance * distance - a * a - b * b) / (2 * a * b), -1.0f, 1.0f);
    bend = {-fold * std::sqrt((1 - cosine) / 2), 0, 0, std::sqrt((1 + cosine) / 2)};
}
