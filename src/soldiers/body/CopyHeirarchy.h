#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

/// Takes on the pose of another tree of the same shape, object by object.
class CopyHeirarchy : public Behaviour
{
public:
    static void Describe(Class<CopyHeirarchy>& type);

    void Awake() override;
    void LateUpdate() override;

    Ref<Transform> targetRoot;

private:
    void BuildMap(Transform& mine, Transform& theirs);

    std::vector<std::pair<Ref<Transform>, Ref<Transform>>> map; // below the two roots
};
