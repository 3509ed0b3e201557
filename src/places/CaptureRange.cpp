/*
 * Builds a low, see-through strip once at the start, along the rim of the capture point and over
 * the uneven ground. GetRim gives the outline, from the trigger volume if there is one and else
 * from the circle; Start sets it on the ground and makes a mesh that OnDestroy takes away again.
 * The point's captureVolume must be set before Start, which CaptureZone sees to by its order.
 */
#include "places/CaptureRange.h"

#include "engine/math/Maths.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Terrain.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/scene/Active.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "level/WaterLevel.h"
#include "places/CapturePoint.h"
#include "places/TriggerVolume.h"

#include <algorithm>
#include <cmath>

namespace
{
/// A place on the rim of the zone, after this share of the way around.
Vector3 GetRim(const CapturePoint& point, float share)
{
    if (const Ref<TriggerVolume>& volume = point.captureVolume)
    {
        const auto count = static_cast<int>(volume->data.vertices.size());
        // With 4 corners and a share of 0.3 this is 1.2: a fifth of the way from corner 1 to
        // corner 2. The share must stay below 1; the last edge leads back to corner 0.
        const float way = share * static_cast<float>(count);
        const int corner = static_cast<int>(way);
        return volume->GetTransform().TransformPoint(
            Lerp(volume->GetLocalVertexPosition(corner), volume->GetLocalVertexPosition((corner + 1) % count),
                 way - static_cast<float>(corner)));
    }
    const float angle = share * 2 * pi;
    return point.GetTransform().GetPosition() +
           Vector3(std::cos(angle), 0, std::sin(angle)) * point.captureRange;
}
} // namespace

void CaptureRange::Start()
{
    constexpr int corners = 96;
    constexpr float height = 0.5f, below = 0.3f; // metres
    constexpr Color visible{1, 1, 1, 0.4f}, clear{1, 1, 1, 0};
    const CapturePoint& point = *GetGameObject().FindInParents<CapturePoint>();
    const Terrain* const ground = FindActive<Terrain>();
    const Vector3 middle = GetTransform().GetPosition();
    GetTransform().SetRotation({}); // the ground isn't turned either

    Mesh::Triangles triangles;
    for (int i = 0; i < corners; ++i)
    {
        Vector3 at = GetRim(point, static_cast<float>(i) / corners);
        // Over water the strip rests on the surface, not on the bottom. Without terrain the rim
        // keeps its own height.
        if (ground)
            at.y = std::max(ground->GetHeight(at.x, at.z), WaterLevel::GetHeight());
        // The mesh holds offsets from this object, which is why its rotation was cleared above.
        at -= middle;
        triangles.positions.insert(triangles.positions.end(),
                                   {at - Vector3::up * below, at + Vector3::up * height});
        triangles.colors.insert(triangles.colors.end(), {visible, clear});
        // Each step adds two vertices, the lower one even and the upper one odd. The last step,
        // 95, has low = 190 and next = 0, which closes the ring.
        const int low = i * 2, next = (low + 2) % (corners * 2);
        for (const int corner : {low, low + 1, next, next, low + 1, next + 1,  // from outside
                                 low, next, low + 1, next, next + 1, low + 1}) // and from inside
            triangles.corners.push_back(corner);
    }
    curtain = *new Mesh;
    curtain->SetTriangles(triangles);
    auto& renderer = GetComponent<MeshRenderer>();
    renderer.mesh = curtain;
    renderer.Refresh();
}

void CaptureRange::OnDestroy()
{
    // Empty if Start hasn't run.
    if (curtain)
        DestroyNow(*curtain);
}
