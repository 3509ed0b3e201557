/*
 * Stores a capsule as a core along its local y axis and bounds a probe by boxing the turned core
 * first, then adding the radius on every side.
 */
#include "engine/physics/Probe.h"

#include "engine/math/Matrix.h"

Probe Probe::Capsule(const Vector3& from, const Vector3& to, float radius)
{
    const Vector3 half = (to - from) / 2;
    return {from + half, Quaternion::FromToRotation(Vector3::up, half), {0, Length(half), 0}, radius};
}

Bounds Probe::GetBounds() const
{
    const Bounds inner = Matrix::Place(center, rotation) * Bounds{{}, core};
    return {center, inner.extents + Vector3{radius, radius, radius}};
}
