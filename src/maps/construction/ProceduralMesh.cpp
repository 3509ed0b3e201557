/*
 * Gathers triangles by submesh and bakes them into one mesh. AddTriangle takes texture coordinates
 * from the frame that SetUVSpace set last, so the frame comes before the triangles it is meant
 * for. QueryTriangles keeps its finds in lastQueryResult, which CullTriangle corrects as it
 * removes triangles.
 */
#include "maps/construction/ProceduralMesh.h"

#include "engine/render/meshes/Mesh.h"

void ProceduralMesh::Clear()
{
    vertices.clear();
    uvs.clear();
    // Only the inner lists are emptied, so the number of submeshes stays. The texture frame stays
    // too.
    for (std::vector<int>& triangles : submeshTriangles)
        triangles.clear();
}

void ProceduralMesh::SetUVSpace(const Vector3& origin, const Vector3& xAxis, const Vector3& yAxis,
                                const Vector2& uvScale)
{
    // The inverse leads from space into the frame: with a uvScale.y of 2, a point 4 from the
    // origin along yAxis gets v = 2.
    uvMatrix = Inverse(Matrix::Place(origin, Quaternion::LookRotation(Cross(xAxis, yAxis), yAxis),
                                     {uvScale.x, uvScale.y, 1}));
}

void ProceduralMesh::AddTriangle(const Vector3& a, const Vector3& b, const Vector3& c, int submesh)
{
    for (const Vector3& vertex : {a, b, c})
    {
        const Vector3 uv = uvMatrix * vertex;
        // The index is taken before the vertex is added and so points at it. A wrong submesh
        // throws here, before vertices and uvs could differ in length.
        submeshTriangles.at(submesh).push_back(static_cast<int>(vertices.size()));
        vertices.push_back(vertex);
        uvs.push_back({uv.x, uv.y});
    }
}

void ProceduralMesh::AddQuad(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d,
                             int submesh)
{
    AddTriangle(a, b, c, submesh);
    AddTriangle(c, d, a, submesh);
}

const std::vector<ProceduralMesh::ManagedTriangleQueryResult>&
ProceduralMesh::QueryTriangles(const DelMatchTriangle& match)
{
    // The caller gets a reference to this list, so the next query overwrites what the last one
    // returned.
    lastQueryResult.clear();
    for (int submesh = 0; submesh < GetSubmeshCount(); ++submesh)
        for (int i = 0; i < static_cast<int>(submeshTriangles[submesh].size()); i += 3)
            if (match(GetTriangleVertIndices(i, submesh)))
                lastQueryResult.push_back({submesh, i});
    return lastQueryResult;
}

void ProceduralMesh::CullTriangle(int triangleBaseIndex, int submesh)
{
    // Later triangles of the submesh move up by three corners: after culling at 3, the one found
    // at 6 is at 3.
    for (ManagedTriangleQueryResult& found : lastQueryResult)
        if (found.submesh == submesh && found.triangleBaseIndex > triangleBaseIndex)
            found.triangleBaseIndex -= 3;
    // Only the corners go; the vertices stay, so the indices of other triangles remain right.
    const auto first = submeshTriangles.at(submesh).begin() + triangleBaseIndex;
    submeshTriangles[submesh].erase(first, first + 3);
}

ProceduralMesh::TriangleVertIndices ProceduralMesh::GetTriangleVertIndices(int triangleBaseIndex,
                                                                           int submesh) const
{
    const std::vector<int>& triangles = submeshTriangles.at(submesh);
    return {triangles.at(triangleBaseIndex), triangles.at(triangleBaseIndex + 1),
            triangles.at(triangleBaseIndex + 2)};
}

Mesh& ProceduralMesh::BakeMesh() const
{
    Mesh& mesh = *new Mesh;
    for (int submesh = 0; submesh < GetSubmeshCount(); ++submesh)
    {
        Mesh::Triangles triangles;
        triangles.positions = vertices;
        triangles.uvs = uvs;
        triangles.corners = submeshTriangles[submesh];
        mesh.SetTriangles(triangles, submesh);
    }
    return mesh;
}
