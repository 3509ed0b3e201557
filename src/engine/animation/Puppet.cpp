/*
 * Searches the direct children first, then each child's tree in turn; an earlier branch wins, and
 * null means no match.
 */
#include "engine/animation/Puppet.h"

#include "engine/scene/Transform.h"

Transform* FindBelow(const Transform& root, const std::string& name)
{
    for (Transform* child : root.GetChildren())
        if (child->GetGameObject().name == name)
            return child;
    for (const Transform* child : root.GetChildren())
        if (Transform* const found = FindBelow(*child, name))
            return found;
    return nullptr;
}
