/*
 * Turns a mesh into something to collide with and answers rays and points from its triangles.
 * MakeShape fetches the triangles, shared between copies where possible, remembers the scale and
 * builds either a triangle shape or a hull. Meet, Holds and AddTriangles then work on the
 * triangles themselves, even where Bullet was given a hull. They depend on what MakeShape stored,
 * so it must run again when mesh or scale change.
 */
#include "engine/physics/MeshCollider.h"

#include "engine/physics/Meeting.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/TriangleShape.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/meshes/Solid.h"
#include "engine/scene/Class.h"

#include <BulletCollision/CollisionShapes/btEmptyShape.h>

#include <algorithm>
#include <array>
#include <optional>
#include <unordered_map>

namespace
{
using Triangles = std::shared_ptr<const TriangleTree>;

/// Where the mesh's bones are, as the object sees them. Those that it lacks have no place.
std::vector<std::optional<Matrix>> FindBones(const Mesh& mesh, const Transform& root)
{
    // A missing bone still takes its place in the list, because parts refer to bones by number.
    std::vector<std::optional<Matrix>> bones;
    for (const std::string& path : mesh.bones)
    {
        const Transform* const bone = path.empty() ? &root : root.FindChild(path);
        bones.push_back(bone ? std::optional(Inverse(root.GetWorld()) * bone->GetWorld()) : std::nullopt);
    }
    return bones;
}

Triangles MakeTriangles(const Mesh& mesh, const Transform& root, bool isLeafy)
{
    const std::vector<std::optional<Matrix>> bones = FindBones(mesh, root);
    std::vector<TriangleTree::Triangle> triangles;
    for (int number = 0; const Mesh::Part& part : mesh.parts)
    {
        // Skipped parts are counted as well, since GetColor uses this number to look into
        // mesh.parts.
        const int own = number++;
        if ((part.sway > 0 && !isLeafy) || part.isDistant || !bones.at(part.bone))
            continue;
        const Matrix place = *bones[part.bone] * part.place;
        const Solid& solid = Solid::GetAll()[Solid::GetAll()[part.solid].cheaper];
        const auto corner = [&](std::size_t i) { return place * solid.corners[solid.indices[i]].position; };
        for (std::size_t i = 0; i + 2 < solid.indices.size(); i += 3)
            triangles.push_back({corner(i), corner(i + 1), corner(i + 2), own});
    }
    // No triangles give null and not an empty tree; MakeShape and the questions below test for
    // that.
    return triangles.empty() ? nullptr : std::make_shared<TriangleTree>(std::move(triangles));
}

/// Changes whenever triangles that were made at run time do.
unsigned GetVersion(const Mesh& mesh)
{
    // A sum is enough as long as versions only grow: parts at 3 and 4 give 7, and 8 once one is
    // made anew.
    unsigned version = 0;
    for (const Mesh::Part& part : mesh.parts)
        version += Solid::GetAll()[part.solid].version;
    return version;
}

/// All copies of a model share their triangles, unless it has bones, which may stand differently.
Triangles FindTriangles(const Mesh& mesh, const Transform& root, bool isLeafy)
{
    struct Known
    {
        unsigned version = 0;
        std::weak_ptr<const TriangleTree> triangles;
    };
    // Held weakly, so a tree goes when the last collider that uses it does.
    static std::unordered_map<std::uint64_t, Known> all[2]; // by the mesh's id, with leaves or without
    if (mesh.bones.size() > 1)
        return MakeTriangles(mesh, root, isLeafy);
    Known& known = all[isLeafy][mesh.GetId()];
    Triangles triangles = known.triangles.lock();
    // Colliders that hold the older triangles keep them until their own shape is made again.
    if (!triangles || known.version != GetVersion(mesh))
        known = {GetVersion(mesh), triangles = MakeTriangles(mesh, root, isLeafy)};
    return triangles;
}
} // namespace

void MeshCollider::Describe(Class<MeshCollider>& type)
{
    type.Field("mesh", &MeshCollider::mesh);
    type.Field("convex", &MeshCollider::convex);
}

std::shared_ptr<btCollisionShape> MeshCollider::MakeShape(const Vector3& newScale)
{
    scale = newScale;
    if (const auto renderer = FindComponent<MeshRenderer>(); renderer && !mesh)
        mesh = renderer->mesh;
    triangles = mesh ? FindTriangles(*mesh, GetTransform(), isLeafy) : nullptr;
    if (!triangles)
        return std::make_shared<btEmptyShape>();
    // Whatever has a Rigidbody gets a hull even if convex is not set, so a hollow mesh is filled
    // there.
    if (!convex && !GetRigidbody())
        return std::make_shared<TriangleShape>(triangles, scale);
    auto hull = std::make_shared<btConvexHullShape>();
    for (const TriangleTree::Triangle& triangle : triangles->GetTriangles())
        for (const Vector3& corner : {triangle.a, triangle.b, triangle.c})
            hull->addPoint(ToBullet(corner * scale), false);
    // Drops the points that lie inside the hull. The bounding box was put off while adding points
    // and is reckoned once at the end, when points and margin are settled.
    hull->optimizeConvexHull();
    hull->setMargin(0.01f); // it is added outside
    hull->recalcLocalAabb();
    return hull;
}

/// In the mesh's own space. Distances stay those of the world.
Ray MeshCollider::ToLocal(const Ray& ray) const
{
    const Quaternion back = Inverse(GetPlace().rotation);
    const Vector3 shrink{1 / scale.x, 1 / scale.y, 1 / scale.z};
    // The direction is left at its new length on purpose. At scale 2, a thing 10 away is 5 away
    // here, but the direction is 0.5 long, so the distance is still 10. No part of the scale may
    // be 0.
    return {back * (ray.origin - GetPlace().center) * shrink, back * ray.direction * shrink};
}

void MeshCollider::Meet(const Ray& ray, Meeting& nearest) const
{
    if (!triangles)
        return;
    const Ray local = ToLocal(ray);
    // A copy with the same limit, so that nearest stays as it is when nothing is hit.
    Meeting found{nearest.distance};
    triangles->EachAlong(BoxRay(local), found.distance, [&](int number) {
        const TriangleTree::Triangle& triangle = triangles->GetTriangles()[number];
        if (Enter(triangle.a, triangle.b, triangle.c, local, found))
            found.triangle = number;
    });
    if (found.triangle < 0)
        return;
    // Normals are divided by the scale where places are multiplied. Stretched by (2, 1, 1), a
    // slope with normal (1, 1, 0) grows flatter and has (0.5, 1, 0).
    const Vector3 normal{found.normal.x / scale.x, found.normal.y / scale.y, found.normal.z / scale.z};
    nearest = {found.distance, ray.GetPoint(found.distance), GetPlace().rotation * Normalize(normal), this,
               found.triangle};
}

/// Who is in one of its parts leaves more of them than he enters, whether he goes up or down. Open surfaces
/// hold nothing.
bool MeshCollider::Holds(const Vector3& point) const
{
    if (!triangles || !GetBounds().Contains(point))
        return false;
    const Vector3 up{0.013f, 1, 0.021f}; // not quite, or it would often run along edges
    return std::ranges::all_of(std::array{up, -up}, [&](const Vector3& way) {
        const Ray ray = ToLocal({point, way});
        // Swapping two corners turns a triangle round, so the first Enter counts ways out and the
        // second ways in. Inside a closed box both directions give 1; from below it, up gives 1 -
        // 1 = 0. A single sheet gives 1 one way and -1 the other, so it holds nothing.
        int left = 0;
        triangles->EachAlong(BoxRay(ray), Physics::endless, [&](int number) {
            const auto& [a, b, c, part] = triangles->GetTriangles()[number];
            // Fresh for each triangle, as a shared one would hide those behind the nearest.
            Meeting any{Physics::endless};
            left += Enter(a, c, b, ray, any) - Enter(a, b, c, ray, any);
        });
        return left > 0;
    });
}

const std::string& MeshCollider::GetColor(int triangle) const
{
    // Takes the number that Meet reports, so there must be triangles; a number out of range
    // throws.
    return mesh->parts.at(triangles->GetTriangles().at(triangle).part).color;
}

void MeshCollider::AddTriangles(std::vector<Vector3>& corners) const
{
    if (!triangles)
        return;
    // Adds world places, three for each triangle, behind what the list already has.
    const Matrix place = Matrix::Place(GetPlace().center, GetPlace().rotation, scale);
    for (const TriangleTree::Triangle& triangle : triangles->GetTriangles())
        corners.insert(corners.end(), {place * triangle.a, place * triangle.b, place * triangle.c});
}
