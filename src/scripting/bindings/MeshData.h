#pragma once

#include "engine/math/Bounds.h"
#include "engine/math/Matrix4.h"
#include "engine/math/Vector2.h"
#include "engine/render/meshes/Mesh.h"

#include <optional>

/// A mesh as scripts build it: all corners in one list, and triangles that name them.
class MeshData
{
public:
    struct Frame
    {
        float weight = 100;
        std::vector<Vector3> vertices, normals, tangents; // how far each corner moves
    };
    struct Shape
    {
        std::string name;
        std::vector<Frame> frames;
    };

    /// What the mesh consists of now. From the first change on, this is what it is made from.
    static MeshData& Of(const Mesh& mesh);
    void Show(Mesh& mesh); // on everything that has it
    void CheckIndices() const;

    std::vector<int>& GetSubmesh(int number); // throws
    void RecalculateNormals();
    void RecalculateTangents();
    Bounds GetBounds() const;

    std::vector<Vector3> vertices, normals;
    std::vector<Vector4> tangents;
    std::vector<Color> colors;
    std::vector<Vector2> uvs[4];
    std::vector<std::vector<int>> submeshes{1}; // three corners a triangle
    std::vector<Matrix4> bindposes;
    std::vector<Shape> shapes;
    std::optional<Bounds> ownBounds;
    bool isReadable = true;

private:
    void Read(const Mesh& mesh);
};
