/*
 * Carries positions, turns, sizes and colours between the scene and the small records maps are
 * made of. The From methods read a Transform as it is, and the CopyTo methods write one, passing
 * positions and sizes through Limit on the way. Turns are held as Euler angles and become
 * quaternions only when written. Colours are brought into range in ToColor.
 */
#include "maps/records/Places.h"

#include "engine/math/Maths.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"

#include <fmt/format.h>

namespace
{
bool IsNothing(const Vector3& a)
{
    // Compares the squared length, so this means shorter than about 0.00001.
    return Dot(a, a) < 1e-10f;
}

/// Nothing simulates or draws what is farther away or larger.
Vector3 Limit(const Vector3& value, const char* what)
{
    constexpr float most = 100000;
    // Each axis is limited by itself, so the direction may change: (250000, 5, -300000) becomes
    // (100000, 5, -100000).
    const Vector3 limited = Max(Min(value, Vector3::one * most), Vector3::one * -most);
    if (limited != value)
        Log(LogKind::Warning, fmt::format("A {} of ({}, {}, {}) was reduced to ({}, {}, {}).", what, value.x,
                                          value.y, value.z, limited.x, limited.y, limited.z));
    return limited;
}
} // namespace

void VectorDataV1::Describe(Class<VectorDataV1>& type)
{
    type.Field("x", &VectorDataV1::x);
    type.Field("y", &VectorDataV1::y);
    type.Field("z", &VectorDataV1::z);
}

void PositionDataV1::Describe(Class<PositionDataV1>& type)
{
    type.Field("position", &PositionDataV1::position);
}

PositionDataV1 PositionDataV1::From(const Transform& transform)
{
    // The position in the world, not the one relative to a parent; CopyTo sets the same.
    return {transform.GetPosition()};
}

bool PositionDataV1::IsZero() const
{
    return IsNothing(position);
}

void PositionDataV1::CopyTo(Transform& transform) const
{
    transform.SetPosition(Limit(position, "position"));
}

void PositionRotationDataV1::Describe(Class<PositionRotationDataV1>& type)
{
    type.Field("position", &PositionRotationDataV1::position);
    type.Field("rotation", &PositionRotationDataV1::rotation);
}

PositionRotationDataV1 PositionRotationDataV1::From(const Transform& transform)
{
    return {transform.GetPosition(), transform.GetRotation().GetEuler()};
}

bool PositionRotationDataV1::IsZero() const
{
    // Looks at the angles as numbers, so a turn of 360 degrees about y doesn't count as zero.
    return IsNothing(position) && IsNothing(rotation);
}

void PositionRotationDataV1::CopyTo(Transform& transform) const
{
    // The rotation isn't limited; only the position can be far out.
    transform.SetPositionAndRotation(Limit(position, "position"), Quaternion::Euler(rotation));
}

void TransformDataV1::Describe(Class<TransformDataV1>& type)
{
    type.Field("position", &TransformDataV1::position);
    type.Field("rotation", &TransformDataV1::rotation);
    type.Field("scale", &TransformDataV1::scale);
}

TransformDataV1 TransformDataV1::From(const Transform& transform)
{
    // Position and rotation are those in the world, but the scale is relative to the parent. The
    // size a parent adds is therefore not recorded. CopyTo writes them back in the same mix.
    return {transform.GetPosition(), transform.GetRotation().GetEuler(), transform.GetLocalScale()};
}

void TransformDataV1::CopyTo(Transform& transform) const
{
    transform.SetPositionAndRotation(Limit(position, "position"), Quaternion::Euler(rotation));
    // Negative sizes pass, since the limit works on both sides of zero.
    transform.SetLocalScale(Limit(scale, "size"));
}

void ColorDataV1::Describe(Class<ColorDataV1>& type)
{
    type.Field("r", &ColorDataV1::r);
    type.Field("g", &ColorDataV1::g);
    type.Field("b", &ColorDataV1::b);
    type.Field("a", &ColorDataV1::a);
}

Color ColorDataV1::ToColor() const
{
    // Brings channels outside 0 to 1 back in, so 1.5 becomes 1 and -0.2 becomes 0.
    return {Clamp01(r), Clamp01(g), Clamp01(b), Clamp01(a)};
}

void AssetIdDataV1::Describe(Class<AssetIdDataV1>& type)
{
    type.Field("guid", &AssetIdDataV1::guid);
}

void KeyValueDataV1::Describe(Class<KeyValueDataV1>& type)
{
    type.Field("key", &KeyValueDataV1::key);
    type.Field("value", &KeyValueDataV1::value);
}
