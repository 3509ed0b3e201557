/*
 * Turns a model into a flat icon. FindParts gathers the corners of each mesh part in the model's
 * own space, LookAt turns them into the picture, and the parts are sorted from far to near. Wrap
 * then makes one convex outline of each, which Draw scales to a fixed height, and Fade dims the
 * lesser colours. The shapes are created in the order of the sorted parts, and Fade pairs the two
 * by index, so neither may be reordered in between.
 */
#include "ui/loadout/Silhouette.h"

#include "engine/math/Bounds.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "engine/ui/drawing/Sprite.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace
{
// The margins are included, which leaves 60 by 28 units for the drawing itself.
constexpr float mostWidth = 64, height = 32, margin = 2; // units
constexpr float paler = 0.55f;                           // opacity of what hasn't the main colour

struct Part
{
    std::vector<Vector3> corners; // metres
    std::string color;
};

/// What throws no shadow is light.
std::vector<Part> FindParts(const Transform& model)
{
    std::vector<Part> parts;
    for (const Ref<MeshRenderer>& renderer : model.GetGameObject().FindAllInChildren<MeshRenderer>(true))
    {
        if (!renderer->mesh || renderer->shadows == ShadowMode::Off)
            continue;
        const std::vector<Ref<Transform>> bones = renderer->GetBones();
        for (const Mesh::Part& part : renderer->mesh->parts)
        {
            if (part.isDistant)
                continue;
            // A part without a bone hangs on the renderer itself. The list still needs an entry
            // for its index, as at() throws beyond the end.
            const Transform& bone = bones.at(part.bone) ? *bones[part.bone] : renderer->GetTransform();
            Part& found = parts.emplace_back();
            found.color = part.color;
            // Each corner goes from the solid through the part's place and the bone into the
            // world, then back into the model's space, so it doesn't matter where the model stands
            // or how it is turned.
            for (const Solid::Corner& corner : Solid::GetAll().at(part.solid).corners)
                found.corners.push_back(
                    model.InverseTransformPoint(bone.TransformPoint(part.place * corner.position)));
        }
    }
    // Measure and GetNearness both rely on each part having at least one corner.
    std::erase_if(parts, [](const Part& part) { return part.corners.empty(); });
    return parts;
}

Bounds Measure(const std::vector<Part>& parts)
{
    // Starts at a real corner, since bounds begun at the origin would take that in as well.
    Bounds bounds{parts.at(0).corners[0], {}};
    for (const Part& part : parts)
        for (const Vector3& corner : part.corners)
            bounds.Encapsulate(corner);
    return bounds;
}

/// So that x and y lie in the picture and z points to who looks: from the right, or at the broad side of flat
/// things. Long ones lie.
Vector3 LookAt(const Vector3& point, const Vector3& size)
{
    // The first match wins. A rifle of 0.05 by 0.25 by 0.9 metres (x, y, z) passes the first three
    // tests and is seen from the side, with z running across. A tube of 0.1 by 0.8 by 0.1 is
    // taller than 0.3 and than twice its depth, so it is laid down; one only 0.2 tall stays
    // upright.
    constexpr float flat = 0.8f, longest = 0.3f; // of the width; metres upright
    if (size.z < size.x * flat)
        return {point.x, point.y, -point.z};
    if (size.y < size.x * flat)
        return {point.z, -point.x, point.y};
    if (size.y > longest && size.y > size.z * 2)
        return {point.y, -point.z, point.x};
    return {point.z, point.y, point.x};
}

float GetNearness(const Part& part)
{
    return std::ranges::max(part.corners, {}, &Vector3::z).z;
}

// Positive when the way from a over b to c turns left with y upwards, zero on a straight line. The
// value is twice the area of the triangle.
float GetBend(const Vector2& a, const Vector2& b, const Vector2& c)
{
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

/// The smallest convex figure around all corners.
std::vector<Vector2> Wrap(std::vector<Vector3> corners)
{
    // Sorted from left to right, the corners give the lower side in the first pass and, reversed,
    // the upper side in the second. The unit square becomes (0,0), (1,0), (1,1), (0,1).
    std::ranges::sort(corners, {}, [](const Vector3& corner) { return std::pair(corner.x, corner.y); });
    std::vector<Vector2> outline;
    for (int side = 0; side < 2; ++side, std::ranges::reverse(corners))
    {
        const std::size_t first = outline.size();
        for (const Vector3& corner : corners)
        {
            const Vector2 point{corner.x, corner.y};
            // Drops points that would make a dent or lie on a straight edge. Counting from first
            // keeps the second pass from eating into the side already finished.
            while (outline.size() >= first + 2 && GetBend(outline.end()[-2], outline.back(), point) <= 0)
                outline.pop_back();
            outline.push_back(point);
        }
        outline.pop_back(); // the other side begins with it
    }
    return outline;
}

float GetArea(const std::vector<Vector2>& outline)
{
    float area = 0;
    // A fan of triangles from the first point, which is enough for a convex outline. Fewer than
    // three points give 0.
    for (std::size_t i = 2; i < outline.size(); ++i)
        area += GetBend(outline[0], outline[i - 1], outline[i]) / 2;
    return std::abs(area);
}

/// All but the colour that covers most.
void Fade(Sprite& sprite, const std::vector<Part>& parts)
{
    // Sums up by colour, so many small parts can outweigh a big one. Parts that overlap count in
    // full.
    std::map<std::string, float> areas;
    for (std::size_t i = 0; i < parts.size(); ++i)
        areas[parts[i].color] += GetArea(sprite.shapes[i].outline);
    const auto getArea = [](const auto& entry) { return entry.second; };
    const std::string& main = std::ranges::max_element(areas, {}, getArea)->first;
    for (std::size_t i = 0; i < parts.size(); ++i)
        sprite.shapes[i].opacity = parts[i].color == main ? 1 : paler;
}
} // namespace

Sprite& Silhouette::Draw(const Transform& model)
{
    Sprite& sprite = *new Sprite;
    std::vector<Part> parts = FindParts(model);
    // Has to come before Measure, which reads the first part. The caller gets a sprite without
    // shapes.
    if (parts.empty())
        return sprite;
    // Measured before the loop changes any corner, so that all parts are turned the same way.
    const Vector3 extent = Measure(parts).GetSize();
    for (Part& part : parts)
        for (Vector3& corner : part.corners)
            corner = LookAt(corner, extent);
    std::ranges::stable_sort(parts, {}, GetNearness);

    // Measured anew, because the turn may have swapped the axes.
    const Bounds frame = Measure(parts);
    const Vector3 size = frame.GetSize();
    // The tighter side decides. A view of 0.9 by 0.25 gets 60 / 0.9, about 66.7, rather than 28 /
    // 0.25 = 112, and so the full width of 64. A square one is limited by its height and becomes
    // 32 wide.
    const float scale = std::min((mostWidth - 2 * margin) / size.x, (height - 2 * margin) / size.y);
    sprite.size = {size.x * scale + 2 * margin, height};
    for (const Part& part : parts)
    {
        Shape& shape = sprite.shapes.emplace_back();
        // The centre of the frame lands in the middle of the sprite. Subtracting y turns the
        // picture over, as y grows downwards there.
        for (const Vector2& corner : Wrap(part.corners))
            shape.outline.push_back({sprite.size.x / 2 + (corner.x - frame.center.x) * scale,
                                     height / 2 - (corner.y - frame.center.y) * scale});
    }
    Fade(sprite, parts);
    return sprite;
}
