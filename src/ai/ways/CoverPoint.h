#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"
#include "engine/scene/types/EnumType.h"

/// How one fires from it.
enum class CoverPointType
{
    LeanLeft,
    LeanRight,
    Crouch
};
void Describe(Enum<CoverPointType>& type);

/// A place behind something. It faces what it protects from.
class CoverPoint : public Behaviour
{
public:
    static void Describe(Class<CoverPoint>& type);

    bool CoversDirection(const Vector3& direction) const;
    bool CoversPoint(const Vector3& point) const
    {
        return CoversDirection(point - GetTransform().GetPosition());
    }

    bool CanSee(const Vector3& point) const; // past the wall, or over it
    bool CoversPointAndCanSee(const Vector3& point) const { return CoversPoint(point) && CanSee(point); }

    /// Where the eyes are of somebody who fires from there.
    static Vector3 GetRayOrigin(CoverPointType type, const Vector3& position, const Vector3& forward);

    CoverPointType type = CoverPointType::Crouch;
    int coverage = 0; // 0 to 255, how much of the level lies before it
    bool taken = false;
};
