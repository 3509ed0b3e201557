/*
 * Inverts placements and builds them from a viewing direction.
 */
#include "engine/math/Matrix.h"

Matrix Inverse(const Matrix& a)
{
    const Vector3 yz = Cross(a.y, a.z), zx = Cross(a.z, a.x), xy = Cross(a.x, a.y);
    // A matrix flattened to no volume gets a scale of 0, so its inverse is all zeros instead of
    // infinities.
    const float volume = Dot(a.x, yz), scale = volume == 0 ? 0 : 1 / volume;
    Matrix inverse{Vector3{yz.x, zx.x, xy.x} * scale,
                   Vector3{yz.y, zx.y, xy.y} * scale,
                   Vector3{yz.z, zx.z, xy.z} * scale,
                   {}};
    inverse.position = -inverse.Turn(a.position);
    return inverse;
}

Matrix LookingAlong(const Vector3& direction, const Vector3& from)
{
    const Vector3 z = Normalize(direction);
    // Up is nearly parallel to such a direction and their cross product nearly vanishes, so
    // forward takes its place.
    const bool isSteep = z.y > 0.9999f || z.y < -0.9999f;
    const Vector3 x = Normalize(Cross(isSteep ? Vector3::forward : Vector3::up, z));
    return {x, Cross(z, x), z, from};
}
