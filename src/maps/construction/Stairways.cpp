/*
 * Builds the mesh of a straight stairway that leads from the object's origin to its target. Build
 * works out the number and size of the steps and the directions; BuildMesh lays treads, risers
 * and, where an edge is wanted, side bands with an underside, all as quads. Renderer and collider
 * share the one mesh, and the stairway remembers it in built so that OnDestroy can destroy it.
 */
#include "maps/construction/Stairways.h"

#include "engine/math/Maths.h"
#include "engine/math/Vector2.h"
#include "engine/physics/MeshCollider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <cmath>

void Stairways::Describe(Class<Stairways>& type)
{
    type.Field("target", &Stairways::target);
    type.Field("targetStepHeight", &Stairways::targetStepHeight);
    type.Field("width", &Stairways::width);
    type.Field("depth", &Stairways::depth);
    type.Field("leftEdge", &Stairways::leftEdge);
    type.Field("rightEdge", &Stairways::rightEdge);
    type.Field("edgeWidth", &Stairways::edgeWidth);
}

void Stairways::OnDestroy()
{
    if (built)
        DestroyNow(*built);
}

bool StairwaysExtensions::IsBuilt(const Stairways& stairway)
{
    const Ref<MeshRenderer> renderer = stairway.FindComponent<MeshRenderer>();
    // A mesh without parts counts as not built. The collider is not asked.
    return renderer && renderer->mesh && !renderer->mesh->parts.empty();
}

void StairwaysExtensions::Build(Stairways& stairway)
{
    // The direction comes from x and z alone, so the target must not lie straight above or below
    // the origin.
    const Vector3 way{stairway.target.x, 0, stairway.target.z}, forward = Normalize(way);
    const float rise = stairway.target.y;
    // A rise of 2 with a wanted height of 0.3 gives 6.67, so 7 steps of about 0.286 each. A flat
    // way still gets one step, which keeps the divisions below valid; a target below the origin
    // gives a negative step height.
    const int steps = std::max(RoundToInt(std::abs(rise) / stairway.targetStepHeight), 1);
    const auto count = static_cast<float>(steps);
    // This is half the width long and leads from the middle line to the side of the steps.
    const Vector3 right = Normalize(Cross(forward, Vector3::up)) * (stairway.width / 2);

    Mesh& mesh = BuildMesh(stairway, steps, rise / count, Length(way) / count, forward, right);
    stairway.GetComponent<MeshRenderer>().mesh = mesh;
    stairway.GetComponent<MeshRenderer>().Refresh();
    stairway.GetComponent<MeshCollider>().mesh = mesh;
    stairway.GetComponent<MeshCollider>().Refresh();
    stairway.built = mesh;
}

namespace
{
struct Corner
{
    Vector3 position;
    Vector2 uv;
};

void PushQuad(Mesh::Triangles& triangles, const Corner& a, const Corner& b, const Corner& c, const Corner& d)
{
    // The corners must go round the quad in order, as both triangles share the diagonal from the
    // first to the third.
    const int base = static_cast<int>(triangles.positions.size());
    for (const Corner& corner : {a, b, c, d})
    {
        triangles.positions.push_back(corner.position);
        triangles.uvs.push_back(corner.uv);
    }
    for (const int corner : {0, 1, 2, 0, 2, 3})
        triangles.corners.push_back(base + corner);
}
} // namespace

Mesh& StairwaysExtensions::BuildMesh(const Stairways& stairway, int steps, float stepHeight, float stepDepth,
                                     const Vector3& forward, const Vector3& right)
{
    Mesh::Triangles quads;
    // Gives a point on the middle line, so far along the way and so high.
    const auto at = [&](float run, float height) { return forward * run + Vector3::up * height; };
    const float width = stairway.width, border = stairway.edgeWidth, d = stepDepth;
    const Vector3 edge = Normalize(right) * border;
    const Vector3 left = -right - (stairway.leftEdge ? edge : Vector3()),
                  farRight = right + (stairway.rightEdge ? edge : Vector3());

    for (int i = 0; i < steps; ++i)
    {
        const auto step = static_cast<float>(i);
        // Each step is a tread at its lower height with a riser at its far end. Three steps 1 deep
        // and 0.2 high have treads at 0, 0.2 and 0.4, and the last riser ends at 0.6, level with
        // the target.
        const float from = step * d, to = from + d, low = step * stepHeight, high = low + stepHeight;
        // The first tread lies on the ground and is widened by the side bands. Its u runs from
        // below 0 to beyond the width, so the texture keeps its scale and lines up with the next
        // treads.
        if (i == 0)
        {
            const float uLeft = stairway.leftEdge ? -border : 0,
                        uRight = width + (stairway.rightEdge ? border : 0);
            PushQuad(quads, {at(0, 0) + left, {uLeft, 0}}, {at(0, 0) + farRight, {uRight, 0}},
                     {at(d, 0) + farRight, {uRight, d}}, {at(d, 0) + left, {uLeft, d}});
        }
        else
            PushQuad(quads, {at(from, low) - right, {0, from}}, {at(from, low) + right, {width, from}},
                     {at(to, low) + right, {width, to}}, {at(to, low) - right, {0, to}});
        PushQuad(quads, {at(to, low) - right, {0, low}}, {at(to, low) + right, {width, low}},
                 {at(to, high) + right, {width, high}}, {at(to, high) - right, {0, high}});
    }

    // The sides are bands along the slope, from the landing to one step beyond the top.
    const float run = static_cast<float>(steps) * d, rise = static_cast<float>(steps) * stepHeight,
                thick = stairway.depth * d;
    // With 4 steps 1 deep and 0.5 high and a depth of 2, these lie at run 1, -2, 2 and 5, the
    // first two at height 0 and the others at 2. The edge from a to top passes through the foot of
    // each riser, and the one from b to c runs parallel to it.
    const Vector3 a = at(d, 0), b = at(-thick, 0), c = at(run - thick, rise), top = at(run + d, rise);
    const Vector2 uvA{d, 0}, uvB{-thick, 0}, uvC{run - thick, rise}, uvTop{run + d, rise};
    for (const bool isLeft : {true, false})
        if (isLeft ? stairway.leftEdge : stairway.rightEdge)
        {
            const Vector3 inner = isLeft ? -right : right, outer = isLeft ? inner - edge : inner + edge;
            const auto push = [&](const Corner& p, const Corner& q, const Corner& r, const Corner& s) {
                // Swapping the corners in pairs reverses their turn, which the mirrored side
                // needs.
                isLeft ? PushQuad(quads, p, q, r, s) : PushQuad(quads, q, p, s, r); // it shows outwards
            };
            // Inner and outer faces name their corners in opposite turns, so they look away from
            // each other; the face between them closes the upper edge.
            push({a + inner, uvA}, {b + inner, uvB}, {c + inner, uvC}, {top + inner, uvTop});
            push({a + outer, {border, 0}}, {a + inner, {0, 0}}, {top + inner, {0, run + d}},
                 {top + outer, {border, run + d}});
            push({b + outer, uvB}, {a + outer, uvA}, {top + outer, uvTop}, {c + outer, uvC});
        }
    // One quad from b to c closes the underside across steps and bands. Without bands there are
    // only treads and risers.
    if (stairway.leftEdge || stairway.rightEdge)
        PushQuad(quads, {b + left, {0, 0}}, {c + left, {0, rise}}, {c + farRight, {width, rise}},
                 {b + farRight, {width, 0}});

    Mesh& mesh = *new Mesh;
    mesh.SetTriangles(quads);
    return mesh;
}
