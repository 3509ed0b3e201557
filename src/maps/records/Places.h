/*
 * Plain records for points, turns, sizes, colours, asset ids and named values, from which the
 * larger map records are built. VectorDataV1 converts to and from the engine's vector by itself,
 * and the transform records rely on that in their From and CopyTo methods. Each type lists its
 * fields in Describe.
 */
#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vector3.h"
#include "engine/scene/types/RecordType.h"

#include <string>

class Transform;

// What the records of a map are made of.

/// A point, or angles in degrees about z, then x, then y. Maps name its axes.
struct VectorDataV1
{
    VectorDataV1() = default;
    // Left implicit on purpose of use: the From methods fill records straight from a Vector3 in
    // braces, which an explicit constructor would refuse.
    VectorDataV1(const Vector3& from) : x(from.x), y(from.y), z(from.z) {}
    operator Vector3() const { return {x, y, z}; }
    // Exact, unlike IsZero, which lets tiny values pass as zero.
    bool operator==(const VectorDataV1&) const = default;
    static void Describe(Class<VectorDataV1>& type);

    float x = 0, y = 0, z = 0;
};

struct PositionDataV1
{
    static void Describe(Class<PositionDataV1>& type);
    static PositionDataV1 From(const Transform& transform);
    bool IsZero() const;
    void CopyTo(Transform& transform) const;

    VectorDataV1 position;
};

struct PositionRotationDataV1
{
    static void Describe(Class<PositionRotationDataV1>& type);
    static PositionRotationDataV1 From(const Transform& transform);
    bool IsZero() const;
    void CopyTo(Transform& transform) const;

    // From fills these by position, so their order matters; both have the same type and a swap
    // would compile.
    VectorDataV1 position, rotation;
};

struct TransformDataV1
{
    static void Describe(Class<TransformDataV1>& type);
    static TransformDataV1 From(const Transform& transform);
    void CopyTo(Transform& transform) const;

    // Scale starts at 0 like the rest, so a record filled by hand needs one, or CopyTo shrinks the
    // object to nothing.
    VectorDataV1 position, rotation, scale;
};

struct ColorDataV1
{
    ColorDataV1() = default;
    ColorDataV1(const Color& from) : r(from.r), g(from.g), b(from.b), a(from.a) {}
    // A named method and not a conversion, as it also limits the channels.
    Color ToColor() const;
    static void Describe(Class<ColorDataV1>& type);

    float r = 0, g = 0, b = 0, a = 0;
};

/// Something in the asset table.
struct AssetIdDataV1
{
    static void Describe(Class<AssetIdDataV1>& type);

    std::string guid;
};

struct KeyValueDataV1
{
    static void Describe(Class<KeyValueDataV1>& type);

    // For placed prefabs the key is compared with a binding's memberName, not with the name shown.
    std::string key, value;
};
