#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Ref.h"

class Collider;
struct Vector3;

/// A line between two places that is looked along again and again. Whatever was in its way the last time is
/// asked first.
class Sightline
{
public:
    bool IsBlocked(const Vector3& from, const Vector3& to, LayerMask mask);

private:
    Ref<Collider> obstacle;
};
