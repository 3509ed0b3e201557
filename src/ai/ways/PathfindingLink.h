#pragma once

#include "ai/ways/PathfindingBoxType.h"
#include "engine/navigation/NavNode.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

/// Joins two places that no navigation mesh joins. It has two nodes of its own, which every scan renews.
class PathfindingLink : public Behaviour
{
public:
    static void Describe(Class<PathfindingLink>& type);

    void OnEnable() override;
    void OnDisable() override;

    virtual bool IsOk() const { return static_cast<bool>(end); }
    virtual Vector3 StartPosition() const { return GetTransform().GetPosition(); }
    virtual Vector3 EndPosition() const { return end->GetPosition(); }
    virtual void OnNodeCreated(const NavNode&) {}

    void Apply(); // connects it again, to what is nearest now

    Ref<Transform> end;
    float costFactor = 1;
    bool oneWay = false; // from its own place to the end
    PathfindingBoxType type = PathfindingBoxType::Infantry;
    NavNode startNode, endNode; // none until the level's graphs are there

private:
    void OnScanned();
    void Connect(const NavNode& from, const NavNode& to, float length) const;
};
