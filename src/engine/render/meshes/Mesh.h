#pragma once

#include "engine/math/Color.h"
#include "engine/math/Matrix.h"
#include "engine/math/Vector2.h"
#include "engine/render/meshes/Solid.h"
#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"

#include <string>
#include <vector>

/// What a renderer draws: coloured primitives that hang on bones, or triangles made at run time.
class Mesh : public Object
{
public:
    static constexpr std::size_t mostBones = 128; // of one that bends

    struct Part
    {
        int solid = 0; // the number of its geometry
        int bone = 0;
        Matrix place = {};           // in the bone's space; the axes are half its size
        std::string color = "white"; // a hex value, or a name from the renderer's palette
        std::string only = {};       // the one palette that shows it
        float glow = 0, sway = 0;
        bool isWall = false;    // shaded as one with its neighbours, from the ground up
        bool isDistant = false; // stands in for the near parts when the whole is drawn small
        int slot = 0;           // of its material
        float radius = 1;
        float breadth = 1; // half the side of a square that covers as much as its broad side
    };

    /// Triangles made at run time, clockwise from outside. All but positions and corners may be missing.
    struct Triangles
    {
        std::vector<Vector3> positions, normals = {};
        std::vector<Color> colors = {};
        std::vector<Vector2> uvs = {};
        std::vector<Solid::Weights> weights = {};
        std::vector<int> corners; // three a triangle
        int bone = 0;             // on which they hang
    };

    /// A form towards which the mesh can lean: how far its corners move for it.
    struct Shape
    {
        struct Moves
        {
            std::vector<Vector3> positions, normals; // as many as there are corners, or none
        };
        std::string name;
        std::vector<Moves> moves; // by submesh
    };

    Mesh() = default;
    ~Mesh() override;

    /// "meshes/cube", "meshes/sphere" and so on, one metre in size.
    static void AddPrimitives();
    void AddPart(Part part);
    /// Replaces what this submesh showed; its material has the same number. Renderers that exist already need
    /// a Refresh.
    void SetTriangles(const Triangles& triangles, int submesh = 0);
    void Clear(); // renderers need a Refresh at once
    /// Becomes a mesh with shapes that leans towards each by its weight.
    void SetForm(Mesh& from, const std::vector<float>& weights);

    std::vector<Part> parts;
    std::vector<std::string> bones{""}; // paths below the renderer's object; the first is that object
    std::vector<Matrix> unbent;         // for meshes that bend: from the mesh into each bone at rest
    float distantBelow = 42;            // pixels of radius
    std::vector<Shape> shapes;
    std::vector<Triangles> upright; // by submesh: what shapes start from
    Ref<Mesh> original;             // of which this is a form

private:
    std::vector<int> ownSolids; // one a submesh
};
