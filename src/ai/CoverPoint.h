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

    CoverPointType type = CoverPointType::Crouch;
    int coverage = 0; // 0 to 255, how little can be seen of it
    bool taken = false;
};
