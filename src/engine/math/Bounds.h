#pragma once

#include "engine/math/Matrix.h"
#include "engine/math/Ray.h"

/// An upright box.
struct Bounds
{
    Vector3 center, extents; // half its size

    static Bounds Between(const Vector3& min, const Vector3& max)
    {
        return {(min + max) / 2, (max - min) / 2};
    }

    bool operator==(const Bounds&) const = default;
    Vector3 GetMin() const { return center - extents; }
    Vector3 GetMax() const { return center + extents; }
    Vector3 GetSize() const { return extents * 2; }

    Vector3 GetClosestPoint(const Vector3& point) const { return Max(GetMin(), Min(GetMax(), point)); }
    bool Contains(const Vector3& point) const { return GetClosestPoint(point) == point; }
    bool Overlaps(const Bounds& other) const;
    void Encapsulate(const Vector3& point) { *this = Between(Min(GetMin(), point), Max(GetMax(), point)); }
    void Encapsulate(const Bounds& other);

    /// Whether the ray meets the box, and how far away: 0 when it starts inside.
    bool Raycast(const Ray& ray, float& distance) const;
};

/// The upright box around a box that was placed somewhere.
Bounds operator*(const Matrix& place, const Bounds& local);
