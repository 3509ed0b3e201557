/*
 * Finds out what big boxes hide from the eye, so that it needn't be drawn. Add turns a box into
 * planes around the space behind it and keeps the 16 boxes that look largest; Hide tests spheres
 * against them.
 */
#include "engine/render/meshes/Blinds.h"

#include "engine/render/painters/Batches.h"

#include <algorithm>
#include <cmath>

bool Blinds::Hide(const Vector3& middle, float radius) const
{
    // One blind must hide the whole sphere: at 2 metres inside each plane a radius of 1.5 is
    // hidden, a radius of 2 is not.
    return std::ranges::any_of(blinds, [&](const Blind& blind) {
        return std::all_of(blind.planes, blind.planes + blind.count, [&](const Vector4& plane) {
            return Dot(plane.GetVector(), middle) + plane.w > radius;
        });
    });
}

/// What lies behind its sides in front, and within its outline, is hidden.
void Blinds::Add(const Instance& box)
{
    constexpr std::size_t most = 16;
    constexpr float smallest = 0.01f;
    const Vector3 middle = box.GetMiddle(), way = middle - eye;
    Vector3 axes[3], normals[3];
    int sides[3]; // which one of each two is in front; 0: none
    Blind blind;
    for (int i = 0; i < 3; ++i)
        axes[i] = {box.rows[0][i], box.rows[1][i], box.rows[2][i]};
    for (int i = 0; i < 3; ++i)
    {
        const Vector3 area = Cross(axes[(i + 1) % 3], axes[(i + 2) % 3]);
        // Roughly the part of the view that the face fills: with half axes of 1 metre, seen
        // straight on from 10 metres, it is 4 * 10 / 1000 = 0.04.
        blind.size += 4 * std::fabs(Dot(area, way)) / std::pow(Length(way), 3.0f);
        normals[i] = Normalize(Dot(area, axes[i]) < 0 ? -area : area);
        // Both are distances from the middle along the normal, to the face and to the eye. An eye
        // between the two faces sees neither.
        const float half = Dot(axes[i], normals[i]), away = -Dot(way, normals[i]);
        sides[i] = (away > half) - (away < -half);
    }
    const bool isInside = !sides[0] && !sides[1] && !sides[2];
    if (isInside || blind.size < smallest)
        return;
    const auto add = [&](const Vector3& inwards, const Vector3& at) {
        const Vector3 normal = Normalize(inwards);
        blind.planes[blind.count++] = {normal.x, normal.y, normal.z, -Dot(normal, at)};
    };
    for (int i = 0; i < 3; ++i)
    {
        const int j = (i + 1) % 3, k = (i + 2) % 3;
        if (sides[i])
            add(normals[i] * -static_cast<float>(sides[i]), middle + axes[i] * static_cast<float>(sides[i]));
        for (const int a : {-1, 1})
            for (const int b : {-1, 1})
                if ((sides[i] == a) != (sides[j] == b)) // an edge of the outline
                {
                    // This plane holds the eye and the edge. It is flipped where needed so that
                    // the box's middle lies on its inner side. Three front sides and six edges are
                    // the most there can be, which fills the nine planes.
                    const Vector3 edge =
                                      way + axes[i] * static_cast<float>(a) + axes[j] * static_cast<float>(b),
                                  across = Cross(edge, axes[k]);
                    add(Dot(across, way) < 0 ? -across : across, eye);
                }
    }
    if (blinds.size() < most)
        blinds.push_back(blind);
    else if (Blind& least = *std::ranges::min_element(blinds, {}, &Blind::size); least.size < blind.size)
        least = blind;
}
