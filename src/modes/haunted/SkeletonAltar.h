#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

/// Whoever steps before it gets a gift, or company. Once.
class SkeletonAltar : public Behaviour
{
public:
    static void Describe(Class<SkeletonAltar>& type);

    void Update() override;
    void Trigger();

    static inline int used = 0; // in this battle

    Ref<Transform> trigger, spawnTransform;
    Ref<GameObject> ammoPrefab, healthPrefab;
};
