#pragma once

#include "engine/physics/Collider.h"

class Mesh;
class TriangleTree;

/// The parts of a mesh as they are drawn, but for those that sway or stand in from afar. Copies of a model
/// share one set of triangles. Moving bodies collide with the hull around them; rays always meet the
/// triangles themselves.
class MeshCollider : public Collider
{
public:
    static void Describe(Class<MeshCollider>& type);

    void AddTriangles(std::vector<Vector3>& corners) const override;
    const std::string& GetColor(int triangle) const; // of its part: a name from the palette, or a hex value

    Ref<Mesh> mesh; // by itself that of the MeshRenderer beside it
    bool convex = false;
    bool isLeafy = false; // parts that sway count as well

protected:
    Probe MakeForm(const Vector3&) const override { return {}; }
    std::shared_ptr<btCollisionShape> MakeShape(const Vector3& newScale) override;
    void Meet(const Ray& ray, Meeting& nearest) const override;
    bool Holds(const Vector3& point) const override;

private:
    Ray ToLocal(const Ray& ray) const;

    std::shared_ptr<const TriangleTree> triangles; // none: nothing of it is solid
    Vector3 scale;
};
