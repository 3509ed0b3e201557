#pragma once

#include "engine/physics/Collider.h"

/// The surface of the Terrain beside it. Call Refresh when its heights have changed.
class TerrainCollider : public Collider
{
public:
    static void Describe(Class<TerrainCollider>&) {}

    void AddTriangles(std::vector<Vector3>& corners) const override;

protected:
    Probe MakeForm(const Vector3&) const override { return {}; }
    std::shared_ptr<btCollisionShape> MakeShape(const Vector3& scale) override;
    void Meet(const Ray& ray, Meeting& nearest) const override;
};
