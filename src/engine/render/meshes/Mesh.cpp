/*
 * Run-time triangles become solids here, in the table that the built-in primitives share.
 * SetTriangles measures their bounds, makes sure that the submesh has a solid and a part, and lets
 * Fill squeeze the corners into a box from -1 to 1, whose size and middle then go into the part's
 * place. SetForm adds weighted shapes to a copy of the upright triangles and sends the sums the
 * same way. Clear and the destructor give the solids' numbers back for others to use.
 */
#include "engine/render/meshes/Mesh.h"

#include "engine/content/Content.h"
#include "engine/render/Effects.h"
#include "engine/render/meshes/Solid.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
/// Into a box from -1 to 1. Without normals each triangle gets corners of its own, so that facets stay flat.
void Fill(Solid& solid, const Mesh::Triangles& from, const Matrix& box)
{
    // The box must lie along the axes, since just its diagonal is read, and no half may be zero.
    // With a half of 2 and a middle of 1, a position of 3 becomes (3 - 1) / 2 = 1.
    const Vector3 half{box.x.x, box.y.y, box.z.z}, shrink{1 / half.x, 1 / half.y, 1 / half.z};
    const auto add = [&](int i, const Vector3& normal) {
        // Normals are multiplied where positions are divided, which keeps them upright on the
        // squeezed surface. With halves (2, 1, 1), normal (1, 1, 0) becomes (2, 1, 0) and the edge
        // (1, -1, 0) becomes (0.5, -1, 0), still at right angles. Their length is not kept at 1.
        solid.corners.push_back({(from.positions.at(i) - box.position) * shrink,
                                 normal * half,
                                 {},
                                 Solid::Slope,
                                 from.colors.empty() ? 0xffffffff : PackColor(from.colors.at(i)),
                                 from.uvs.empty() ? Vector2() : from.uvs.at(i)});
        if (!from.weights.empty())
            solid.weights.push_back(from.weights.at(i));
    };
    solid.corners.clear();
    solid.indices.clear();
    solid.weights.clear();
    for (std::size_t i = 0; i < from.positions.size() && !from.normals.empty(); ++i)
        add(static_cast<int>(i), from.normals.at(i));
    // One or two corners left over at the end make no triangle and are ignored.
    for (std::size_t i = 0; i + 2 < from.corners.size(); i += 3)
    {
        const auto position = [&](int corner) { return from.positions.at(from.corners[i + corner]); };
        const Vector3 facet = Cross(position(1) - position(0), position(2) - position(0));
        for (int corner = 0; corner < 3; ++corner)
        {
            const int index = from.corners[i + corner];
            if (from.normals.empty())
                add(index, facet);
            solid.indices.push_back(
                from.normals.empty() ? static_cast<std::uint32_t>(solid.corners.size()) - 1 : index);
        }
    }
    // Counts up even if the new corners are as many as the old, so that the change can be noticed.
    ++solid.version;
}
} // namespace

Mesh::~Mesh()
{
    Clear();
}

void Mesh::Clear()
{
    parts.clear();
    // The list is emptied before the numbers go back, so a second Clear, such as the destructor's,
    // can't free a number twice and give it to two owners.
    for (const int solid : std::exchange(ownSolids, {}))
        Solid::Remove(solid);
}

void Mesh::AddPrimitives()
{
    for (const std::string_view name : Solid::names)
    {
        Mesh& mesh = *new Mesh;
        // Primitives reach from -1 to 1, so axes of half a metre make them one metre wide.
        mesh.AddPart({.solid = Solid::Find(name), .place = {{.5f, 0, 0}, {0, .5f, 0}, {0, 0, .5f}, {}}});
        Content::Add("meshes/" + std::string(name), mesh);
    }
}

void Mesh::AddPart(Part part)
{
    const float x = Length(part.place.x), y = Length(part.place.y), z = Length(part.place.z);
    // A faceted sphere reaches no further than its longest axis, other solids may reach the
    // corners of their box: with axes of 0.5 that is 0.5 against 0.87.
    part.radius = Solid::GetAll()[part.solid].isFaceted ? std::max({x, y, z}) : std::hypot(x, y, z);
    // Half sizes 1, 4 and 0.1 give the root of 1 * 4, which is 2: the broad side of 2 by 8 covers
    // as much as a square of 4.
    part.breadth = std::sqrt(std::max({x * y, y * z, z * x}));
    const auto behind = std::ranges::find_if(parts, &Part::isDistant); // near parts come first
    parts.insert(part.isDistant ? parts.end() : behind, std::move(part));
}

void Mesh::SetTriangles(const Triangles& triangles, int submesh)
{
    if (triangles.positions.empty())
        return;
    Vector3 low = triangles.positions[0], high = low;
    for (const Vector3& position : triangles.positions)
    {
        low = Min(low, position);
        high = Max(high, position);
    }
    // The margin keeps the thickness of a flat mesh above zero, because Fill divides by it.
    const Vector3 half = (high - low) * 0.5f + Vector3{1e-4f, 1e-4f, 1e-4f};
    const Matrix box{{half.x, 0, 0}, {0, half.y, 0}, {0, 0, half.z}, (low + high) * 0.5f};
    // Asking for submesh 2 first also makes 0 and 1, which stay empty until they are set. Solids
    // are added before one is referred to, as the table may move when it grows.
    while (static_cast<int>(ownSolids.size()) <= submesh)
    {
        ownSolids.push_back(Solid::Add());
        AddPart({.solid = ownSolids.back(), .slot = static_cast<int>(ownSolids.size()) - 1});
    }
    const int number = ownSolids[submesh];
    Fill(Solid::GetAll()[number], triangles, box);
    // A solid without a simpler form names itself, so that whoever takes the cheaper one still
    // draws these triangles.
    Solid::GetAll()[number].cheaper = number;
    // Near parts are kept before distant ones, so a part's position in the list need not be its
    // submesh.
    Part& part = *std::ranges::find(parts, number, &Part::solid);
    part.place = box;
    part.bone = triangles.bone;
    // AddPart measured these before the place was known.
    part.radius = part.breadth = Length(half);
}

void Mesh::SetForm(Mesh& from, const std::vector<float>& weights)
{
    original = from;
    bones = from.bones;
    unbent = from.unbent;
    const auto move = [](std::vector<Vector3>& vectors, const std::vector<Vector3>& moves, float weight) {
        for (std::size_t i = 0; i < std::min(vectors.size(), moves.size()); ++i)
            vectors[i] += moves[i] * weight;
    };
    for (std::size_t submesh = 0; submesh < from.upright.size(); ++submesh)
    {
        // A fresh copy each time, so that weights count from the upright form and don't add up
        // over calls.
        Triangles triangles = from.upright[submesh];
        for (std::size_t shape = 0; shape < from.shapes.size(); ++shape)
        {
            const std::vector<Shape::Moves>& moves = from.shapes[shape].moves;
            // A shape may lack moves for the last submeshes. Where it has them, a missing weight
            // throws.
            if (submesh >= moves.size() || weights.at(shape) == 0)
                continue;
            move(triangles.positions, moves[submesh].positions, weights[shape]);
            move(triangles.normals, moves[submesh].normals, weights[shape]);
        }
        SetTriangles(triangles, static_cast<int>(submesh));
    }
}
