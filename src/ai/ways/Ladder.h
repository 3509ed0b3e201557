#pragma once

#include "ai/ways/PathfindingLink.h"

/// A line to climb, from its own place upwards. Paths lead over it.
class Ladder : public PathfindingLink
{
public:
    static constexpr int LADDER_TAG = 31; // of its two nodes

    static void Describe(Class<Ladder>& type);

    void Start() override;
    void OnDestroy() override;

    bool IsOk() const override { return true; }
    Vector3 StartPosition() const override { return GetBottomExitPosition(); }
    Vector3 EndPosition() const override { return GetTopExitPosition(); }
    void OnNodeCreated(const NavNode& node) override { node.SetTag(LADDER_TAG); }

    Vector3 GetBottomPosition() const { return GetTransform().GetPosition(); }
    Vector3 GetTopPosition() const { return GetPositionAtHeight(height); }
    Vector3 GetPositionAtHeight(float height) const;
    float GetProjectedHeightAtPosition(const Vector3& position) const;
    Vector3 GetClosestPositionTo(const Vector3& position) const;
    Vector3 GetBottomExitPosition() const;
    Vector3 GetTopExitPosition() const;
    void Register();
    void Stretch(); // by its own scale, once

    float height = 10;                     // metres
    Vector3 bottomExitDirection{0, 0, -1}; // from the foot, in the ladder's space
    Vector3 topExitDirection{0, 0, 1};     // from the top
    NavNode bottomNode, topNode;           // none until the level's graphs are there
};
