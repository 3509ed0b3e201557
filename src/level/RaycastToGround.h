#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

/// Keeps its object, and others with it, on the ground.
class RaycastToGround : public Behaviour
{
public:
    static void Describe(Class<RaycastToGround>& type);

    void Start() override;
    void LateUpdate() override;

    // How far it looks, in metres: farther the first time, as nobody knows where it has been put.
    float firstRayOriginStartVerticalOffset = 5, firstRayLengthBelowOrigin = 5;
    float rayOriginStartVerticalOffset = 1, rayLengthBelowOrigin = 1;
    bool allowIncrementalRayOrigin = false; // starts from where the ground was last
    std::vector<Ref<Transform>> offsetChildren;

private:
    float yLastFrame = 0;
    bool isFirstRay = true;
};
