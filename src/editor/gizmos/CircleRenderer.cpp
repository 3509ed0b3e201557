/*
 * Draws a circle or slice around its own origin, either as a line or as a flat mesh. Update
 * compares the current settings with those last drawn and rebuilds only on a difference, so fields
 * can simply be assigned. PointsOnCircle supplies the rim for both forms.
 */
#include "editor/gizmos/CircleRenderer.h"

#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "maps/properties/Utils.h"

#include <cmath>

void CircleRenderer::Describe(Class<CircleRenderer>& type)
{
    type.Field("pointsPerRevolution", &CircleRenderer::pointsPerRevolution);
    type.Field("radius", &CircleRenderer::radius);
    type.Field("sliceAngle", &CircleRenderer::sliceAngle);
    type.Field("isFilled", &CircleRenderer::isFilled);
    type.Field("color", &CircleRenderer::color);
    type.Field("material", &CircleRenderer::material);
}

std::vector<Vector3> CircleRenderer::PointsOnCircle(float radius, float sliceAngle, int pointsPerRevolution)
{
    // Whole turns are taken off, so 450 becomes 90, while exactly 360 stays a full circle.
    if (std::abs(sliceAngle) > 360)
        sliceAngle -= std::floor(sliceAngle / 360) * 360;
    const auto steps = static_cast<float>(pointsPerRevolution);
    const int count = RoundToInt(std::abs(sliceAngle) / 360 * steps);
    std::vector<Vector3> points;
    for (int i = 0; i < count; ++i)
    {
        // With 64 points a full circle takes 63 steps, so the last point falls on the first.
        const float angle = Sign(sliceAngle) * 2 * pi / (steps - 1) * static_cast<float>(i);
        points.push_back(Vector3{std::cos(angle), 0, std::sin(angle)} * radius);
    }
    return points;
}

void CircleRenderer::Update()
{
    const Look look{pointsPerRevolution, radius, sliceAngle, isFilled, color, material};
    if (look == drawn)
        return;
    drawn = look;
    LineRenderer& line = GetOrCreateComponent<LineRenderer>(GetGameObject());
    // Both forms are cleared, since isFilled may have changed since the last drawing.
    line.positions.clear();
    if (disc)
        DestroyNow(*disc);
    const std::vector<Vector3> points = PointsOnCircle(radius, sliceAngle, pointsPerRevolution);
    isFilled ? DrawDisc(points) : DrawOutline(points);
}

void CircleRenderer::DrawOutline(const std::vector<Vector3>& points)
{
    LineRenderer& line = GetComponent<LineRenderer>();
    line.positions = points;
    line.useWorldSpace = false;
    line.loop = sliceAngle >= 360;
    line.startColor = line.endColor = color;
}

void CircleRenderer::DrawDisc(std::vector<Vector3> points)
{
    const int count = static_cast<int>(points.size()), last = sliceAngle >= 360 ? count : count - 1;
    Mesh::Triangles triangles;
    // The centre takes index 0 and moves the rim to 1 up to count.
    points.insert(points.begin(), Vector3());
    triangles.positions = points;
    triangles.normals.assign(points.size(), Vector3::up);
    triangles.uvs.resize(points.size());
    // For 64 rim points, triangle 64 joins point 64 to 64 % 64 + 1 = 1 and closes the disc. An
    // open slice stops one earlier, so its ends are not joined.
    for (int i = 1; i <= last; ++i)
        triangles.corners.insert(triangles.corners.end(), {0, i % count + 1, i});
    disc = *new Mesh;
    disc->SetTriangles(triangles);
    MeshRenderer& renderer = GetOrCreateComponent<MeshRenderer>(GetGameObject());
    renderer.mesh = disc;
    renderer.shadows = ShadowMode::Off;
    if (material)
        renderer.SetMaterial(material);
    renderer.GetOwnMaterial().color = color;
    renderer.Refresh();
}

void CircleRenderer::OnDestroy()
{
    if (disc)
        DestroyNow(*disc);
}
