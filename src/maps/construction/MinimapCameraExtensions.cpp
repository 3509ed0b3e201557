/*
 * Fits the minimap camera to a terrain or to a set of points. ComputeFov turns a distance and a
 * width into an angle for both ways: ResizeToIncludeAllTerrain changes only that angle, while
 * AdjustZoomAndPosition adds the terrain's corners to the points and leaves it to ShowAllPoints to
 * move the camera as well.
 */
#include "maps/construction/MinimapCameraExtensions.h"

#include "engine/math/Bounds.h"
#include "engine/math/EndlessPlane.h"
#include "engine/math/Maths.h"
#include "engine/render/Camera.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Transform.h"
#include "ui/map/MinimapCamera.h"

#include <algorithm>
#include <cmath>

namespace
{
Camera& GetCamera(const MinimapCamera& minimap)
{
    return *minimap.GetGameObject().FindInChildren<Camera>(true);
}
} // namespace

float MinimapCameraExtensions::ComputeFov(float height, float viewWidth)
{
    // Half the width over the height is the tangent of half the angle: height 100 and width 200
    // give 2 * 45 = 90 degrees.
    return 2 * std::atan2(viewWidth / 2, height) * degreesPerRadian;
}

void MinimapCameraExtensions::ResizeToIncludeAllTerrain(const MinimapCamera& minimap, const Terrain& terrain)
{
    GetCamera(minimap).fieldOfView = ComputeFov(minimap.GetTransform().GetPosition().y, terrain.size);
}

void MinimapCameraExtensions::AdjustZoomAndPosition(const MinimapCamera& minimap, const Ref<Terrain>& terrain,
                                                    std::vector<Vector3> points)
{
    if (terrain)
    {
        // The fraction of the size is dropped first: 1000.5 puts the corners 500 from the middle.
        const float half = std::trunc(terrain->size) / 2;
        const Vector3 middle = terrain->GetTransform().GetPosition();
        for (const float x : {-half, half})
            for (const float z : {-half, half})
                points.push_back(middle + Vector3{x, 0, z});
    }
    ShowAllPoints(minimap, points);
}

/// Seen from above, a high point covers ground farther out: where it does counts.
void MinimapCameraExtensions::ShowAllPoints(const MinimapCamera& minimap, const std::vector<Vector3>& points)
{
    Camera& camera = GetCamera(minimap);
    Transform& place = camera.GetTransform();
    const Vector3 eye = place.GetPosition(), ahead = place.GetForward();
    const EndlessPlane ground = EndlessPlane::Through(eye + ahead * camera.farClipPlane, ahead);
    std::vector<Vector3> seen;
    for (const Vector3& point : points)
    {
        const Ray ray{eye, Normalize(point - eye)};
        if (float distance; ground.Raycast(ray, distance))
            seen.push_back(ray.GetPoint(distance));
    }
    // If no ray meets the plane, the camera keeps its place and angle.
    if (seen.empty())
        return;
    Bounds bounds{seen[0], {}};
    for (const Vector3& point : seen)
        bounds.Encapsulate(point);
    place.SetPosition({bounds.center.x, eye.y, bounds.center.z});
    // The plane lies farClipPlane ahead of the eye, so that is the height to reckon with; the
    // longer side decides.
    camera.fieldOfView = ComputeFov(camera.farClipPlane, std::max(bounds.GetSize().x, bounds.GetSize().z));
}
