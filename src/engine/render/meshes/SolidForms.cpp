/*
 * Builds the primitives and links them to the simpler solids that replace them at small sizes.
 * Forms with flat faces go through AddFace, which gives each face corners of its own and stores
 * bevels as insets, still to be applied. Spheres go through MakeFacets, which shares corners
 * between facets, while the small cone and cube write their few corners directly. MakeSolids puts
 * them in a list whose order is fixed, because a solid's place in it is its number.
 */
#include "engine/render/meshes/SolidForms.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

namespace
{
struct Point
{
    // The position belongs to the sharp form. The inset is how far the point moves for a bevel of
    // 1, and is passed on without being applied.
    Vector3 position, inset;
};

/// Pictures lie on a surface as if thrown onto it from the side that it faces most.
Vector2 GetUv(const Vector3& position, const Vector3& normal)
{
    // Positions from -1 to 1 become 0 to 1: the corner (1, 1, 1) of a top face gets the picture
    // coordinates (1, 0).
    const Vector3 n = Abs(normal), p = position * 0.5f + Vector3{0.5f, 0.5f, 0.5f};
    if (n.y > n.x && n.y > n.z)
        return {p.x, 1 - p.z};
    // Opposite sides count in opposite directions, so that a picture isn't mirrored on one of
    // them. Where y only equals another component, the face is treated as a side.
    return {n.x > n.z ? (normal.x > 0 ? p.z : 1 - p.z) : (normal.z > 0 ? 1 - p.x : p.x), 1 - p.y};
}

/// A convex polygon with corners in any order of turning. They end up clockwise, seen from outside.
void AddFace(Solid& solid, const Vector3& normal, const std::vector<Point>& points, Solid::Surface surface)
{
    // The faces of a bevel have no area until their insets are applied, as several of their points
    // share a position. Drawing them in by a tenth gives the test below a triangle to measure.
    const auto bevelled = [&](int i) { return points[i].position + points[i].inset * 0.1f; };
    // The cross product of the first three points shows which way they turn, so these must not lie
    // on one line.
    const bool turn = Dot(Cross(bevelled(1) - bevelled(0), bevelled(2) - bevelled(0)), normal) < 0;
    const auto first = static_cast<std::uint32_t>(solid.corners.size());
    for (const Point& point : points)
        solid.corners.push_back({point.position, normal * (1 / Length(normal)), point.inset,
                                 static_cast<float>(surface), 0xffffffff, GetUv(point.position, normal)});
    // A fan around the first point: four points give 0 1 2 and 0 2 3, or 0 2 1 and 0 3 2 if they
    // have to be turned round.
    for (std::uint32_t i = 1; i + 1 < points.size(); ++i)
        for (const std::uint32_t corner : {0u, turn ? i + 1 : i, turn ? i : i + 1})
            solid.indices.push_back(first + corner);
}

Vector3 Along(int axis, float length)
{
    Vector3 v;
    v[axis] = length;
    return v;
}

enum Part
{
    Whole,
    Half // the sides that the eye can see once all axes point towards it
};

// One positive component is enough. Of a bevelled cube, Half keeps three of six faces, nine of
// twelve edges and seven of eight corners.
bool IsSeen(Part part, const Vector3& side)
{
    return part == Whole || side.x > 0 || side.y > 0 || side.z > 0;
}

Solid MakeCube(Part part)
{
    Solid solid;
    for (int axis = 0; axis < 3; ++axis)
        for (const float side : {-1.0f, 1.0f})
        {
            if (!IsSeen(part, Along(axis, side)))
                continue;
            // The two axes after this one, counted in a circle, span the face. Both sides list
            // their points in the same order, which AddFace puts right.
            const Vector3 n = Along(axis, side), u = Along((axis + 1) % 3, 1), v = Along((axis + 2) % 3, 1);
            AddFace(solid, n, {{n - u - v, {}}, {n + u - v, {}}, {n + u + v, {}}, {n - u + v, {}}},
                    Solid::Rigid);
        }
    return solid;
}

/// A cube's corner as the face across this axis has it: drawn in along the two other axes.
Point Inset(const Vector3& corner, int axis)
{
    // Across the x axis, the corner (1, 1, 1) gets the inset (0, -1, -1): it stays in the plane of
    // its face and moves away from both edges.
    Vector3 inset = -corner;
    inset[axis] = 0;
    return {corner, inset};
}

Solid MakeBevel(Part part)
{
    Solid solid;
    for (int a = 0; a < 3; ++a)
        for (const float side : {-1.0f, 1.0f})
        {
            const int b = (a + 1) % 3, c = (a + 2) % 3;
            const auto corner = [&](float x, float y) { return Along(a, side) + Along(b, x) + Along(c, y); };
            if (IsSeen(part, Along(a, side)))
                AddFace(solid, Along(a, side),
                        {Inset(corner(-1, -1), a), Inset(corner(1, -1), a), Inset(corner(1, 1), a),
                         Inset(corner(-1, 1), a)},
                        Solid::Rigid);
            // Edges are taken with the next axis alone, never with the one after it, so each of
            // the twelve comes up once. The strip has the same two corners twice, with the insets
            // of the two faces that it joins, and opens as these draw apart.
            for (const float q : {-1.0f, 1.0f})
                if (IsSeen(part, Along(a, side) + Along(b, q)))
                    AddFace(solid, Along(a, side) + Along(b, q),
                            {Inset(corner(q, -1), a), Inset(corner(q, 1), a), Inset(corner(q, 1), b),
                             Inset(corner(q, -1), b)},
                            Solid::Edge);
        }
    // The bits of i choose the signs: 5 is (1, -1, 1). The three points share this position and
    // differ by the face whose inset they follow.
    for (int i = 0; i < 8; ++i)
    {
        const Vector3 corner{i & 1 ? 1.0f : -1.0f, i & 2 ? 1.0f : -1.0f, i & 4 ? 1.0f : -1.0f};
        if (IsSeen(part, corner))
            AddFace(solid, corner, {Inset(corner, 0), Inset(corner, 1), Inset(corner, 2)}, Solid::Edge);
    }
    return solid;
}

// Turns are counted in whole circles: a quarter gives (0, y, 1). The radius is 1 at any height.
Vector3 OnCircle(float turn, float y)
{
    const float angle = turn * 2 * pi;
    return {std::cos(angle), y, std::sin(angle)};
}

Solid MakeCylinder(int sides, bool bevelled)
{
    Solid solid;
    const float bevel = bevelled ? 1 : 0;
    std::vector<Point> top, bottom;
    for (int i = 0; i < sides; ++i)
    {
        // With ten sides the first reaches from 0 to 0.1 and faces 0.05, so that it is lit as one
        // flat face.
        const float n = static_cast<float>(sides), a = i / n, b = (i + 1) / n, middle = (i + 0.5f) / n;
        // Without a bevel these insets are zero and the walls reach the caps.
        const Vector3 down{0, -bevel, 0}, up{0, bevel, 0};
        AddFace(
            solid, OnCircle(middle, 0),
            {{OnCircle(a, -1), up}, {OnCircle(b, -1), up}, {OnCircle(b, 1), down}, {OnCircle(a, 1), down}},
            Solid::Rigid);
        // The strip between wall and cap repeats the rim's points: one pair follows the wall's
        // inset along y, the other the cap's towards the middle. Its normal points outwards and up
        // or down in equal measure.
        for (const float y : {-1.0f, 1.0f})
            if (bevelled)
                AddFace(solid, OnCircle(middle, y),
                        {{OnCircle(a, y), {0, -y, 0}},
                         {OnCircle(b, y), {0, -y, 0}},
                         {OnCircle(b, y), -OnCircle(b, 0)},
                         {OnCircle(a, y), -OnCircle(a, 0)}},
                        Solid::Edge);
        top.push_back({OnCircle(a, 1), OnCircle(a, 0) * -bevel});
        bottom.push_back({OnCircle(a, -1), OnCircle(a, 0) * -bevel});
    }
    // The caps are single polygons, made once the loop has gathered their rims.
    AddFace(solid, {0, 1, 0}, top, Solid::Rigid);
    AddFace(solid, {0, -1, 0}, bottom, Solid::Rigid);
    return solid;
}

Solid MakeCone(int sides)
{
    Solid solid;
    std::vector<Point> base;
    for (int i = 0; i < sides; ++i)
    {
        const float n = static_cast<float>(sides), a = i / n, b = (i + 1) / n;
        // The cone is 2 high with a radius of 1, so its normal rises by half of what it goes
        // outwards.
        AddFace(solid, OnCircle((a + b) / 2, 0.5f),
                {{OnCircle(a, -1), {}}, {OnCircle(b, -1), {}}, {{0, 1, 0}, {}}}, Solid::Slope);
        base.push_back({OnCircle(a, -1), {}});
    }
    AddFace(solid, {0, -1, 0}, base, Solid::Slope);
    return solid;
}

Solid MakeCapsule(int sides)
{
    Solid solid;
    // An angle on the cap, from 0 at the rim to 90 at the pole. The inset lowers the rim by its
    // full amount and leaves the pole alone: with an inset of 0.3 the rim lies at 0.7 and the pole
    // at 1. The cap can so stay round when the capsule is stretched.
    const auto point = [](float turn, float side, float degrees) {
        const float angle = degrees * pi / 180;
        return Point{OnCircle(turn, 0) * std::cos(angle) + Vector3{0, side, 0},
                     {0, side * (std::sin(angle) - 1), 0}};
    };
    for (int i = 0; i < sides; ++i)
    {
        const float n = static_cast<float>(sides), a = i / n, b = (i + 1) / n, m = (a + b) / 2;
        AddFace(solid, OnCircle(m, 0), {point(a, -1, 0), point(b, -1, 0), point(b, 1, 0), point(a, 1, 0)},
                Solid::Rigid);
        for (const float side : {-1.0f, 1.0f})
        {
            // The cap has rings at 0 and 50 degrees and a pole. The normals of its two bands rise
            // by about 27 and 67 degrees, which lies between the rings that bound them.
            AddFace(solid, OnCircle(m, side * 0.5f),
                    {point(a, side, 0), point(b, side, 0), point(b, side, 50), point(a, side, 50)},
                    Solid::Rigid);
            AddFace(solid, OnCircle(m, side * 2.4f),
                    {point(a, side, 50), point(b, side, 50), point(0, side, 90)}, Solid::Rigid);
        }
    }
    return solid;
}

using Triangle = std::array<int, 3>;

/// Cuts each triangle into four, whose new corners lie on the sphere too.
void Refine(std::vector<Vector3>& points, std::vector<Triangle>& triangles)
{
    // Keyed by both ends in ascending order, so that two triangles with a common edge find the
    // same middle and no seam appears.
    std::map<std::pair<int, int>, int> middles;
    const auto middle = [&](int a, int b) {
        const auto [place, isNew] = middles.try_emplace(std::minmax(a, b), static_cast<int>(points.size()));
        // The number given above is the size before this push, so it fits the new point. Dividing
        // by the length puts it on a sphere of radius 1, where the old points must lie too.
        if (const Vector3 sum = points[a] + points[b]; isNew)
            points.push_back(sum * (1 / Length(sum)));
        return place->second;
    };
    std::vector<Triangle> finer;
    for (const auto& [x, y, z] : triangles)
    {
        const int a = middle(x, y), b = middle(y, z), c = middle(z, x);
        // Three triangles at the old corners and one between the middles: one step takes 20
        // triangles to 80 and 12 points to 42.
        finer.insert(finer.end(), {{x, a, c}, {a, y, b}, {c, b, z}, {a, b, c}});
    }
    triangles = std::move(finer);
}

/// Each facet is lit from its last corner alone, so that neighbours share the others.
Solid MakeFacets(const std::vector<Vector3>& points, const std::vector<Triangle>& triangles)
{
    Solid solid;
    solid.isFaceted = true;
    // The normal starts as the direction from the centre, and keeps that value on corners from
    // which no facet is lit.
    for (const Vector3& point : points)
        solid.corners.push_back({point, point, {}, Solid::Slope, 0xffffffff, GetUv(point, point)});
    // Marks the corners whose normal already belongs to a facet.
    std::vector<bool> isTaken(points.size());
    for (auto [x, y, z] : triangles)
    {
        // The sum of the corners points outwards because the form surrounds the origin, so the
        // triangles may come in either order of turning.
        const Vector3 normal = points[x] + points[y] + points[z];
        if (Dot(Cross(points[y] - points[x], points[z] - points[x]), normal) < 0)
            std::swap(x, y);
        // Turning the three round keeps the winding and looks for a free corner to put last. After
        // three turns they stand as before.
        for (int turns = 0; turns < 3 && isTaken[z]; ++turns)
            std::tie(x, y, z) = std::tuple(y, z, x);
        int last = z;
        if (isTaken[z])
        {
            // No corner is free, so the last one is doubled. Twenty facets on twelve points need
            // at least eight such copies.
            last = static_cast<int>(solid.corners.size());
            solid.corners.push_back(solid.corners[z]);
        }
        else
            isTaken[z] = true;
        solid.corners[last].normal = normal * (1 / Length(normal));
        for (const int corner : {x, y, last})
            solid.indices.push_back(corner);
    }
    return solid;
}

Solid MakeSphere(int steps, float radius = 1)
{
    // The golden ratio: the twelve points are the corners of three rectangles at right angles, and
    // form a regular solid of twenty triangles.
    constexpr float g = 1.618034f;
    std::vector<Vector3> points{{-1, g, 0},  {1, g, 0},  {-1, -g, 0}, {1, -g, 0}, {0, -1, g},  {0, 1, g},
                                {0, -1, -g}, {0, 1, -g}, {g, 0, -1},  {g, 0, 1},  {-g, 0, -1}, {-g, 0, 1}};
    std::vector<Triangle> triangles{{0, 11, 5}, {0, 5, 1},  {0, 1, 7},   {0, 7, 10}, {0, 10, 11},
                                    {1, 5, 9},  {5, 11, 4}, {11, 10, 2}, {10, 7, 6}, {7, 1, 8},
                                    {3, 9, 4},  {3, 4, 2},  {3, 2, 6},   {3, 6, 8},  {3, 8, 9},
                                    {4, 9, 5},  {2, 4, 11}, {6, 2, 10},  {8, 6, 7},  {9, 8, 1}};
    for (Vector3& point : points)
        point = point * (1 / Length(point));
    for (int i = 0; i < steps; ++i)
        Refine(points, triangles);
    // The radius comes last, because Refine puts its new points at a distance of 1. Flat facets
    // cut inside the sphere, so a coarse one with a radius of 1.1 loses less of its outline.
    for (Vector3& point : points)
        point = point * radius;
    return MakeFacets(points, triangles);
}

/// What stands in for things of a few pixels: as few corners as will do.
Solid MakeSmallSphere()
{
    // Six corners for eight facets, so MakeFacets has to add at least two copies.
    return MakeFacets(
        {{1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}, {0, 0, 1}, {0, 0, -1}},
        {{0, 2, 4}, {2, 1, 4}, {1, 3, 4}, {3, 0, 4}, {0, 2, 5}, {2, 1, 5}, {1, 3, 5}, {3, 0, 5}});
}

Solid MakeSmallCone()
{
    constexpr int sides = 5;
    Solid solid;
    solid.isFaceted = true;
    for (int i = 0; i < sides; ++i)
    {
        const float turn = static_cast<float>(i) / sides;
        // The normal is that of the side between this corner and the next, which is lit from here.
        solid.corners.push_back(
            {OnCircle(turn, -1), Normalize(OnCircle(turn + 0.5f / sides, 0.5f)), {}, Solid::Slope});
        // The tip has the number 5, as it is added after the loop. The first side is 1, 5, 0 and
        // ends on the corner with its normal; there is no base.
        for (const int corner : {(i + 1) % sides, sides, i})
            solid.indices.push_back(corner);
    }
    solid.corners.push_back({{0, 1, 0}, {0, 1, 0}, {}, Solid::Slope});
    return solid;
}

Solid MakeSmallCube()
{
    Solid solid;
    solid.isFaceted = solid.isHalf = true;
    // Corner 0 is left out, since it belongs to the three sides facing away. The others therefore
    // have an index one below their bits.
    for (int i = 1; i < 8; ++i)
    {
        const Vector3 corner{i & 1 ? 1.0f : -1.0f, i & 2 ? 1.0f : -1.0f, i & 4 ? 1.0f : -1.0f};
        solid.corners.push_back({corner, corner}); // also those that light no facet find their shadow with it
    }
    for (int axis = 0; axis < 3; ++axis)
    {
        // For x the bits are 1, 2 and 4, which gives the triangles 5 1 3 and 7 5 3. Both end on 3,
        // the corner that holds the side's normal; y and z use 6 and 5, so no two sides claim the
        // same one.
        const int a = 1 << axis, b = 1 << (axis + 1) % 3, c = 1 << (axis + 2) % 3; // bits of its corners
        solid.corners[(a | b) - 1].normal = Along(axis, 1);
        for (const int corner : {a | c, a, a | b, a | b | c, a | c, a | b})
            solid.indices.push_back(corner - 1);
    }
    return solid;
}

/// A ramp: full height at the back, an edge at the front.
Solid MakeWedge()
{
    Solid solid;
    // The back is at z = -1, where the top edge from e to f lies; the slope falls from there to c
    // and d.
    const Vector3 a{-1, -1, -1}, b{1, -1, -1}, c{1, -1, 1}, d{-1, -1, 1}, e{-1, 1, -1}, f{1, 1, -1};
    AddFace(solid, {0, -1, 0}, {{a, {}}, {b, {}}, {c, {}}, {d, {}}}, Solid::Slope);
    AddFace(solid, {0, 0, -1}, {{a, {}}, {b, {}}, {f, {}}, {e, {}}}, Solid::Slope);
    AddFace(solid, {0, 1, 1}, {{e, {}}, {f, {}}, {c, {}}, {d, {}}}, Solid::Slope);
    AddFace(solid, {-1, 0, 0}, {{a, {}}, {e, {}}, {d, {}}}, Solid::Slope);
    AddFace(solid, {1, 0, 0}, {{b, {}}, {f, {}}, {c, {}}}, Solid::Slope);
    return solid;
}
} // namespace

std::vector<Solid> MakeSolids()
{
    // Inserting or swapping entries changes the numbers by which solids are found, so Solid::Kind
    // must follow.
    std::vector<Solid> all{
        MakeCube(Whole),    MakeBevel(Whole), MakeCylinder(10, true), MakeCone(8),     MakeCapsule(8),
        MakeSphere(1),      MakeWedge(),      MakeCylinder(6, false), MakeCone(5),     MakeSphere(0, 1.1f),
        MakeCube(Half),     MakeBevel(Half),  MakeSmallCube(),        MakeSmallCone(), MakeSmallSphere(),
        MakeSphere(0, 0.9f)};
    // Sizes in pixels of radius below which another solid is drawn. A sphere turns into the plain
    // one below 42 and into the small one below 6; a limit of 0 is never reached.
    struct Step
    {
        int kind, cheaper;
        float cheaperBelow;
        int smallest;
        float smallestBelow;
    };
    for (const Step& step : {Step{Solid::Cube, Solid::Cube, 0, Solid::SmallCube, 8},
                             {Solid::Bevel, Solid::Cube, 16, Solid::SmallCube, 8},
                             {Solid::Cylinder, Solid::PlainCylinder, 26, Solid::SmallCube, 6},
                             {Solid::Cone, Solid::PlainCone, 26, Solid::SmallCone, 9},
                             {Solid::Capsule, Solid::Cube, 26, Solid::SmallCube, 8},
                             {Solid::Sphere, Solid::PlainSphere, 42, Solid::SmallSphere, 6},
                             {Solid::Wedge, Solid::Wedge, 0, Solid::SmallCube, 6}})
    {
        Solid& solid = all[step.kind];
        solid.cheaper = step.cheaper;
        solid.cheaperBelow = step.cheaperBelow;
        solid.smallest = step.smallest;
        solid.smallestBelow = step.smallestBelow;
    }
    all[Solid::Cube].half = Solid::HalfCube;
    all[Solid::Bevel].half = Solid::HalfBevel;
    all[Solid::HalfCube].isHalf = all[Solid::HalfBevel].isHalf = true;
    all[Solid::Capsule].isRound = true;
    return all;
}
