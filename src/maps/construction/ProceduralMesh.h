#pragma once

#include "engine/math/Matrix.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Ref.h"

#include <functional>
#include <vector>

class Mesh;

/// Collects triangles; textures lie on them as a movable frame says.
class ProceduralMesh
{
public:
    struct TriangleVertIndices
    {
        int a, b, c;
    };
    struct ManagedTriangleQueryResult
    {
        int submesh, triangleBaseIndex; // the place of its first corner in the submesh
    };
    using DelMatchTriangle = std::function<bool(const TriangleVertIndices& triangle)>;

    explicit ProceduralMesh(int submeshCount) : submeshTriangles(submeshCount) {}

    int GetSubmeshCount() const { return static_cast<int>(submeshTriangles.size()); }
    void Clear();

    void SetUVSpace(const Vector3& origin, const Vector3& xAxis, const Vector3& yAxis,
                    const Vector2& uvScale);
    void SetUVSpace(const Matrix& value) { uvMatrix = value; }
    void AddTriangle(const Vector3& a, const Vector3& b, const Vector3& c, int submesh);
    void AddQuad(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d, int submesh);

    const std::vector<ManagedTriangleQueryResult>& QueryTriangles(const DelMatchTriangle& match);
    void CullTriangle(int triangleBaseIndex, int submesh); // what the last query found stays right
    TriangleVertIndices GetTriangleVertIndices(int triangleBaseIndex, int submesh) const;

    Mesh& BakeMesh() const;

    std::vector<Vector3> vertices; // three a triangle
    std::vector<Vector2> uvs;
    std::vector<std::vector<int>> submeshTriangles;
    std::vector<ManagedTriangleQueryResult> lastQueryResult;

private:
    Matrix uvMatrix;
};
