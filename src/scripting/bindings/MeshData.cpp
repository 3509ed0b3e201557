/*
 * Turns an engine mesh into flat lists that scripts can change, and changed lists back into engine
 * triangles. Of reads the parts of a mesh once and keeps the lists with it, so later calls find
 * the changes made since. Changing a list doesn't touch the engine mesh; Show rebuilds it from the
 * lists and then refreshes the renderers that have it.
 */
#include "scripting/bindings/MeshData.h"

#include "engine/render/MeshRenderer.h"
#include "engine/render/meshes/Solid.h"
#include "engine/scene/World.h"
#include "scripting/Bind.h"
#include "scripting/Creations.h"
#include "scripting/ScriptError.h"

#include <algorithm>

namespace
{
constexpr const char* place = "mesh data";

/// An unset list is as long as the others, or empty.
template <class T>
std::vector<T> Fitting(const std::vector<T>& list, std::size_t size)
{
    return list.size() == size ? list : std::vector<T>();
}
} // namespace

// Even a const mesh yields lists that may be changed. The const_cast only undoes the const of the
// lookup, as the object was made non-const below.
MeshData& MeshData::Of(const Mesh& mesh)
{
    if (const void* const kept = FindKept(mesh, place))
        return *static_cast<MeshData*>(const_cast<void*>(kept));
    const auto data = std::make_shared<MeshData>();
    data->Read(mesh);
    Keep(mesh, place, data);
    return *data;
}

/// The near version, as it looks at rest.
void MeshData::Read(const Mesh& mesh)
{
    for (const Mesh::Part& part : mesh.parts)
    {
        if (part.isDistant)
            continue;
        const Solid& solid = Solid::GetAll()[part.solid];
        // A solid counts its indices from its own first corner. After 24 earlier vertices, its
        // index 3 becomes 27.
        const int first = static_cast<int>(vertices.size());
        for (const Solid::Corner& corner : solid.corners)
        {
            vertices.push_back(part.place * corner.position);
            normals.push_back(Normalize(part.place.Turn(corner.normal)));
            uvs[0].push_back(corner.uv);
        }
        // Slots may come in any order, so the list only ever grows here. A slot that no part uses
        // stays an empty submesh.
        submeshes.resize(std::max<std::size_t>(submeshes.size(), part.slot + 1));
        for (const std::uint32_t index : solid.indices)
            submeshes[part.slot].push_back(first + static_cast<int>(index));
    }
}

void MeshData::CheckIndices() const
{
    for (const std::vector<int>& submesh : submeshes)
        for (const int index : submesh)
            if (index < 0 || index >= static_cast<int>(vertices.size()))
                throw ScriptError("a triangle names vertex " + std::to_string(index) + ", and there are " +
                                  std::to_string(vertices.size()));
}

void MeshData::Show(Mesh& mesh)
{
    Creations::Note(mesh, static_cast<int>(vertices.size() / 100));
    // Also finds renderers whose mesh has this one as its original.
    const auto isIt = [&](const Ref<MeshRenderer>& renderer) {
        return renderer->mesh && (&*renderer->mesh == &mesh || renderer->mesh->original == Ref(mesh));
    };
    std::vector<Ref<MeshRenderer>> renderers = World::FindAll<MeshRenderer>();
    std::erase_if(renderers, [&](const Ref<MeshRenderer>& renderer) { return !isIt(renderer); });

    mesh.Clear();
    mesh.upright.clear();
    for (const std::vector<int>& submesh : submeshes)
    {
        Mesh::Triangles triangles{vertices,
                                  Fitting(normals, vertices.size()),
                                  Fitting(colors, vertices.size()),
                                  Fitting(uvs[0], vertices.size()),
                                  {},
                                  submesh};
        // An empty submesh sets no triangles but still joins upright, whose size numbers the
        // slots, so later submeshes keep their places.
        if (!submesh.empty())
            mesh.SetTriangles(triangles, static_cast<int>(mesh.upright.size()));
        mesh.upright.push_back(std::move(triangles));
    }
    // Only the last frame of a shape is used. Its moves are repeated for each submesh, as each
    // gets the whole vertex list.
    mesh.shapes.clear();
    for (const Shape& shape : shapes)
        if (!shape.frames.empty())
            mesh.shapes.push_back(
                {shape.name, std::vector(submeshes.size(), Mesh::Shape::Moves{shape.frames.back().vertices,
                                                                              shape.frames.back().normals})});
    for (const Ref<MeshRenderer>& renderer : renderers)
        renderer->Refresh();
}

std::vector<int>& MeshData::GetSubmesh(int number)
{
    if (number < 0 || number >= static_cast<int>(submeshes.size()))
        throw ScriptError("the mesh has no submesh " + std::to_string(number));
    return submeshes[number];
}

Bounds MeshData::GetBounds() const
{
    if (ownBounds || vertices.empty())
        return ownBounds.value_or(Bounds());
    // Starts at a vertex, because a box started at the origin would always include the origin.
    Bounds bounds{vertices[0], {}};
    for (const Vector3& vertex : vertices)
        bounds.Encapsulate(vertex);
    return bounds;
}

// The cross product grows with the triangle's area, so large triangles weigh more in a shared
// corner until the final Normalize. The checked at() calls come first and throw before normals,
// which is just as long, is indexed unchecked.
void MeshData::RecalculateNormals()
{
    normals.assign(vertices.size(), {});
    for (const std::vector<int>& submesh : submeshes)
        for (std::size_t i = 0; i + 2 < submesh.size(); i += 3)
        {
            const Vector3 &a = vertices.at(submesh[i]), &b = vertices.at(submesh[i + 1]),
                          &c = vertices.at(submesh[i + 2]);
            for (int corner = 0; corner < 3; ++corner)
                normals[submesh[i + corner]] += Cross(b - a, c - a);
        }
    std::ranges::transform(normals, normals.begin(), [](const Vector3& sum) { return Normalize(sum); });
}

/// Any direction along the surface does: nothing here is lit by its texture's grain.
void MeshData::RecalculateTangents()
{
    tangents.clear();
    for (const Vector3& normal : normals)
    {
        const Vector3 along = Normalize(Cross(Vector3::up, normal));
        // A normal straight up or down has no cross product with up.
        const Vector3 tangent = along == Vector3() ? Vector3::right : along;
        tangents.push_back({tangent.x, tangent.y, tangent.z, 1});
    }
}
