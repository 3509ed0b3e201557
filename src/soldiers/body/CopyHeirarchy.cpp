/*
 * Pairs two trees once in Awake, then copies the pose in each LateUpdate: the root in world space,
 * everything below in local space.
 */
#include "soldiers/body/CopyHeirarchy.h"

#include "engine/scene/Class.h"

#include <algorithm>

void CopyHeirarchy::Describe(Class<CopyHeirarchy>& type)
{
    type.Field("targetRoot", &CopyHeirarchy::targetRoot);
}

void CopyHeirarchy::Awake()
{
    BuildMap(GetTransform(), *targetRoot);
}

void CopyHeirarchy::BuildMap(Transform& mine, Transform& theirs)
{
    const auto &children = mine.GetChildren(), &others = theirs.GetChildren();
    // Children without a counterpart are left out with all below them: of 3 against 5, the last
    // two are ignored.
    for (std::size_t i = 0; i < std::min(children.size(), others.size()); ++i)
    {
        map.emplace_back(*children[i], *others[i]);
        BuildMap(*children[i], *others[i]);
    }
}

void CopyHeirarchy::LateUpdate()
{
    GetTransform().SetPositionAndRotation(targetRoot->GetPosition(), targetRoot->GetRotation());
    for (const auto& [mine, theirs] : map)
    {
        mine->SetLocalPosition(theirs->GetLocalPosition());
        mine->SetLocalRotation(theirs->GetLocalRotation());
    }
}
