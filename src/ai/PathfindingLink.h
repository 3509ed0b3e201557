/*
 * Describes a connection from the link's own transform to another one, with virtual queries
 * through which derived links can give other ends.
 */
#pragma once

#include "engine/navigation/NavNode.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

/// Joins two places that no navigation mesh joins.
class PathfindingLink : public Behaviour
{
public:
    static void Describe(Class<PathfindingLink>& type);

    virtual bool IsOk() const { return static_cast<bool>(end); }
    virtual Vector3 StartPosition() const { return GetTransform().GetPosition(); }
    // Follows end without a test, so IsOk must be true first.
    virtual Vector3 EndPosition() const { return end->GetPosition(); }
    virtual void OnNodeCreated(const NavNode&) {}

    Ref<Transform> end;
    float costFactor = 1;
    bool oneWay = false;
};
