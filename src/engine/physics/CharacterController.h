#pragma once

#include "engine/physics/Collider.h"

/// An upright capsule that walks: it slides along walls, climbs steps and stands on slopes. Only queries and
/// triggers meet it; nothing pushes it, and it pushes nothing.
class CharacterController : public Collider
{
public:
    static void Describe(Class<CharacterController>& type);

    /// Goes as far as it can. Gravity is up to the caller.
    void Move(const Vector3& motion);
    bool IsGrounded() const { return isGrounded; } // as the last move ended

    Vector3 center;                  // call Refresh after changing these three
    float height = 2, radius = 0.5f; // metres, both ends included
    float stepOffset = 0.3f;         // metres that it climbs at once
    float slopeLimit = 45;           // degrees that it can stand on

protected:
    Probe MakeForm(const Vector3& scale) const override;
    bool IsSimulated() const override { return false; }

private:
    std::optional<RaycastHit> Sweep(const Vector3& from, const Vector3& motion) const;
    bool IsWalkable(const Vector3& normal) const;
    bool CanStandOn(const RaycastHit& ground) const;
    bool IsWallBetween(const Vector3& from, const Vector3& to) const;
    std::optional<Vector3> LeaveSolids(const Vector3& from) const;
    Vector3 Slide(Vector3 from, Vector3 motion) const;
    Vector3 Climb(const Vector3& from, const Vector3& motion, const Vector3& instead) const;
    Vector3 Sink(Vector3 from, float depth);

    bool isGrounded = false;
};
